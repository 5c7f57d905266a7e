import { define, type uint } from '../../kernel/asc';
import type { FilmMovieClip } from '../../playerglobal/native/symbols/FilmMovieClip';

export type LookClass = new () => FilmMovieClip;

/** Describes how a theme draws one type of control. */
export class GUIModel {
  // The smallest size of the control, in pixels on a stage of the theme's base size. It is enlarged if there is room.
  minAreaWidth = 100;
  minAreaHeight = 100;
  angle = 0;
  // colours of the buttons' key labels; each new button takes the next one
  textColors: readonly uint[] | null = null;
  textGlowColors: readonly uint[] | null = null;
  /** The class of the clip whose frames show the control's states. */
  graphicClass: LookClass | null = null;
  constructor(
    /** The prefix of this control's parameters in the theme's files. */
    readonly type: string,
    /** True if the control is drawn over the game, false if beside it. */
    readonly isTransparent: boolean,
  ) {}
  static {
    define(this, 'com.velmorakit.models::GUIModel');
  }
}
