import { define } from '../../kernel/asc';
import { MovieClip } from '../../playerglobal/flash';
import { CURTAIN, type ScreenLabel } from './labels';
import { screen } from './screen';

/**
 * Covers the screen with an animation, opens another screen behind it, and uncovers it. The clip is invisible while no
 * transition is running.
 */
export class Transitioner extends MovieClip {
  /** The screen that will be opened. Null: none was requested. */
  declare frameLabel: ScreenLabel | null;
  /** The `whileCovered` of `openScreen`. */
  declare transEndFunction: (() => void) | null;

  goto(label: ScreenLabel, transEndFunction: (() => void) | null = null): void {
    this.frameLabel = label;
    this.transEndFunction = transEndFunction;
    this.play();
  }
  /** Starts a transition that was requested before the previous one had ended. */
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
      frames: { [CURTAIN.open]: 'startRequested', [CURTAIN.closed]: 'transEnd' },
      defaults: { frameLabel: null, transEndFunction: null },
    });
  }
}
/**
 * Opens another screen behind a transition. `whileCovered` is called before the old screen is closed. It can call
 * `openScreen` to open a different screen.
 */
export function openScreen(label: ScreenLabel, whileCovered: (() => void) | null = null): void {
  (screen.root?.transition as Transitioner | null | undefined)?.goto(label, whileCovered);
}
