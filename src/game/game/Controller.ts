import { define, type int } from '../../kernel/asc';
import { RESTORED } from '../../kernel/storage';
import { Event } from '../../playerglobal/flash';
import { isStarted } from '../buildingDestructor/phase';
import { playSlot, takeRestored, warnOfOtherTabs } from '../campaign/campaigns';
import { currentRecord, loadRecord, reportSavesTo } from '../campaign/savedRecord';
import { Key } from '../general/Key';
import { make } from '../general/make';
import { reportProgress } from '../general/report';
import { type Root, screen } from '../general/screen';
import { openScreen } from '../general/Transitioner';
import { SoundController } from '../sound/SoundController';
import { Main } from './Main';
import { showSaveNotice, warnOfLaterSave } from './saveNotice';

/** Leads from the menu into the campaigns, and from there into the battles. */
export class Controller {
  /** The current battle. Its `level` is the mission that the player has chosen. */
  static main = new Main();

  /** Called with a new battle each time the menu opens. The first call also loads sounds and saved games. */
  static init(root: Root, gameMain: Main): void {
    const stage = root.stage!;
    screen.root = root;
    Controller.main = gameMain;
    Key.initialize(stage);
    if (!SoundController.soundsClip) SoundController.init(make('SoundsClip'), make('MusicClip'));
    if (currentRecord) return;
    reportSavesTo(showSaveNotice);
    loadRecord();
    SoundController.readSwitches();
    playSlot(0);
    warnOfOtherTabs(warnOfLaterSave);
    addEventListener(RESTORED, Controller.onRestored);
    stage.addEventListener(Event.DEACTIVATE, Controller.focusLost);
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
      Controller.main.stopGame();
      openScreen('menu', () => {
        Controller.main.cleanUp();
        showSaveNotice('Found your saved stories. Choose one again.');
      });
    }
  }
  /** Opens the choice of missions for a campaign that was just selected. */
  static newGame(): void {
    openScreen('levelSelect');
    Controller.main.resetGame();
    reportProgress('New Game', 0);
  }
  static selectLevel(level: int): void {
    Controller.main.level = level;
    openScreen('levelSetUp');
  }
  static quitGame(): void {
    Controller.main.stopGame();
    openScreen('menu', () => Controller.main.cleanUp());
  }
  /** Called when the app loses the focus. Pauses the battle, unless the player hasn't started it yet. */
  static focusLost(): void {
    if (isStarted()) Controller.main.pause();
  }

  static {
    define(this, 'com.brindlewick.game::Controller');
  }
}
