import { define } from '../../kernel/asc';
import type { DisplayObject } from '../../playerglobal/display/DisplayObject';
import { Sprite } from '../../playerglobal/display/Sprite';
import { Rectangle } from '../../playerglobal/geom/Rectangle';
import type { ControlModel } from '../models/ControlModel';
import type { GUIModel } from '../models/GUIModel';

/** Draws a control. `update` is called after each layout. */
export type ControlView = DisplayObject & { update(): void };

/**
 * Defines how large controls are and what draws them. Lengths are in pixels on a stage of the theme's base size,
 * `baseWidth` x `baseHeight`.
 */
export class BaseTheme {
  _themeName = 'base';
  baseWidth = 800;
  baseHeight = 600;
  // the smallest distance between the game and the edges of the stage
  minOffsetX = 0;
  minOffsetY = 10;
  /** Space between stacked controls (x), and from them to the stage's top (y), side (width) and bottom (height). */
  readonly margin = new Rectangle();

  /** Returns how a type of control is drawn. Null: the theme doesn't support it. */
  getGUIModel(_controlType: string): GUIModel | null {
    return null;
  }
  /** Returns the component that draws a control. Null: the control is invisible. */
  createComponent(_controlType: string, _model: ControlModel): ControlView | null {
    return null;
  }
  createBGComponent(
    _offsetX: number,
    _offsetY: number,
    _stageWidth: number,
    _stageHeight: number,
  ): ThemeBackground | null {
    return null;
  }
  static {
    define(this, 'com.velmorakit.themes::BaseTheme');
  }
}

/** The background of the bands between the game and the edges of the stage. */
export class ThemeBackground extends Sprite {
  /**
   * Subclasses override this to redraw the bands. `_offsetX` is the width of the bands at the sides, `_offsetY` the
   * height of those above and below.
   */
  DrawBG(_offsetX: number, _offsetY: number, _stageWidth: number, _stageHeight: number): void {}
  static {
    define(this, 'com.velmorakit.ui.base::ThemeBackground');
  }
}
