import { as, define, type int } from '../../kernel/asc';
import { getMaxTouchPoints } from '../../kernel/host';
import { MultitouchInputMode } from './MultitouchInputMode';

/** Defines which events the stage dispatches for touches. */
export class Multitouch {
  static __inputMode: string = MultitouchInputMode.NONE;
  static __mapTouchToMouse = true;

  static get inputMode(): string {
    return Multitouch.__inputMode;
  }
  /** Can't be set to gestures, which aren't supported. On devices without a touch screen, it can't be changed. */
  static set inputMode(value: string) {
    const mode = as(value, String);
    if (!Multitouch.supportsTouchEvents) return;
    if (mode === MultitouchInputMode.NONE || mode === MultitouchInputMode.TOUCH_POINT) Multitouch.__inputMode = mode;
  }
  /** True if the first finger also causes mouse events. */
  static get mapTouchToMouse(): boolean {
    return Multitouch.__mapTouchToMouse;
  }
  static set mapTouchToMouse(value: boolean) {
    Multitouch.__mapTouchToMouse = Boolean(value);
  }
  static get maxTouchPoints(): int {
    return getMaxTouchPoints();
  }
  static get supportsTouchEvents(): boolean {
    return Multitouch.maxTouchPoints > 0;
  }
  static get supportsGestureEvents(): boolean {
    return false;
  }
  static get supportedGestures(): null {
    return null;
  }
  static {
    define(this, 'flash.ui::Multitouch', { final: true });
  }
}
