import { define, type int, type uint } from '../../kernel/asc';
import { ButtonsState } from '../constants';
import { EventsInternal, GamepadKeyboardEvent } from '../events/gamepadEvents';
import type { PadButton, PadModel } from '../models/PadModel';
import { BaseControl, NONE } from './BaseControl';
import { KeyRepeat } from './heldKeys';

/** The number of touches that can hold buttons of one control at the same time. Further ones are ignored. */
const MAX_TOUCHES = 3;

/**
 * A control with several buttons, each of which sends a key. A touch holds at most one button, and can slide to
 * another.
 */
export class PadControl extends BaseControl {
  declare readonly model: PadModel;
  readonly __repeats = new Map<PadButton, KeyRepeat>();
  /** Returns the button at this point, even if it is disabled, hidden or held. */
  __buttonAt(_x: number, _y: number): PadButton | null {
    return null;
  }
  /** Returns whether a touch at this point can press a button. */
  __canPressAt(x: number, y: number): boolean {
    return this.__isInHitArea(x, y);
  }
  __setKeyCode(button: PadButton, keyCode: uint): void {
    this.updateKeyCodesList(button.code, keyCode);
    button.code = keyCode;
  }

  override hitTest(x: number, y: number, touchID: int): boolean {
    const { enabled, visible, buttons } = this.model;
    const touches = buttons.filter(({ pointID }) => pointID !== NONE).length;
    if (!enabled || !visible || touches >= MAX_TOUCHES || !this.__canPressAt(x, y)) return false;
    const button = this.__buttonAt(x, y);
    if (!button?.isUsable) return false;
    return button.pointID === NONE || button.pointID === touchID;
  }
  override isControlPressed(touchID: int): boolean {
    return touchID !== NONE && this.model.buttons.some(({ pointID }) => pointID === touchID);
  }
  override onMouseDown(x: number, y: number, touchID: int): void {
    const button = this.__buttonAt(x, y);
    if (button) this.__press(button, touchID);
  }
  /**
   * If the finger has slid to another button, releases the previous one and presses the new one, unless that is
   * disabled or hidden.
   */
  override onMouseMove(x: number, y: number, touchID: int): void {
    const button = this.__buttonAt(x, y);
    if (!button || button.pointID !== NONE || button.state !== ButtonsState.BUTTON_UP) return;
    this.onMouseUp(x, y, touchID);
    // a listener may have hidden or disabled the control just now
    if (button.isUsable && this.visible && this.enabled) this.__press(button, touchID);
  }
  override onMouseUp(_x: number, _y: number, touchID: int): void {
    for (const button of this.model.buttons) if (button.pointID === touchID) this.__release(button);
  }
  override __releaseTouches(): void {
    for (const button of [...this.model.buttons].reverse()) if (button.pointID !== NONE) this.__release(button);
  }
  __press(button: PadButton, touchID: int): void {
    if (button.pointID !== NONE) return;
    const { model, __repeats } = this;
    button.pointID = touchID;
    const repeat = __repeats.get(button) ?? new KeyRepeat();
    __repeats.set(button, repeat);
    const { code } = button;
    repeat.start(() => this.__sendButton(GamepadKeyboardEvent.KEY_DOWN, button, code));
    model.setState(button.type, ButtonsState.BUTTON_DOWN);
    this.__sendButton(GamepadKeyboardEvent.KEY_DOWN, button);
  }
  __release(button: PadButton): void {
    const { model } = this;
    this.__repeats.get(button)?.stop();
    button.pointID = NONE;
    model.setState(button.type, ButtonsState.BUTTON_UP);
    this.__sendButton(GamepadKeyboardEvent.KEY_UP, button);
  }
  __sendButton(type: string, { code }: PadButton, keyCode = code): void {
    this.__sendKey(type, keyCode);
  }

  override onKeyDown(keyCode: uint): void {
    this.__showKey(keyCode, ButtonsState.BUTTON_DOWN);
  }
  override onKeyUp(keyCode: uint): void {
    this.__showKey(keyCode, ButtonsState.BUTTON_UP);
  }
  __showKey(keyCode: uint, state: string): void {
    const button = this.__buttonOf(keyCode);
    if (button?.isUsable) this.model.setState(button.type, state);
  }
  __buttonOf(keyCode: uint): PadButton | undefined {
    return this.model.buttons.find(({ code }) => code === keyCode);
  }

  setButtonEnabled(keyCode: uint, on: boolean): void {
    this.__switch(keyCode, 'enabled', Boolean(on));
  }
  setButtonVisible(keyCode: uint, on: boolean): void {
    this.__switch(keyCode, 'visible', Boolean(on));
  }
  __switch(keyCode: uint, flag: 'enabled' | 'visible', on: boolean): void {
    const button = this.__buttonOf(keyCode);
    if (!button || button[flag] === on) return;
    button[flag] = on;
    this.model.__notify(EventsInternal.CONTROL_STATE_CHANGE);
    if (!on && button.pointID !== NONE) this.__release(button);
  }
  static {
    define(this, 'com.velmorakit.controls.base::PadControl');
  }
}
