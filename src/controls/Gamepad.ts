import { define, type int } from '../kernel/asc';
import type { Stage } from '../playerglobal/display/Stage';
import { EventDispatcher } from '../playerglobal/events/EventDispatcher';
import type { Rectangle } from '../playerglobal/geom/Rectangle';
import { Velmora } from '../velmora/Velmora';
import { Alignment, ControlType, Position, ResizeMode } from './constants';
import type { BaseControl } from './controls/BaseControl';
import { GamepadEventsDispatcher } from './events/GamepadEventsDispatcher';
import { EventsInternal, GamepadEvent } from './events/gamepadEvents';
import { ControlsManager } from './managers/ControlsManager';
import { GUIManager } from './managers/GUIManager';
import { GamepadData } from './models/GamepadData';
import { AnimationSynchronizer } from './utils/AnimationSynchronizer';

/**
 * The on-screen gamepad. The application calls `initialize` once. Then the game finds, shows and hides the controls.
 */
export class Gamepad extends EventDispatcher {
  static readonly CONTROL_POSITION_TYPE_LEFT = Position.LEFT;
  static readonly CONTROL_POSITION_TYPE_RIGHT = Position.RIGHT;
  /** The control is on the default side for its type. */
  static readonly CONTROL_POSITION_TYPE_AUTO = Position.AUTO;
  static readonly CONTROL_TYPE_JOYSTICK = ControlType.JOYSTICK;
  static readonly CONTROL_TYPE_PEDAL = ControlType.PEDAL;
  static readonly CONTROL_TYPE_PEDAL_GAS = ControlType.PEDAL_GAS;
  static readonly CONTROL_TYPE_PEDAL_BRAKE = ControlType.PEDAL_BRAKE;
  static readonly CONTROL_TYPE_AROWS = ControlType.AROWS;
  static readonly CONTROL_TYPE_WHEEL_ROTATE = ControlType.WHEEL_ROTATE;
  static readonly CONTROL_TYPE_START_BUTTON = ControlType.START_BUTTON;
  static readonly CONTROL_TYPE_SHOOTER_FIRE = ControlType.SHOOTER_FIRE;
  static readonly CONTROL_TYPE_BUTTON = ControlType.BUTTON;
  static readonly CONTROL_TYPE_CHECK_BOX = ControlType.CHECK_BOX;
  static readonly CONTROL_TYPE_CAMERA = ControlType.CAMERA;
  static readonly VIEWPORT_RESIZE_TYPE_WINDOW = ResizeMode.WINDOW;
  static readonly VIEWPORT_RESIZE_TYPE_BUMPER = ResizeMode.BUMPER;
  static readonly VIEWPORT_RESIZE_TYPE_TRANSPARENT = ResizeMode.TRANSPARENT;
  static readonly VIEWPORT_RESIZE_TYPE_AUTO = ResizeMode.AUTO;
  static readonly CONTROLS_ALIGNMENT_TYPE_BOTTOM = Alignment.BOTTOM;
  static readonly CONTROLS_ALIGNMENT_TYPE_CENTER = Alignment.CENTER;
  declare static readonly __instance: Gamepad;

  readonly _gamepadData = new GamepadData();
  readonly _gamepadGUI = new GUIManager(this._gamepadData);
  readonly _gamepadControl = new ControlsManager(this._gamepadData);
  _initGamepad = false;

  /** `gameSize`: a `Point` with the game's width and height, or "auto" if the game can have any size. */
  static initialize(
    stage: Stage,
    gameSize: unknown,
    controls: BaseControl[] | null = null,
    theme = 'DEVELOPER',
    resizeMode: string = ResizeMode.WINDOW,
    alignment: string = Alignment.CENTER,
  ): void {
    Gamepad.__instance._initialize(gameSize, stage, theme, controls, resizeMode, alignment);
  }
  static getControl(type: string): BaseControl | null {
    return Gamepad.getControlList([type])[0] ?? null;
  }
  static getControlByID(id: int): BaseControl | null {
    return Gamepad.getControlList().find(({ controlID }) => controlID === (id | 0)) ?? null;
  }
  /**
   * Returns the controls of these types, in the order in which the application listed them. Without types, returns all
   * controls.
   */
  static getControlList(types: readonly unknown[] | null = null): BaseControl[] {
    const { controlsList } = Gamepad.__instance._gamepadData;
    return controlsList.filter(({ controlType }) => !types?.length || types.includes(controlType));
  }
  static setControlsVisible(visible: boolean, ...types: string[]): void {
    for (const control of Gamepad.getControlList(types)) control.visible = visible;
  }
  /** The part of the stage that shows the game. Null before `initialize`. */
  static get viewport(): Rectangle | null {
    return Gamepad.__instance._gamepadData.gameRectangle;
  }

  _initialize(...settings: Parameters<GamepadData['initialize']>): void {
    if (this._initGamepad) throw new Error("can't call initialize more then once");
    const { _gamepadData: data, _gamepadGUI: gui, _gamepadControl: manager } = this;
    data.initialize(...settings);
    GamepadEventsDispatcher.setStage(data.stage);
    manager.initialize();
    gui.initialize();
    if (data.gamepadForcedMode !== ResizeMode.TRANSPARENT) gui.createBG();
    for (const control of manager.currenConrolsList) gui.createComponent(control);
    data.addEventListener(EventsInternal.UPDATE_GAMEDATA, this._update);
    this._update();
    this._initGamepad = true;
    manager.initListiners();
    gui.visible = true;
    AnimationSynchronizer.animateTo(data.gameRectangle!, (progress, finished = false) =>
      gui.updateApperAnimation(progress, finished),
    );
    gui.createLoaderBG(Velmora.ui.getStyle());
  }
  _update(): void {
    const area = this._gamepadData.gameRectangle!;
    this._gamepadGUI.update();
    GamepadEventsDispatcher.sendEvent(new GamepadEvent(GamepadEvent.VIEWPORT, area));
    AnimationSynchronizer.updateAnimationRect(area);
  }
  static {
    define(this, 'com.velmorakit::Gamepad', { statics: { __instance: () => new Gamepad() } });
  }
}
