import { define } from '../../kernel/asc';
import { Sprite } from '../../playerglobal/display/Sprite';

/** What fills the bands around the game. */
export class ThemeBackground extends Sprite {
  /** The offsets are the game's place on the stage, and so the bands' width and height. */
  DrawBG(_offsetX: number, _offsetY: number, _stageWidth: number, _stageHeight: number): void {}
  static {
    define(this, 'com.velmorakit.ui.base::ThemeBackground');
  }
}
