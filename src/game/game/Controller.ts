import { define, type int } from '../../kernel/asc';
import { RESTORED } from '../../kernel/storage';
import { Event, type Stage } from '../../playerglobal/flash';
import { isStarted } from '../battlefield/battleState';
import type { BuildingDestructorMain } from '../buildingDestructor/BuildingDestructorMain';
import { playSlot, takeRestored, warnOfOtherTabs } from '../campaign/campaigns';
import { loadRecord, saved, showSaveProblem } from '../campaign/savedRecord';
import { Key } from '../general/Key';
import type { ScreenLabel } from '../general/labels';
import { make } from '../general/make';
import { reportProgress } from '../general/report';
import { type Root, screen } from '../general/screen';
import type { Transitioner } from '../general/Transitioner';
import { SoundController } from '../sound/SoundController';

/** Switches between the screens, which are labelled frames of the root timeline. A transition hides each change. */
export class Controller {
  /** The battle that was created last. */
  static main: BuildingDestructorMain | null = null;
  static transitioner: Transitioner | null = null;

  /** Called with a new battle each time the menu opens. The first call also loads sounds and saved games. */
  static init(root: Root, gameMain: BuildingDestructorMain, transitioner: Transitioner): void {
    screen.root = root;
    Controller.main = gameMain;
    Controller.transitioner = transitioner;
    Key.initialize(root.stage as Stage);
    if (!SoundController.soundsClip) SoundController.init(make('SoundsClip'), make('MusicClip'));
    if (saved.record) return;
    loadRecord();
    SoundController.readSwitches();
    playSlot(0);
    warnOfOtherTabs();
    addEventListener(RESTORED, Controller.onRestored);
  }
  /**
   * Called when the device has restored saved games after the game has started without them. If one of them replaces the
   * campaign that the player has already begun, the menu opens.
   */
  private static onRestored(): void {
    const isReplaced = takeRestored();
    const { root } = screen;
    if (root?.currentLabel === 'menu')
      root.popup?.gotoAndStop('off'); // it may list the old campaigns
    else if (isReplaced) {
      Controller.stopGame();
      Controller.transitioner?.goto('menu', () => {
        Controller.main?.cleanUp();
        showSaveProblem('Found your saved stories. Choose one again.');
      });
    }
  }
  static selectLevel(level: int = 1): void {
    if (Controller.main) Controller.main.level = level;
    Controller.transitioner?.goto('levelSetUp');
  }
  static getLevelNumber(): int {
    return Math.trunc(Controller.main?.level ?? 0);
  }
  static startLevel(): void {
    screen.root?.stage?.addEventListener(Event.DEACTIVATE, Controller.focusLost);
    Controller.main?.initGame();
    Controller.main?.startGame();
  }
  static stopGame(): void {
    screen.root?.stage?.removeEventListener(Event.DEACTIVATE, Controller.focusLost);
    Controller.main?.stopGame();
  }
  /** Opens the choice of missions for a campaign that was just selected. */
  static newGame(): void {
    Controller.transitioner?.goto('levelSelect');
    Controller.main?.resetGame();
    reportProgress('New Game', 0);
  }
  static quitGame(): void {
    Controller.leaveGame('menu');
  }
  static gameComplete(): void {
    reportProgress('Game Completed', Controller.main?.score ?? 0);
    Controller.leaveGame('complete');
  }
  private static leaveGame(label: ScreenLabel): void {
    Controller.stopGame();
    Controller.transitioner?.goto(label, () => Controller.main?.cleanUp());
  }
  static showMainMenu(): void {
    Controller.transitioner?.goto('menu');
  }
  /** Called when the app loses the focus. Pauses the battle, unless the player hasn't started it yet. */
  static focusLost(): void {
    if (isStarted()) Controller.main?.onFocusLost();
  }

  static {
    define(this, 'com.brindlewick.game::Controller');
  }
}
