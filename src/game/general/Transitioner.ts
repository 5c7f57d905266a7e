import { define } from '../../kernel/asc';
import { MovieClip } from '../../playerglobal/flash';
import { screen } from '../game/screen';

/**
 * Covers the screen, switches to another one, and uncovers it. When idle, the clip rests on a frame that doesn't cover
 * anything.
 */
export class Transitioner extends MovieClip {
  /** Label of the next screen. Null: none was requested. */
  declare frameLabel: string | null;
  /** Called before the old screen is left. It may request a different screen by calling `goto`. */
  declare transEndFunction: (() => void) | null;

  goto(label: string, transEndFunction: (() => void) | null = null): void {
    this.frameLabel = label;
    this.transEndFunction = transEndFunction;
    this.play();
  }
  /** Starts a transition that was requested while the last one was still uncovering its screen. */
  startRequested(): void {
    if (this.frameLabel !== null) this.play();
  }
  /** Called when the screen is covered. Opens the new screen even if `transEndFunction` fails. */
  transEnd(): void {
    try {
      this.transEndFunction?.();
    } finally {
      const label = this.frameLabel;
      this.frameLabel = null;
      this.transEndFunction = null;
      if (label !== null) screen.root?.gotoAndStop(label);
    }
  }
  static {
    define(this, 'com.brindlewick.general::Transitioner', {
      frames: { 6: 'startRequested', 19: 'transEnd' },
      defaults: { frameLabel: null, transEndFunction: null },
    });
  }
}
