import { define } from '../../kernel/asc';
import { Mouse, MovieClip, type Stage, StageQuality } from '../../playerglobal/flash';
import { bringControlsBack } from '../game/battle';
import { Main } from '../game/Main';
import { Options } from '../game/Options';

/** The panel over the game's screens. What it shows are the pages of one clip. */
export class GamePanel extends MovieClip {
  /** One flag for all panels. */
  static panelOpen = false;
  declare panelContent: MovieClip;
  /** Runs once the panel has closed. */
  declare afterCloseFunction: (() => void) | null;
  /** It closes because the player leaves the battle. */
  isLeaving = false;
  /** Each battle has a new one. The last one may have been open when its screen went. */
  constructor() {
    super();
    Main.inGamePanel = this;
    Main.gamePaused = false;
    GamePanel.panelOpen = false;
  }
  get isOpen(): boolean {
    return GamePanel.panelOpen;
  }
  openPanel(page: string, afterCloseFunction: (() => void) | null = null): void {
    this.afterCloseFunction = afterCloseFunction;
    this.isLeaving = false;
    this.clear(); // the page before may still be there, and they share their slots
    this.panelContent.gotoAndStop(page);
    this.mouseEnabled = this.mouseChildren = true;
    this.gotoAndPlay('open');
    GamePanel.panelOpen = true;
  }
  /** The game goes on while the panel closes, and hears presses through it. */
  closePanel(afterCloseFunction: (() => void) | null = null): void {
    if (afterCloseFunction) {
      this.afterCloseFunction = afterCloseFunction;
      this.isLeaving = true;
    }
    GamePanel.panelOpen = false;
    Main.gamePaused = false;
    if (!this.isLeaving) {
      bringControlsBack();
      this.mouseEnabled = this.mouseChildren = false;
    }
    this.gotoAndPlay('close');
  }
  executeAfterCloseFunction(): void {
    GamePanel.panelOpen = false;
    this.afterCloseFunction?.();
  }

  clear(): void {
    this.panelContent.gotoAndStop(1);
  }
  sharpen(): void {
    (this.stage as Stage).quality = StageQuality.HIGH;
    Mouse.show();
  }
  finish(): void {
    (this.stage as Stage).quality = Options.battleQuality;
    this.executeAfterCloseFunction();
  }
  static {
    define(this, 'com.brindlewick.panels::GamePanel', {
      frames: { 0: 'clear', 1: 'sharpen', 22: 'finish' },
      defaults: { afterCloseFunction: null },
    });
  }
}
