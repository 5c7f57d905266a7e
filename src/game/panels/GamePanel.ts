import type { Clips } from 'film-clips';
import { define } from '../../kernel/asc';
import { Mouse, MovieClip, type Stage, StageQuality } from '../../playerglobal/flash';
import { Main } from '../game/Main';
import { Options } from '../game/Options';
import { PANEL, type PanelPage } from '../general/labels';

/** The panel over the battle. Each frame of `panelContent` is a page. */
export class GamePanel extends MovieClip {
  declare panelContent: Clips['ingamePanel']['panelContent'];
  declare afterCloseFunction: (() => void) | null;
  isOpen = false;
  /** True if the panel closes because the player leaves the battle, which then stays paused. */
  isLeaving = false;
  constructor() {
    super();
    Main.inGamePanel = this;
  }
  openPanel(page: PanelPage, afterCloseFunction: (() => void) | null = null): void {
    this.afterCloseFunction = afterCloseFunction;
    this.isLeaving = false;
    this.clear(); // otherwise the new page would keep the unit slots of the previous one, with their old state
    this.panelContent.gotoAndStop(page);
    this.mouseEnabled = this.mouseChildren = true;
    this.gotoAndPlay('open');
    this.isOpen = true;
  }
  /**
   * Closes the panel. With a callback, the player leaves the battle after the closing animation. Otherwise the battle
   * continues at once, and clicks pass through the panel.
   */
  closePanel(afterCloseFunction: (() => void) | null = null): void {
    if (afterCloseFunction) {
      this.afterCloseFunction = afterCloseFunction;
      this.isLeaving = true;
    }
    this.isOpen = false;
    if (!this.isLeaving) this.mouseEnabled = this.mouseChildren = false;
    this.gotoAndPlay('close');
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
    this.afterCloseFunction?.();
  }
  static {
    define(this, 'com.brindlewick.panels::GamePanel', {
      frames: { 1: 'clear', [PANEL.open]: 'sharpen', [PANEL.closed]: 'finish' },
      defaults: { afterCloseFunction: null },
    });
  }
}
