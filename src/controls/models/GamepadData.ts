import { define } from '../../kernel/asc';
import type { Stage } from '../../playerglobal/display/Stage';
import { Point } from '../../playerglobal/geom/Point';
import { Rectangle } from '../../playerglobal/geom/Rectangle';
import { ResizeMode } from '../constants';
import type { BaseControl } from '../controls/BaseControl';
import type { BaseTheme } from '../themes/BaseTheme';
import { DeveloperTheme } from '../themes/DeveloperTheme';

/** Data that all parts of the gamepad share: the application's settings, and the result of the last layout. */
export class GamepadData {
  // size and position of the game, in pixels of the stage
  gameWidth = 800;
  gameHeight = 600;
  readonly gameRatio: number;
  offsetX = 0;
  offsetY = 0;
  /** The game's area on the stage, in pixels. `layOut` replaces it at the start and after each resize. */
  gameRectangle = new Rectangle();
  /** True if the game can have any size and ratio. */
  readonly couldScale: boolean;
  /** The mode that the application has requested, one of `ResizeMode`. */
  readonly gamepadForcedMode: string;
  /**
   * The mode that the last layout chose: `WINDOW` or `BUMPER` of `ResizeMode`. Null if the controls are over the game.
   */
  gamepadMode: string | null = null;
  readonly currentTheme: BaseTheme;

  constructor(
    readonly stage: Stage,
    gameSize: unknown,
    /** The controls, in the order of the application's list. */
    readonly controlsList: readonly BaseControl[],
    resizeMode: string,
    readonly gamepadAlignment: string,
  ) {
    const isFixed = gameSize instanceof Point;
    if (!isFixed && typeof gameSize !== 'string')
      throw new Error('Wrong type of gameRatio property! This propery should be String or Point');
    if (isFixed && resizeMode === ResizeMode.TRANSPARENT)
      throw new Error("resizeMode 'transparent' can be used only with gameSize == 'auto'!");
    if (isFixed) {
      this.gameWidth = gameSize.x;
      this.gameHeight = gameSize.y;
    }
    this.gameRatio = this.gameWidth / this.gameHeight;
    this.couldScale = gameSize === 'auto';
    const automatic = this.couldScale ? ResizeMode.TRANSPARENT : ResizeMode.WINDOW;
    this.gamepadForcedMode = resizeMode === ResizeMode.AUTO ? automatic : resizeMode;
    this.currentTheme = new DeveloperTheme(this.gamepadForcedMode);
    for (const control of controlsList) control.guiModel = this.currentTheme.getGUIModel(control.controlType);
  }
  static {
    define(this, 'com.velmorakit.models::GamepadData');
  }
}
