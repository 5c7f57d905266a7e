import { define } from '../../kernel/asc';
import { MovieClip } from '../../playerglobal/flash';
import { screen } from '../game/screen';

/** Covers the screen, changes it, and uncovers the new one. Its film stops it where the screen is free. */
export class Transitioner extends MovieClip {
  /** The screen that is to come. */
  declare frameLabel: string | null;
  /** Runs while the old screen is still there. It may ask for another one. */
  declare transEndFunction: (() => void) | null;

  goto(label: string, transEndFunction: (() => void) | null = null): void {
    this.frameLabel = label;
    this.transEndFunction = transEndFunction;
    this.play();
  }
  /** What was asked for while it uncovered begins now. */
  goOn(): void {
    if (this.frameLabel !== null) this.play();
  }
  /** Called when the screen is covered. The new one comes even if the old one can't be left in order. */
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
      frames: { 6: 'goOn', 19: 'transEnd' },
      defaults: { frameLabel: null, transEndFunction: null },
    });
  }
}
