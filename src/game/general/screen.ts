import type { DisplayObject, MovieClip, TextField } from '../../playerglobal/flash';
import type { WayBack } from '../buildingDestructor/wayBack';
import type { MainTimeline } from '../symbols/MainTimeline';

/** The clip of a special weapon. It shows how many are left. */
export type Stock = MovieClip & { readonly numberAvailable: TextField };
/** Shows the name, rank and health of a unit. */
export type UnitInfo = MovieClip & {
  readonly unitname: TextField;
  readonly rank: MovieClip;
  readonly healthbar: { readonly barfill: DisplayObject };
};
/** Covers the screen while a level is built. When the battle begins, it disappears with an animation. */
type WaitingScreen = MovieClip & {
  readonly genScreen?: MovieClip & {
    readonly miniMap: { readonly dynamicObjects: MovieClip };
    readonly startButton: MovieClip;
  };
};
/** The root timeline while it shows a battle. The film always has these parts (assets/film/required.json). */
export interface BattleScreen extends MainTimeline {
  readonly pleaseWaitMessage: WaitingScreen;
  readonly gameContainer: MovieClip;
  /** Replaces the landscape in the background when the quality is low. */
  readonly sky: MovieClip;
  readonly particleClip: MovieClip;
  readonly miniMap: MovieClip & { readonly dynamicObjects: MovieClip; readonly displayArea: DisplayObject };
  readonly mouseTarget: MovieClip;
  readonly hoverUnitInfo: UnitInfo;
  readonly selectedUnitInfo: UnitInfo;
  readonly airstrikepopup: MovieClip;
  readonly airstrikeButton: Stock;
  readonly nepalmstrikeButton: Stock;
  readonly medicButton: Stock;
  readonly groupButtonStates: MovieClip;
  readonly ungroupButtonStates: MovieClip;
  readonly forceFireButtonStates: MovieClip;
  readonly groupArmyMessage: MovieClip;
  readonly abort: MovieClip;
  readonly abort_mob: MovieClip;
  readonly grouping: MovieClip;
  readonly grouping_mob: MovieClip;
  readonly teleport: MovieClip;
  readonly arrows_overlay: MovieClip;
  readonly hint: MovieClip;
  readonly wayBack: WayBack;
  readonly cheer: MovieClip;
  /** Contains a clip for each message about a fallen unit. */
  readonly farewells: MovieClip;
  readonly areaClearMess: MovieClip & { readonly mess: MovieClip };
  readonly getCloserMessage: MovieClip;
  readonly comboMessage: MovieClip;
  readonly mission: TextField;
  readonly levelScore: TextField;
  readonly levelStars: TextField;
  readonly levelBaddies: TextField;
  readonly levelCivs: TextField;
  readonly civIcon: MovieClip & { readonly deathCount?: TextField };
}

export const screen = {
  /** The film's root timeline, which shows the current screen. Null until the menu opens for the first time. */
  root: null as MainTimeline | null,
  /** The battle's screen. Null while another screen is open, and for battles that run without a screen. */
  get battleScreen(): BattleScreen | null {
    return (screen.root as BattleScreen | null)?.gameContainer ? (screen.root as BattleScreen) : null;
  },
};
