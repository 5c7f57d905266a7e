import { define, type int } from '../../kernel/asc';
import { KeyboardEvent, MouseEvent, TouchEvent } from '../../playerglobal/events/inputEvents';
import { hooks } from '../../playerglobal/native/hooks';
import { Multitouch } from '../../playerglobal/ui/Multitouch';
import { MultitouchInputMode } from '../../playerglobal/ui/MultitouchInputMode';
import { type BaseControl, NONE } from '../controls/BaseControl';
import { GamepadKeyboardEvent } from '../events/gamepadEvents';
import type { GamepadData } from '../models/GamepadData';
import { Utils } from '../utils/Utils';

/** The touch id that stands for the mouse. On devices without a touch screen, the mouse acts as a touch. */
const MOUSE: int = 1;

/** An event priority above that of the game's own listeners. */
const FIRST_PRIORITY: int = 1000;

type Press = (x: number, y: number, id: int) => boolean;

/**
 * Passes each touch to the control that it presses. The game doesn't receive the events of such touches.
 */
export class ControlsManager {
  /**
   * The ids of touches that began on the bands, which fill the stage around the game. Neither the controls nor the game
   * react to these touches, even if they move there.
   */
  readonly __bandTouches = new Set<int>();
  /** The last touch that ended, if it belonged to the controls. Its "touchTap" event follows at once. */
  __lifted: int = NONE;
  constructor(readonly _gameData: GamepadData) {
    const { stage } = _gameData;
    Multitouch.inputMode = MultitouchInputMode.TOUCH_POINT;
    if (Utils.isMobile()) {
      stage.addEventListener(KeyboardEvent.KEY_DOWN, this._onKeyDown);
      stage.addEventListener(KeyboardEvent.KEY_UP, this._onKeyUp);
    }
    const hasTouches = Multitouch.inputMode === MultitouchInputMode.TOUCH_POINT;
    const listen = (touch: string, mouse: string, take: Press): void => {
      const onEvent = (event: TouchEvent | MouseEvent): void => {
        const id = hasTouches ? (event as TouchEvent).touchPointID : MOUSE;
        if (take(event.__getStageX(), event.__getStageY(), id)) event.stopImmediatePropagation();
      };
      const type = hasTouches ? touch : mouse;
      stage.addEventListener(type, onEvent, true);
      // events whose target is the stage itself have no capture phase, so the listener above misses them
      const onStage = (event: TouchEvent | MouseEvent): void => {
        if (event._target === stage) onEvent(event);
      };
      stage.addEventListener(type, onStage, false, FIRST_PRIORITY);
    };
    listen(TouchEvent.TOUCH_BEGIN, MouseEvent.MOUSE_DOWN, (x, y, id) => this.__press(x, y, id));
    listen(TouchEvent.TOUCH_MOVE, MouseEvent.MOUSE_MOVE, (x, y, id) => this.__move(x, y, id));
    listen(TouchEvent.TOUCH_END, MouseEvent.MOUSE_UP, (x, y, id) => this.__lift(x, y, id));
    if (!hasTouches) return;
    listen(TouchEvent.TOUCH_TAP, MouseEvent.CLICK, (_x, _y, id) => id === this.__lifted);
    hooks.takeTouch = (x, y, id) => this.__controlAt(x, y, id) !== null || this.__isOnBand(x, y);
  }
  releaseTouches(): void {
    for (const control of this._gameData.controlsList) control.__releaseTouches();
  }

  /** Returns the first control that the touch `id` can press at this point. Skips controls that another touch holds. */
  __controlAt(x: number, y: number, id: int): BaseControl | null {
    if (!Utils.isMobile()) return null;
    for (const control of this._gameData.controlsList) if (control.hitTest(x, y, id)) return control;
    return null;
  }
  /** Returns the control that this touch holds. */
  __controlHeldBy(id: int): BaseControl | null {
    for (const control of this._gameData.controlsList) if (control.isControlPressed(id)) return control;
    return null;
  }
  /** Returns whether a point is on the bands around the game, or on their edge. */
  __isOnBand(x: number, y: number): boolean {
    const { offsetX, offsetY, stage } = this._gameData;
    const { stageWidth, stageHeight } = stage;
    return x <= offsetX || x >= stageWidth - offsetX || y <= offsetY || y >= stageHeight - offsetY;
  }

  // handling of touches; each method returns true if the game must not receive the event

  __press(x: number, y: number, id: int): boolean {
    const control = this.__controlAt(x, y, id);
    if (control) control.onMouseDown(x, y, id);
    else if (this.__isOnBand(x, y)) this.__bandTouches.add(id);
    else return false;
    return true;
  }
  __move(x: number, y: number, id: int): boolean {
    const control = this.__controlHeldBy(id);
    control?.onMouseMove(x, y, id);
    return control !== null || this.__bandTouches.has(id);
  }
  __lift(x: number, y: number, id: int): boolean {
    const control = this.__controlHeldBy(id);
    control?.onMouseUp(x, y, id);
    const isTaken = this.__bandTouches.delete(id) || control !== null;
    this.__lifted = isTaken ? id : NONE;
    return isTaken;
  }

  // handling of a real keyboard's keys, which only change how the controls look

  _onKeyDown(event: KeyboardEvent): void {
    if (event instanceof GamepadKeyboardEvent) return;
    for (const control of this._gameData.controlsList) control.onKeyDown(event.keyCode);
  }
  _onKeyUp(event: KeyboardEvent): void {
    if (event instanceof GamepadKeyboardEvent) return;
    for (const control of this._gameData.controlsList) control.onKeyUp(event.keyCode);
  }
  static {
    define(this, 'com.velmorakit.managers::ControlsManager');
  }
}
