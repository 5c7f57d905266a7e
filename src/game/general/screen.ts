import type { Clips, Pages } from 'film-clips';
import { MovieClip } from '../../playerglobal/flash';
import type { MainTimeline } from '../symbols/MainTimeline';

/** The root timeline while it shows a battle. */
export type BattleScreen = MainTimeline & Pages['MainTimeline']['theGame'];
/** The root timeline while it shows the army before a mission. */
type ArmyScreen = MainTimeline & Pages['MainTimeline']['levelSetUp'];
/** The clip of a special weapon. It shows how many are left. */
export type Stock = Clips['medics_button'];
/** Shows the name, rank and health of a unit. */
export type UnitInfo = BattleScreen['selectedUnitInfo'];

/** A clip without any frames. It ignores where it is sent. */
class EmptyClip extends MovieClip {
  override gotoAndStop(): void {}
  override gotoAndPlay(): void {}
}
/** Creates a clip with empty children, whose names are separated by spaces. Text fields are replaced by clips, too. */
const emptyClip = (names: string, children: object = {}): MovieClip =>
  Object.assign(new EmptyClip(), Object.fromEntries(names.split(' ').map((name) => [name, new EmptyClip()])), children);
const emptyInfo = (): MovieClip => emptyClip('unitname rank', { healthbar: emptyClip('barfill') });
/** Creates those parts of the battle's screen that the battle uses. */
const createEmptyScreen = (): MovieClip =>
  emptyClip(
    'gameContainer particleClip sky mouseTarget pleaseWaitMessage hint wayBack cheer farewells arrows_overlay ' +
      'getCloserMessage spyDetectedClip comboMessage airstrikepopup groupArmyMessage groupButtonStates ungroupButtonStates ' +
      'forceFireButtonStates mission levelScore levelStars levelCivs levelBaddies civIcon',
    {
      areaClearMess: emptyClip('mess'),
      miniMap: emptyClip('dynamicObjects displayArea'),
      hoverUnitInfo: emptyInfo(),
      selectedUnitInfo: emptyInfo(),
      airstrikeButton: emptyClip('numberAvailable'),
      nepalmstrikeButton: emptyClip('numberAvailable'),
      medicButton: emptyClip('numberAvailable'),
    },
  );
let emptyScreen: MovieClip | null = null;

export const screen = {
  /** The film's root timeline, which shows the current screen. Null until the menu opens for the first time. */
  root: null as MainTimeline | null,
  /**
   * The battle's screen. While another screen is open, all of its parts are empty clips. So battles can also run without
   * a screen, in tests and in `rehearsal.ts`.
   */
  get battleScreen(): BattleScreen {
    const root = screen.root as BattleScreen | null;
    if (root?.gameContainer) return root;
    emptyScreen ??= createEmptyScreen();
    return emptyScreen as BattleScreen;
  },
  /** The screen that shows the army before a mission. Use it only while that screen is open. */
  get armyScreen(): ArmyScreen {
    return screen.root as ArmyScreen;
  },
};
