/*
 * Takes part in the stage's focus handling and passes key events on to `passPhoneKey`. When it
 * loses the focus, it either takes it back or reports the loss through `onNativeFocusOut`.
 */
import { define, int } from '../../kernel/asc';
import type { DisplayObject } from '../display/DisplayObject';
import { Sprite } from '../display/Sprite';
import { FocusEvent, KeyboardEvent } from '../events/inputEvents';
import { passPhoneKey } from '../native/stage/phoneKeys';
import { addUnbacked } from '../native/utils/surface';

/** An invisible display object that has the stage's focus while a web view has the focus of the page. */
export class StageWebViewImpl extends Sprite {
  /**
   * Only a type: `addUnbacked` supplies the method on the prototype, and a real field would hide
   * it.
   */
  declare readonly onNativeFocusOut: () => void;
  constructor() {
    super();
    this.focusRect = false;
    this.tabIndex = -1;
    this.tabEnabled = true;
    this.addEventListener(FocusEvent.KEY_FOCUS_CHANGE, this.onKeyFocusChange);
    this.addEventListener(FocusEvent.FOCUS_OUT, this.onFocusOut);
    // With the highest priority, keys are passed on before listeners of lower priority on this
    // object see them.
    this.addEventListener(KeyboardEvent.KEY_DOWN, this.onKeyDown, false, int.MAX_VALUE);
    this.addEventListener(KeyboardEvent.KEY_UP, this.onKeyUp, false, int.MAX_VALUE);
  }
  onKeyFocusChange(event: FocusEvent): void {
    event.preventDefault();
  }
  onFocusOut(event: FocusEvent): void {
    const { stage } = this;
    // `contains` is also true for the object itself, so focus that moves to it or into it is
    // pulled back here.
    if (stage && event.relatedObject && this.contains(event.relatedObject as DisplayObject)) stage.focus = this;
    else this.onNativeFocusOut();
  }
  onKeyDown(event: KeyboardEvent): void {
    passPhoneKey(this, event);
  }
  onKeyUp(event: KeyboardEvent): void {
    passPhoneKey(this, event);
  }
  static {
    addUnbacked(this.prototype, { idle: { onNativeFocusOut: [] } });
    define(this, 'flash.media::StageWebViewImpl');
  }
}
