import { define, type int } from '../../kernel/asc';
import type { Stage } from '../../playerglobal/display/Stage';
import { onScreenControls } from '../../playerglobal/display/sockets';
import { Event } from '../../playerglobal/events/Event';
import { KeyboardEvent, MouseEvent, TouchEvent } from '../../playerglobal/events/inputEvents';
import { StageOrientationEvent } from '../../playerglobal/events/statusEvents';
import { Multitouch } from '../../playerglobal/ui/Multitouch';
import { MultitouchInputMode } from '../../playerglobal/ui/MultitouchInputMode';
import type { BaseControl } from '../controls/BaseControl';
import { GamepadKeyboardEvent } from '../events/gamepadEvents';
import type { GamepadData } from '../models/GamepadData';
import { Utils } from '../utils/Utils';
import { layOut } from './layout';

/** The mouse, where it stands in for a finger. */
const MOUSE: int = 1;

/** Before the game's own listeners. */
const FIRST: int = 1000;

type Press = (x: number, y: number, id: int) => boolean;

/** Places the controls, and gives each finger to the control that it presses. The game hears nothing of such a finger. */
export class ControlsManager {
  /** Fingers that came down on a band beside the game: they are nobody's. */
  readonly __onBands = new Set<int>();
  constructor(readonly _gameData: GamepadData) {}
  get currenConrolsList(): readonly BaseControl[] {
    return this._gameData.controlsList;
  }

  initialize(): void {
    const { controlsList, currentTheme, stage } = this._gameData;
    for (const control of controlsList) control.guiModel = currentTheme?.getGUIModel(control.controlType) ?? null;
    layOut(this._gameData);
    stage?.addEventListener(Event.RESIZE, this._onResize);
    stage?.addEventListener(StageOrientationEvent.ORIENTATION_CHANGE, this.letGo); // the fingers are elsewhere then
  }
  private letGo(): void {
    for (const control of this.currenConrolsList) control.__letGo();
  }
  /** What is held is released before it gets its new size: a stick would go back to its old one. */
  _onResize(): void {
    this.letGo();
    layOut(this._gameData);
    this._gameData.update();
  }

  initListiners(): void {
    const stage = this._gameData.stage as Stage;
    Multitouch.inputMode = MultitouchInputMode.TOUCH_POINT;
    if (Utils.isMobile()) {
      stage.addEventListener(KeyboardEvent.KEY_DOWN, this._onKeyDown);
      stage.addEventListener(KeyboardEvent.KEY_UP, this._onKeyUp);
    }
    const hasTouches = Multitouch.inputMode === MultitouchInputMode.TOUCH_POINT;
    const listen = (touch: string, mouse: string, take: Press): void => {
      const onEvent = (event: TouchEvent | MouseEvent): void => {
        const id = hasTouches ? (event as TouchEvent)._touchPointID : MOUSE;
        if (take(event.__getStageX(), event.__getStageY(), id)) event.stopImmediatePropagation();
      };
      const type = hasTouches ? touch : mouse;
      stage.addEventListener(type, onEvent, true);
      // where the game shows nothing, the stage itself is touched, and then there is no way down to it
      const onStage = (event: TouchEvent | MouseEvent): void => {
        if (event._target === stage) onEvent(event);
      };
      stage.addEventListener(type, onStage, false, FIRST);
    };
    listen(TouchEvent.TOUCH_BEGIN, MouseEvent.MOUSE_DOWN, (x, y, id) => this.__press(x, y, id));
    listen(TouchEvent.TOUCH_MOVE, MouseEvent.MOUSE_MOVE, (x, y, id) => this.__move(x, y, id));
    listen(TouchEvent.TOUCH_END, MouseEvent.MOUSE_UP, (x, y, id) => this.__lift(x, y, id));
    if (hasTouches) onScreenControls.take = (x, y, id) => this.__controlAt(x, y, id) !== null || this.__isOnBand(x, y);
  }

  /** The first one that takes a press there. */
  __controlAt(x: number, y: number, id: int): BaseControl | null {
    if (!Utils.isMobile()) return null;
    for (const control of this.currenConrolsList) if (control.hitTest(x, y, id)) return control;
    return null;
  }
  __heldBy(id: int): BaseControl | null {
    for (const control of this.currenConrolsList) if (control.isControlPressed(id)) return control;
    return null;
  }
  /** Whether a point lies in the bands beside the game's picture, or on their edge. */
  __isOnBand(x: number, y: number): boolean {
    const { offsetX, offsetY, stage } = this._gameData;
    const { stageWidth, stageHeight } = stage as Stage;
    return x <= offsetX || x >= stageWidth - offsetX || y <= offsetY || y >= stageHeight - offsetY;
  }

  // whether the event is the gamepad's

  __press(x: number, y: number, id: int): boolean {
    const control = this.__controlAt(x, y, id);
    if (control) control.onMouseDown(x, y, id);
    else if (this.__isOnBand(x, y)) this.__onBands.add(id);
    else return false;
    return true;
  }
  __move(x: number, y: number, id: int): boolean {
    const control = this.__heldBy(id);
    control?.onMouseMove(x, y, id);
    return control !== null || this.__onBands.has(id);
  }
  __lift(x: number, y: number, id: int): boolean {
    const control = this.__heldBy(id);
    control?.onMouseUp(x, y, id);
    return this.__onBands.delete(id) || control !== null;
  }

  // real keys: controls show them

  _onKeyDown(event: KeyboardEvent): void {
    if (event instanceof GamepadKeyboardEvent) return;
    for (const control of this.currenConrolsList) control.onKeyDown(event.keyCode);
  }
  _onKeyUp(event: KeyboardEvent): void {
    if (event instanceof GamepadKeyboardEvent) return;
    for (const control of this.currenConrolsList) control.onKeyUp(event.keyCode);
  }
  static {
    define(this, 'com.velmorakit.managers::ControlsManager');
  }
}
