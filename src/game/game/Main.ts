import { Gamepad } from '../../controls/Gamepad';
import { define, trace } from '../../kernel/asc';
import { Event } from '../../playerglobal/flash';
import { Velmora } from '../../velmora/Velmora';
import { tiles } from '../box2dTiles/tileLists';
import { results } from '../buildingDestructor/scoring';
import { GameState } from '../campaign/GameState';
import { finishMission, loseMission } from '../campaign/missionEnd';
import { Config } from '../general/Config';
import { Key } from '../general/Key';
import { reportProgress } from '../general/report';
import { screen } from '../general/screen';
import { openScreen } from '../general/Transitioner';
import { GamePanel } from '../panels/GamePanel';

/** Base class of the battle. Manages levels and lives. */
export class Main {
  lives = Config.STARTLIVES;
  /** Number of the current level, counted from 1. 0: the player hasn't selected a level yet. */
  level = 0;
  /**
   * True from the start of a game to its end. Makes sure that the end is reported only once, because each report shows
   * an advertisement.
   */
  private isRunning = false;

  /** The points of the battle, for the publisher's statistics. */
  get score(): number {
    return results.levelScore;
  }

  // methods that the battle overrides
  update(): void {}
  initGame(): void {}
  cleanUp(): void {}

  startGame(): void {
    trace('Velmora.game.start');
    this.isRunning = true;
    Velmora.game.start();
    screen.root?.addEventListener(Event.ENTER_FRAME, this.gameLoop, false, 0, true);
    reportProgress(`Level ${this.level} Started`, this.score);
  }
  stopGame(): void {
    Gamepad.setControlsVisible(false);
    if (this.isRunning) {
      this.isRunning = false;
      trace('Velmora.game.endAsync');
      const ignore = (): void => {}; // the services log their failures themselves
      // without a score, because the campaign's total score is submitted by `VRXScoreSubmitter`
      Velmora.game.endAsync('', 0, 0).then(ignore, ignore);
      reportProgress('Level Ended', this.score);
    }
    screen.root?.removeEventListener(Event.ENTER_FRAME, this.gameLoop);
  }
  /** Pauses the battle, and plays its next frame at once: the app may be hidden and closed before that frame is due. */
  pause(): void {
    GamePanel.pauseGame();
    if (this.isRunning) this.update();
  }
  gameLoop(): void {
    this.update();
    Key.endFrame();
  }

  resetGame(): void {
    this.lives = Config.STARTLIVES;
  }
  /** Called when the battle is won. */
  levelComplete(): void {
    this.stopGame();
    const units = tiles.levelUnits.map(({ armyUnitStat }) => armyUnitStat);
    finishMission(this.level, results, units);
    // each button of this page passes another callback to `leave`; this one is for `closePanel`
    GamePanel.current?.openPanel('levelcomplete', () => openScreen('levelSelect', () => this.nextLevel()));
  }
  /** Called when the battle is lost. */
  gameOver(): void {
    this.stopGame();
    loseMission(this.level);
    GamePanel.current?.openPanel('gameover');
  }
  nextLevel(): void {
    this.endLevel();
    if (this.level < Config.NUMBEROFLEVELS) {
      this.level++;
      if (Config.RESETLIVESEVERYLEVEL) this.lives = Config.STARTLIVES;
    } else {
      reportProgress('Game Completed', GameState.getTotalScore());
      openScreen('complete');
    }
  }
  endLevel(): void {
    this.stopGame();
    this.cleanUp();
  }
  /** Takes a life. Without lives left, the game is over. Otherwise the level restarts once the player closes the panel. */
  loseLife(): void {
    this.lives--;
    if (this.lives > 0) GamePanel.current?.openPanel('loselife', () => this.retryLevel());
    else this.gameOver();
  }
  /**
   * Restarts the level. The root timeline visits the set-up screen behind the transition, so that all clips of the
   * battle's screen are created again.
   */
  retryLevel(): void {
    this.stopGame();
    openScreen('theGame', () => {
      this.cleanUp();
      if (this.lives <= 0) this.resetGame();
      screen.root?.gotoAndStop('levelSetUp');
    });
  }
  static {
    define(this, 'com.brindlewick.game::Main');
  }
}
