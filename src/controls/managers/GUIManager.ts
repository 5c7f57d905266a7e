import { define, type uint } from '../../kernel/asc';
import { Bitmap } from '../../playerglobal/display/Bitmap';
import { BitmapData } from '../../playerglobal/display/BitmapData';
import { Sprite } from '../../playerglobal/display/Sprite';
import { Event } from '../../playerglobal/events/Event';
import { EventDispatcher } from '../../playerglobal/events/EventDispatcher';
import type { BaseControl } from '../controls/BaseControl';
import { StickControl } from '../controls/StickControl';
import type { GamepadData } from '../models/GamepadData';
import type { ControlView } from '../themes/BaseTheme';
import type { ThemeBackground } from '../ui/ThemeBackground';
import { Utils } from '../utils/Utils';

const WHITE = 'ffffff';

function layer(): Sprite {
  const sprite = new Sprite();
  sprite.mouseEnabled = sprite.mouseChildren = false; // `ControlsManager` finds the touched control by its hit area
  return sprite;
}

/**
 * Shows the controls, and the bands that fill the stage around the game. Its container stays above all other children
 * of the stage.
 */
export class GUIManager extends EventDispatcher {
  readonly _componentsList: ControlView[] = [];
  readonly _container = layer();
  readonly _containerAllElemnts = layer();
  /** The sticks, which are above the other controls. */
  readonly _containerJoysticElements = layer();
  _background: ThemeBackground | null = null;
  /** Covers the game while the gamepad appears with an animation. */
  _tmpBG: Bitmap | null = null;
  constructor(readonly _gameData: GamepadData) {
    super();
    this._container.visible = false;
    if (!Utils.isMobile()) return;
    this._container.addChild(this._containerAllElemnts);
    this._container.addChild(this._containerJoysticElements);
  }
  set visible(value: boolean) {
    this._container.visible = value;
  }
  initialize(): void {
    const stage = this._gameData.stage!;
    stage.addChild(this._container);
    stage.addEventListener(Event.ADDED, this.onChildAdded);
  }
  onChildAdded(): void {
    const stage = this._gameData.stage!;
    const top = stage.numChildren - 1;
    if (this._container.parent === stage && stage.getChildAt(top) !== this._container)
      stage.swapChildrenAt(stage.getChildIndex(this._container), top);
  }
  createBG(): void {
    const { offsetX, offsetY, stage, currentTheme } = this._gameData;
    const { stageWidth, stageHeight } = stage!;
    this._background = currentTheme?.createBGComponent(offsetX, offsetY, stageWidth, stageHeight) ?? null;
    if (this._background) this._container.addChildAt(this._background, 0);
  }
  createComponent(control: BaseControl): void {
    if (!Utils.isMobile()) return; // other devices show no controls
    const component = this._gameData.currentTheme?.createComponent(control.controlType, control.model);
    if (!component) return;
    this._componentsList.push(component);
    const parent = control instanceof StickControl ? this._containerJoysticElements : this._containerAllElemnts;
    parent.addChild(component);
  }
  /** Redraws the controls, and the bands that fill the stage around the game. Called after each layout. */
  update(): void {
    const { offsetX, offsetY, stage } = this._gameData;
    const { stageWidth, stageHeight } = stage!;
    for (const component of this._componentsList) component.update();
    this._background?.DrawBG(offsetX, offsetY, stageWidth, stageHeight);
    this.__placeLoaderBG();
  }

  /**
   * Creates the cover that hides the game while the gamepad appears. `style`, the style of the loading screen, can
   * define the cover's colour. The default is white.
   */
  createLoaderBG(style: object | null): void {
    const { preloaderBgColor = WHITE } = (style ?? {}) as { readonly preloaderBgColor?: unknown };
    const colour: uint = Number(`0x${String(preloaderBgColor).replace(/#/g, '')}`) >>> 0;
    this._tmpBG = new Bitmap(new BitmapData(16, 16, false, colour));
    this.__placeLoaderBG();
  }
  __placeLoaderBG(): void {
    const { _tmpBG: cover } = this;
    const { gameRectangle: area } = this._gameData;
    if (!cover || !area) return;
    cover.x = area.x;
    cover.y = area.y;
    cover.width = area.width;
    cover.height = area.height;
  }
  /**
   * Draws a step of the animation that the game services play at start. At `progress` 0, the gamepad is so large that
   * the game's area fills the stage. At 1, it has its normal size. `finished` is true in the last step, which removes
   * the cover that `createLoaderBG` has made.
   */
  updateApperAnimation(progress: number, finished: boolean): void {
    const { _container: container, _tmpBG: cover } = this;
    const { stage, gameRectangle } = this._gameData;
    if (!stage || !gameRectangle) return;
    if (cover && !cover.parent) container.addChild(cover);
    const { stageWidth, stageHeight } = stage;
    const { width, height } = gameRectangle;
    const first = stageHeight / stageWidth <= width / height ? stageWidth / width : stageHeight / height;
    const scale = finished ? 1 : Math.max(first - (first - 1) * progress, 1);
    container.scaleX = container.scaleY = scale;
    container.x = (stageWidth * (1 - scale)) / 2;
    container.y = (stageHeight * (1 - scale)) / 2;
    if (finished && cover?.parent) container.removeChild(cover);
  }
  static {
    define(this, 'com.velmorakit.managers::GUIManager');
  }
}
