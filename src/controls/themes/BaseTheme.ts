import { define } from '../../kernel/asc';
import type { DisplayObject } from '../../playerglobal/display/DisplayObject';
import { Rectangle } from '../../playerglobal/geom/Rectangle';
import type { ControlModel } from '../models/ControlModel';
import type { GUIModel } from '../models/GUIModel';
import type { ThemeBackground } from '../ui/ThemeBackground';

/** Draws a control, and follows each layout. */
export type ControlView = DisplayObject & { update(): void };

/** How large controls are, and what draws them. All lengths are units of the theme's own screen. */
export class BaseTheme {
  _themeName = 'base';
  baseWidth = 800;
  baseHeight = 600;
  // how far the game keeps from the edges of the stage
  minOffsetX = 0;
  minOffsetY = 10;
  /** Between controls (x), above them (y), beside them (width) and below them (height). */
  readonly margin = new Rectangle();

  /** By the type of control. Null: the theme doesn't know it. */
  getGUIModel(_controlType: string): GUIModel | null {
    return null;
  }
  /** Null: the control isn't seen. */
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
