import { define, type uint } from '../../kernel/asc';
import { EventDispatcher } from '../../playerglobal/events/EventDispatcher';
import type { MovieClip } from '../../playerglobal/native/symbols/MovieClip';

export type LookClass = new () => MovieClip;

/** How a theme draws one kind of control. */
export class GUIModel extends EventDispatcher {
  // its size, in units of the theme's screen
  minAreaWidth = 100;
  minAreaHeight = 100;
  angle = 0;
  // of key labels: each button takes the next one
  textColors: readonly uint[] | null = null;
  textGlowColors: readonly uint[] | null = null;
  /** The clip whose frames show its states. */
  graphicClass: LookClass | null = null;
  /** `type` stands in front of its theme parameters. */
  constructor(readonly type: string) {
    super();
  }
  static {
    define(this, 'com.velmorakit.models::GUIModel');
  }
}
