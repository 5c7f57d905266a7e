import type { Clips } from 'film-clips';
import { define } from '../../kernel/asc';
import { Mouse, MovieClip } from '../../playerglobal/flash';
import { Options } from '../game/Options';
import { PANEL, type PanelPage } from '../general/labels';

/** The panel over the battle. Each frame of `panelContent` is a page. */
export class GamePanel extends MovieClip {
  /** The panel over the current battle. Each battle creates a new one. */
  static current: GamePanel | null = null;
  declare panelContent: Clips['ingamePanel']['panelContent'];
  /** Called after the closing animation. */
  declare afterCloseFunction: (() => void) | null;
  isOpen = false;
  /** True once the player leaves the battle, which then stays paused. */
  isLeaving = false;
  constructor() {
    super();
    GamePanel.current = this;
  }
  /** Pauses the battle, unless the panel covers it already. */
  static pauseGame(): void {
    if (!GamePanel.current?.isOpen) GamePanel.current?.openPanel('paused');
  }
  /** Does nothing once the player leaves the battle. */
  openPanel(page: PanelPage, afterCloseFunction: (() => void) | null = null): void {
    if (this.isLeaving) return;
    this.afterCloseFunction = afterCloseFunction;
    this.clear(); // otherwise the new page would keep the unit slots of the previous one, with their old state
    this.panelContent.gotoAndStop(page);
    this.mouseEnabled = this.mouseChildren = true;
    this.gotoAndPlay('open');
    this.isOpen = true;
  }
  /**
   * The battle continues at once, and clicks pass through the panel while it closes. With a callback, also one that was
   * passed to `openPanel`, the player leaves the battle instead.
   */
  closePanel(next = this.afterCloseFunction): void {
    if (next) this.leave(next);
    else {
      this.mouseEnabled = this.mouseChildren = false;
      this.close();
    }
  }
  /** Closes the panel, but the battle stays paused. `next` is called after the closing animation. */
  leave(next: (() => void) | null = null): void {
    this.afterCloseFunction = next;
    this.isLeaving = true;
    this.close();
  }
  private close(): void {
    this.isOpen = false;
    this.gotoAndPlay('close');
  }

  clear(): void {
    this.panelContent.gotoAndStop('empty');
  }
  sharpen(): void {
    Options.setStageQuality(this.stage!, 'screen');
    Mouse.show();
  }
  finish(): void {
    Options.setStageQuality(this.stage!, 'battle');
    this.afterCloseFunction?.();
  }
  static {
    define(this, 'com.brindlewick.panels::GamePanel', {
      frames: { 1: 'clear', [PANEL.open]: 'sharpen', [PANEL.closed]: 'finish' },
      defaults: { afterCloseFunction: null },
    });
  }
}
