import { define, type int } from '../kernel/asc';
import type { Stage } from '../playerglobal/display/Stage';
import { Event } from '../playerglobal/events/Event';
import { EventDispatcher } from '../playerglobal/events/EventDispatcher';
import { StageOrientationEvent } from '../playerglobal/events/statusEvents';
import type { Rectangle } from '../playerglobal/geom/Rectangle';
import { Alignment, ControlType, Position, ResizeMode } from './constants';
import type { BaseControl } from './controls/BaseControl';
import { GamepadEventsDispatcher } from './events/GamepadEventsDispatcher';
import { GamepadEvent } from './events/gamepadEvents';
import { ControlsManager } from './managers/ControlsManager';
import { GUIManager } from './managers/GUIManager';
import { layOut } from './managers/layout';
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
  /** Null before `initialize`. */
  static __instance: Gamepad | null = null;

  readonly _gamepadGUI: GUIManager;
  readonly _gamepadControl: ControlsManager;
  constructor(readonly _gamepadData: GamepadData) {
    super();
    const { stage } = _gamepadData;
    GamepadEventsDispatcher.setStage(stage); // also sets the scale mode, which changes the stage's size
    layOut(_gamepadData);
    this._gamepadGUI = new GUIManager(_gamepadData);
    Gamepad.__instance = this; // listeners of the event that `_update` sends read `viewport`
    this._update();
    this._gamepadControl = new ControlsManager(_gamepadData);
    stage.addEventListener(Event.RESIZE, this._onResize);
    // after the screen has turned, the controls aren't below the fingers any more
    stage.addEventListener(StageOrientationEvent.ORIENTATION_CHANGE, this._gamepadControl.releaseTouches);
    AnimationSynchronizer.animateTo(_gamepadData.gameRectangle, (progress, finished = false) =>
      this._gamepadGUI.updateApperAnimation(progress, finished),
    );
  }
  /**
   * Creates the gamepad. `gameSize`: a `Point` with the game's width and height, or "auto" if the game can have any size.
   * The theme's name is ignored, because there is only one theme.
   */
  static initialize(
    stage: Stage,
    gameSize: unknown,
    controls: BaseControl[] | null = null,
    _theme = 'DEVELOPER',
    resizeMode: string = ResizeMode.WINDOW,
    alignment: string = Alignment.CENTER,
  ): void {
    if (Gamepad.__instance) throw new Error("can't call initialize more then once");
    new Gamepad(new GamepadData(stage, gameSize, controls ?? [], resizeMode, alignment));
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
    const controls = Gamepad.__instance?._gamepadData.controlsList ?? [];
    return controls.filter(({ controlType }) => !types?.length || types.includes(controlType));
  }
  static setControlsVisible(visible: boolean, ...types: string[]): void {
    for (const control of Gamepad.getControlList(types)) control.visible = visible;
  }
  /** The part of the stage that shows the game. Null before `initialize`. */
  static get viewport(): Rectangle | null {
    return Gamepad.__instance?._gamepadData.gameRectangle ?? null;
  }

  _onResize(): void {
    this._gamepadControl.releaseTouches();
    layOut(this._gamepadData);
    this._update();
  }
  /** Called after each layout. */
  _update(): void {
    const { gameRectangle: area } = this._gamepadData;
    this._gamepadGUI.update();
    GamepadEventsDispatcher.sendEvent(new GamepadEvent(GamepadEvent.VIEWPORT, area));
    AnimationSynchronizer.updateAnimationRect(area);
  }
  static {
    define(this, 'com.velmorakit::Gamepad');
  }
}
