// Labels of the film's timelines, each with the frame at which it begins, and what is visible on them. The drawings in
// assets/film/ and the scripts of the game both use these tables, so they always agree.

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

/** The pages of the panel over a battle. */
export const PANEL_PAGES = {
  empty: 1,
  paused: 2,
  gameover: 10,
  levelcomplete: 20,
  help: 30,
  deploy: 38,
  deployNewUnit: 48,
  abort: 58,
  retire: 64,
  loselife: 68,
  restart: 72,
} as const;
export type PanelPage = keyof typeof PANEL_PAGES;

/** The pages of the popup on the screen "levelSetUp". */
export const ARMY_PAGES = {
  briefing: 1,
  off: 10,
  sell: 20,
  naming: 30,
  buy: 55,
  buyAirStrike: 60,
  buyNepalmStrike: 70,
  buyMedic: 80,
  buyMechanic: 90,
  notEnoughCash: 106,
} as const;
export type ArmyPage = keyof typeof ARMY_PAGES;

/** The pages of the menu's popup, which shows the saved campaigns. */
export const SAVES_PAGES = { off: 1, chooseSlot: 10, confirmReset: 20, uploading: 30, slotReset: 40 } as const;
export type SavesPage = keyof typeof SAVES_PAGES;

/** The frames of the notice that tells the player whether the game was saved. */
export const SAVE_NOTICE = { hidden: 1, saved: 2, unsaved: 3 } as const;
