import { define, type int, trace, type uint } from '../../kernel/asc';
import type { IBitmapDrawable } from '../../playerglobal/display/GraphicsData';
import { EventDispatcher } from '../../playerglobal/events/EventDispatcher';
import type { Matrix } from '../../playerglobal/geom/Matrix';
import { ResizeMode } from '../constants';
import { GamepadEventsDispatcher } from '../events/GamepadEventsDispatcher';
import { GamepadKeyboardEvent } from '../events/gamepadEvents';
import { ControlModel } from '../models/ControlModel';
import type { GUIModel } from '../models/GUIModel';

/** Stands for "no touch" and "no control" where an id is expected. */
export const NONE = -1;

/** The base class of all on-screen controls. Only one touch at a time can hold a control, except for a `PadControl`. */
export class BaseControl extends EventDispatcher {
  /** The key codes of all controls. Two controls may have the same code. */
  static readonly _keyCodesList: uint[] = [];
  static readonly _idList: int[] = [];

  readonly controlType: string = 'none';
  readonly model: ControlModel;
  _guiModel: GUIModel | null = null;
  _controlID: int = NONE;
  gamepadMode: string = ResizeMode.WINDOW;
  constructor(position = 'auto', controlID: int = NONE) {
    super();
    this.controlID = controlID;
    this.model = this.initModel(position);
  }
  initModel(position: string): ControlModel {
    return new ControlModel(position);
  }

  get controlID(): int {
    return this._controlID;
  }
  /** Throws an error if another control has this id. -1: no id. */
  set controlID(value: int) {
    const id = value | 0;
    if (id === this._controlID) return;
    const ids = BaseControl._idList;
    if (ids.includes(id)) throw new Error(`ID ${id} already in use! can't use the same ID for several controls`);
    if (this._controlID !== NONE) ids.splice(ids.indexOf(this._controlID), 1);
    if (id !== NONE) ids.push(id);
    this._controlID = id;
  }
  get position(): string {
    return this.model.position;
  }
  get guiModel(): GUIModel | null {
    return this._guiModel;
  }
  set guiModel(value: GUIModel | null) {
    this._guiModel = value;
    if (value?.isTransparent) this.gamepadMode = ResizeMode.TRANSPARENT;
  }

  get visible(): boolean {
    return this.model.visible;
  }
  /** Hiding a control also ends its touches. */
  set visible(value: boolean) {
    const isVisible = Boolean(value);
    if (isVisible !== this.model.visible) this.model.visible = isVisible;
    if (!isVisible) this.__onDisabled();
  }
  get enabled(): boolean {
    return this.model.enabled;
  }
  set enabled(value: boolean) {
    const isEnabled = Boolean(value);
    if (isEnabled !== this.model.enabled) this.model.enabled = isEnabled;
    if (!isEnabled) this.__onDisabled();
  }
  /** Called when the control was hidden or disabled. */
  __onDisabled(): void {
    this.__releaseTouches();
  }
  /** Ends all touches that hold the control, as if the fingers were lifted. */
  __releaseTouches(): void {
    const { touchPointID } = this.model;
    if (touchPointID !== NONE) this.onMouseUp(0, 0, touchPointID);
  }

  updateRectScale(scale: number): void {
    const { model, _guiModel } = this;
    if (!_guiModel) throw new Error(`The theme has no look for a control of type "${this.controlType}"`);
    model.controlScale = scale;
    for (const area of [model.controlBounds, model.controlHitArea]) {
      area.width = _guiModel.minAreaWidth * scale;
      area.height = _guiModel.minAreaHeight * scale;
    }
  }

  // handling of touches; positions are in pixels of the stage

  /** Returns whether a touch at this point can press the control. Points on the edge count as inside. */
  hitTest(x: number, y: number, touchID: int): boolean {
    const { enabled, visible, touchPointID } = this.model;
    return enabled && visible && (touchPointID === NONE || touchPointID === touchID) && this.__isInHitArea(x, y);
  }
  __isInHitArea(x: number, y: number): boolean {
    const { controlHitArea: area } = this.model;
    return x >= area.x && x <= area.x + area.width && y >= area.y && y <= area.y + area.height;
  }
  isControlPressed(touchID: int): boolean {
    // touches that began outside of the canvas have the id -1 (`NONE`), and never hold a control
    return touchID !== NONE && this.model.touchPointID === touchID;
  }
  onMouseDown(_x: number, _y: number, touchID: int): void {
    this.model.touchPointID = touchID;
  }
  onMouseMove(_x: number, _y: number, _touchID: int): void {}
  onMouseUp(_x: number, _y: number, _touchID: int): void {
    this.model.touchPointID = NONE;
  }

  // handling of a real keyboard's keys, which only change how the control looks

  onKeyDown(_keyCode: uint): void {}
  onKeyUp(_keyCode: uint): void {}

  /** Does nothing: buttons have no icons. */
  setButtonIcon(_index: uint, _icon: IBitmapDrawable | null, _matrix: Matrix | null = null): void {}

  /**
   * Replaces a code in the list of used key codes. Logs a warning if the new one is in use already. Always returns
   * true.
   */
  updateKeyCodesList(oldCode: uint, newCode: uint): boolean {
    if (oldCode === newCode) return true;
    const codes = BaseControl._keyCodesList;
    if (codes.includes(newCode))
      trace(`KeyCode ${newCode} already in use! can't use the same keyCode for several buttons`);
    const old = codes.indexOf(oldCode);
    if (old >= 0) codes.splice(old, 1);
    codes.push(newCode);
    return true;
  }
  __sendKey(type: string, keyCode: uint): void {
    GamepadEventsDispatcher.sendEvent(new GamepadKeyboardEvent(type, keyCode, this));
  }
  static {
    define(this, 'com.velmorakit.controls.base::BaseControl');
  }
}
