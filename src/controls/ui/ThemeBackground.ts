import { define } from '../../kernel/asc';
import { Sprite } from '../../playerglobal/display/Sprite';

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
