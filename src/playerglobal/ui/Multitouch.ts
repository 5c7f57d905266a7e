import { as, define, type int } from '../../kernel/asc';
import { getMaxTouchPoints } from '../../kernel/host';
import { MultitouchInputMode } from './MultitouchInputMode';

/** How the stage reports touches. */
export class Multitouch {
  static __inputMode: string = MultitouchInputMode.NONE;
  static __mapTouchToMouse = true;

  static get inputMode(): string {
    return Multitouch.__inputMode;
  }
  /** Gestures aren't supported. On a host without touch, every mode is ignored. */
  static set inputMode(value: string) {
    const mode = as(value, String);
    if (!Multitouch.supportsTouchEvents) return;
    if (mode === MultitouchInputMode.NONE || mode === MultitouchInputMode.TOUCH_POINT) Multitouch.__inputMode = mode;
  }
  /** True if the first finger also acts as the mouse. */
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
