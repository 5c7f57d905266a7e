import { define } from '../../kernel/asc';
import type { Stage } from '../../playerglobal/display/Stage';
import { EventDispatcher } from '../../playerglobal/events/EventDispatcher';
import { Point } from '../../playerglobal/geom/Point';
import { Rectangle } from '../../playerglobal/geom/Rectangle';
import { Alignment, ResizeMode } from '../constants';
import type { BaseControl } from '../controls/BaseControl';
import { EventsInternal } from '../events/gamepadEvents';
import type { BaseTheme } from '../themes/BaseTheme';
import { DeveloperTheme } from '../themes/DeveloperTheme';

/** Data that all parts of the gamepad share: the application's settings, and the result of the last layout. */
export class GamepadData extends EventDispatcher {
  // size and position of the game, in pixels of the stage
  gameWidth = 800;
  gameHeight = 600;
  gameRatio = this.gameWidth / this.gameHeight;
  offsetX = 0;
  offsetY = 0;
  /** The game's area on the stage, in pixels. `layOut` replaces it at the start and after each resize. */
  gameRectangle: Rectangle | null = null;
  /** True if the game can have any size and ratio. */
  couldScale = false;
  stage: Stage | null = null;
  /** The controls, in the order of the application's list. */
  controlsList: BaseControl[] = [];
  /**
   * The mode that the last layout chose: `WINDOW` or `BUMPER` of `ResizeMode`. Null if the controls are over the game.
   */
  gamepadMode: string | null = null;
  /** The mode that the application has requested, one of `ResizeMode`. */
  gamepadForcedMode: string = ResizeMode.WINDOW;
  gamepadAlignment: string = Alignment.CENTER;
  __theme: BaseTheme | null = null;

  initialize(
    gameSize: unknown,
    stage: Stage,
    theme: string,
    controls: BaseControl[] | null,
    resizeMode: string,
    alignment: string,
  ): void {
    const isFixed = gameSize instanceof Point;
    if (!isFixed && typeof gameSize !== 'string')
      throw new Error('Wrong type of gameRatio property! This propery should be String or Point');
    this.gameRectangle = new Rectangle();
    let mode = resizeMode;
    if (gameSize === 'auto') {
      this.couldScale = true;
      if (mode === ResizeMode.AUTO) mode = ResizeMode.TRANSPARENT;
    } else if (isFixed) {
      if (mode === ResizeMode.TRANSPARENT)
        throw new Error("resizeMode 'transparent' can be used only with gameSize == 'auto'!");
      this.gameWidth = gameSize.x;
      this.gameHeight = gameSize.y;
      this.gameRatio = gameSize.x / gameSize.y;
      if (mode === ResizeMode.AUTO) mode = ResizeMode.WINDOW;
    }
    this.gamepadForcedMode = mode;
    this.gamepadAlignment = alignment;
    this.stage = stage;
    this.setTheme(theme);
    this.controlsList = controls ?? [];
  }
  /** Ignores the name, because there is only one theme. */
  setTheme(_name: string): void {
    this.__theme = new DeveloperTheme(this.gamepadForcedMode);
  }
  get currentTheme(): BaseTheme | null {
    return this.__theme;
  }
  /** Notifies listeners of a new layout. */
  update(): void {
    this.dispatchEvent(new EventsInternal(EventsInternal.UPDATE_GAMEDATA));
  }
  static {
    define(this, 'com.velmorakit.models::GamepadData');
  }
}
