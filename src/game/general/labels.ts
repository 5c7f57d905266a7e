// Frames of the film that both the drawings in assets/film/ and the game's code need, so that they always agree. All other
// labels are only in the drawings, and the code refers to them by name.
import type { Clips, Pages } from 'film-clips';
import type { MovieClip } from '../../playerglobal/flash';

/** The screens: labels of the root timeline. */
export const SCREENS = {
  loader: 2,
  menu: 56,
  help: 65,
  levelSelect: 75,
  levelSetUp: 90,
  awards: 100,
  theGame: 112,
  submitScore: 121,
  complete: 122,
  credits: 132,
} as const;
export type ScreenLabel = keyof typeof SCREENS;
/** Frames of the root timeline that have a script, but no label. */
export const ROOT_FRAMES = {
  /** Loading is complete, and the game jumps to the menu. */
  loaded: 34,
  splash: 35,
  intro: 46,
  /** Here the choice of missions stops, after it has played a few frames. */
  missionsReady: SCREENS.levelSelect + 3,
  /** Here the battle's screen stops, and the battle starts. */
  battleReady: SCREENS.theGame + 2,
} as const;

/** The curtain between screens: on `open`, it is invisible and stops; on `closed`, it covers the screen. */
export const CURTAIN = { open: 7, closed: 20 } as const;
/** The panel over a battle: the frames on which it begins to open and to close, and its last frame. */
export const PANEL = { open: 2, close: 13, closed: 23 } as const;

/** The states of the player's units. */
export const UNIT_STATES = { idle: 1, move: 9, fire: 19, aiming: 29, die: 39, teleport: 49, shock: 55 } as const;

const gunner = (states: string) => ({ head: states, gun: states, gunarm: states, backarm: states });
/**
 * The parts of units that turn with the aim, by the unit's symbol, with the states in which each part is visible. In its
 * other states, the picture of the whole unit includes the part. Parts that are always visible aren't listed.
 */
export const TURNING_PARTS: Readonly<Record<string, Readonly<Record<string, string>>>> = {
  rifleMan_states_1353: gunner('fire aiming'),
  lazerguy_states_691: gunner('fire aiming'),
  jetpack_lazerguy_states_920: gunner('fire aiming'),
  firecannonguystates_945: gunner('fire aiming'),
  commando_states_1452: gunner('move fire aiming'),
  general_states_1477: gunner('move fire aiming'),
  bazooka_man_states_758: { head: 'aiming', bazooka: 'aiming' },
  grenade_man_states_785: { head: 'aiming', bazooka: 'fire aiming' },
  molotov_guy_1552: { head2: 'aiming', bazooka: 'fire aiming' },
  artillery_states_1420: { bazooka: 'aiming' },
  small_tank_states_808: { bazooka: 'fire aiming' },
  helicopter_states_1388: { choppa: 'move fire aiming' },
  rocket_choppa_states_1418: { choppa: 'move fire aiming' },
  rocketFighter_states_865: { choppa: 'move fire aiming' },
};

/** The number of frames of the animations with which enemies wake. */
export const WAKING = { bud: 12, maw: 33, worm: 32 } as const;
/** The worm's attack, which is repeated: the frame from which it shoots, and the last frame, on which it no longer does. */
export const WORM_ATTACK = { shoots: 87, end: 116 } as const;

/** The pages of the panel over a battle. */
export type PanelPage = keyof Pages['ingamePanelContent_2613'];
/** The pages of the popup on the screen "levelSetUp". */
export type ArmyPage = keyof Pages['setup_popup_3109'];
/** The pages of the menu's popup, which shows the saved campaigns. */
export type SavesPage = keyof Pages['saveSlotPopup_3051'];

/** The name of a sound effect: a child of the film's clip `SoundsClip`. */
export type SoundId = keyof Omit<Clips['SoundsClip'], keyof MovieClip>;

/**
 * The frame from which the game plays sounds, messages and short animations. They rest on frame 1, where they are silent
 * or invisible.
 */
export const START = 2;
