import { define, type uint } from '../../kernel/asc';
import { Bitmap } from '../../playerglobal/display/Bitmap';
import { BitmapData } from '../../playerglobal/display/BitmapData';
import { Sprite } from '../../playerglobal/display/Sprite';
import { Event } from '../../playerglobal/events/Event';
import { Velmora } from '../../velmora/Velmora';
import { ResizeMode } from '../constants';
import { StickControl } from '../controls/StickControl';
import type { GamepadData } from '../models/GamepadData';
import type { ControlView, ThemeBackground } from '../themes/BaseTheme';
import { Utils } from '../utils/Utils';

const WHITE = 'ffffff';

/** Returns the colour that the style of the loading screen defines for the cover, or else white. */
function coverColour(): uint {
  const { preloaderBgColor = WHITE } = (Velmora.ui.getStyle() ?? {}) as { readonly preloaderBgColor?: unknown };
  return Number(`0x${String(preloaderBgColor).replace(/#/g, '')}`) >>> 0;
}
function layer(): Sprite {
  const sprite = new Sprite();
  sprite.mouseEnabled = sprite.mouseChildren = false; // `ControlsManager` finds the touched control by its hit area
  return sprite;
}

/**
 * Shows the controls, and the bands that fill the stage around the game. Its container stays above all other children
 * of the stage.
 */
export class GUIManager {
  readonly _componentsList: ControlView[] = [];
  readonly _container = layer();
  readonly _background: ThemeBackground | null;
  /** Covers the game while the gamepad appears with an animation. */
  readonly _tmpBG = new Bitmap(new BitmapData(16, 16, false, coverColour()));
  constructor(readonly _gameData: GamepadData) {
    const { stage } = _gameData;
    this._background = this.createBG();
    if (this._background) this._container.addChild(this._background);
    if (Utils.isMobile()) this.createComponents(); // other devices show no controls
    stage.addChild(this._container);
    stage.addEventListener(Event.ADDED, this.onChildAdded);
  }
  private createBG(): ThemeBackground | null {
    const { offsetX, offsetY, stage, currentTheme, gamepadForcedMode } = this._gameData;
    if (gamepadForcedMode === ResizeMode.TRANSPARENT) return null;
    return currentTheme.createBGComponent(offsetX, offsetY, stage.stageWidth, stage.stageHeight);
  }
  /** Creates the components of all controls. The sticks are above the others. */
  private createComponents(): void {
    const { controlsList, currentTheme } = this._gameData;
    const [others, sticks] = [layer(), layer()];
    for (const control of controlsList) {
      const component = currentTheme.createComponent(control.controlType, control.model);
      if (!component) continue;
      this._componentsList.push(component);
      (control instanceof StickControl ? sticks : others).addChild(component);
    }
    this._container.addChild(others);
    this._container.addChild(sticks);
  }
  onChildAdded(): void {
    const { stage } = this._gameData;
    const top = stage.numChildren - 1;
    if (this._container.parent === stage && stage.getChildAt(top) !== this._container)
      stage.swapChildrenAt(stage.getChildIndex(this._container), top);
  }
  /** Redraws the controls, and the bands that fill the stage around the game. Called after each layout. */
  update(): void {
    const { offsetX, offsetY, stage, gameRectangle: area } = this._gameData;
    for (const component of this._componentsList) component.update();
    this._background?.DrawBG(offsetX, offsetY, stage.stageWidth, stage.stageHeight);
    const { _tmpBG: cover } = this;
    cover.x = area.x;
    cover.y = area.y;
    cover.width = area.width;
    cover.height = area.height;
  }

  /**
   * Draws a step of the animation that the game services play at start. At `progress` 0, the gamepad is so large that
   * the game's area fills the stage. At 1, it has its normal size. `finished` is true in the last step, which removes
   * the cover.
   */
  updateApperAnimation(progress: number, finished: boolean): void {
    const { _container: container, _tmpBG: cover } = this;
    const { stage, gameRectangle } = this._gameData;
    if (!cover.parent) container.addChild(cover);
    const { stageWidth, stageHeight } = stage;
    const { width, height } = gameRectangle;
    const first = stageHeight / stageWidth <= width / height ? stageWidth / width : stageHeight / height;
    const scale = finished ? 1 : Math.max(first - (first - 1) * progress, 1);
    container.scaleX = container.scaleY = scale;
    container.x = (stageWidth * (1 - scale)) / 2;
    container.y = (stageHeight * (1 - scale)) / 2;
    if (finished) container.removeChild(cover);
  }
  static {
    define(this, 'com.velmorakit.managers::GUIManager');
  }
}
