import type { Clips, Pages } from 'film-clips';
import { MovieClip } from '../../playerglobal/flash';

/** The film's root timeline. Each screen is a labelled frame; children that the current screen doesn't have are null. */
export type Root = Clips['MainTimeline'];
type Page = Pages['MainTimeline']['theGame'];
/** The children that a clip has on all of its frames, by name, each with its own children. */
type Parts<T> = T extends MovieClip
  ? { readonly [Name in Exclude<keyof T, keyof MovieClip> as null extends T[Name] ? never : Name]: Parts<T[Name]> }
  : Readonly<Record<string, never>>;
const INFO = { unitname: {}, rank: {}, healthbar: { barfill: {} } };
const STOCK = { numberAvailable: {} };
/** The parts of the battle's screen that the game uses. */
// biome-ignore format: a line for each kind of part
const PARTS = {
  gameContainer: {}, particleClip: {}, sky: { bgs: {} }, mouseTarget: {},
  mission: {}, levelScore: {}, levelStars: {}, levelCivs: {}, levelBaddies: {}, civIcon: {},
  miniMap: { dynamicObjects: {}, displayArea: {} }, hoverUnitInfo: INFO, selectedUnitInfo: INFO,
  groupArmyMessage: {}, groupButtonStates: {}, ungroupButtonStates: {}, forceFireButtonStates: {}, teleport: {},
  airstrikeButton: STOCK, nepalmstrikeButton: STOCK, medicButton: STOCK,
  abort: {}, abort_mob: {}, grouping: {}, grouping_mob: {},
  areaClearMess: { mess: {} }, comboMessage: { comboClip: { comboText: {} } }, getCloserMessage: {}, spyDetectedClip: {},
  hint: {}, wayBack: {}, arrows_overlay: {}, cheer: {}, farewells: {},
  pleaseWaitMessage: {}, airstrikepopup: {},
} satisfies Partial<Parts<Page>>;
/** The root timeline while it shows a battle, with the children that `PARTS` names. */
export type BattleScreen = Root & Pick<Page, keyof typeof PARTS>;
/** The root timeline while it shows the army before a mission. */
type ArmyScreen = Root & Pages['MainTimeline']['levelSetUp'];
/** The clip of a special weapon. It shows how many are left. */
export type Stock = Clips['medics_button'];
/** Shows the name, rank and health of a unit. */
export type UnitInfo = BattleScreen['selectedUnitInfo'];

/** A clip without any frames. It ignores where it is sent. */
class EmptyClip extends MovieClip {
  override gotoAndStop(): void {}
  override gotoAndPlay(): void {}
}
/** Creates a clip with these children. They are all empty clips, even in place of texts. */
const createEmptyClip = (parts: object): MovieClip =>
  Object.assign(
    new EmptyClip(),
    Object.fromEntries(Object.entries(parts).map(([name, children]) => [name, createEmptyClip(children)])),
  );
let emptyScreen: MovieClip | null = null;

export const screen = {
  /** The film's root timeline, which shows the current screen. Null until the menu opens for the first time. */
  root: null as Root | null,
  /**
   * The battle's screen. While another screen is open, all of its parts are empty clips. So battles can also run without
   * a screen, in tests and in `rehearsal.ts`.
   */
  get battleScreen(): BattleScreen {
    const root = screen.root as BattleScreen | null;
    if (root?.gameContainer) return root;
    emptyScreen ??= createEmptyClip(PARTS);
    return emptyScreen as BattleScreen;
  },
  /** The screen that shows the army before a mission. Use it only while that screen is open. */
  get armyScreen(): ArmyScreen {
    return screen.root as ArmyScreen;
  },
};
