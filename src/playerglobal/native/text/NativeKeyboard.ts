import { define } from '../../../kernel/asc';
import { Event as ASEvent } from '../../events/Event';
import { EventDispatcher } from '../../events/EventDispatcher';
import { eventClass } from '../../events/eventClass';
import { Rectangle } from '../../geom/Rectangle';
import { Capabilities } from '../../system/Capabilities';
import { TextField } from '../../text/TextField';
import { current } from '../now';
import { NativeInput } from '../overlays/NativeInput';
import { keyboard } from '../stage/keyboard';
import { text } from '../utils/values';
import { compose } from './typing';

export const NativeKeyboardEvent = eventClass('flash.__native.text::NativeKeyboardEvent', ASEvent, {
  constants: { KEY_DOWN: 'keydown', TEXT_INPUT: 'textinput' },
  values: [text('text', '')],
});

const ENTER = 13;
const corner = new Rectangle();

/** An input of the page that nobody sees, at the place of the object in focus. It brings up the phone's keyboard, and keys and words come through it. */
export class NativeKeyboard extends EventDispatcher {
  static _instance: NativeKeyboard | null = null;
  /** Made when somebody is about to write: most players never do. */
  _nativeInput: NativeInput | null = null;
  /** Who shows the word that an input method is composing. */
  private composedIn: TextField | null = null;
  static getInstance(): NativeKeyboard {
    NativeKeyboard._instance ??= new NativeKeyboard();
    return NativeKeyboard._instance;
  }

  /** Also when it has the focus: a phone's keyboard that was put away comes back only with a new one. */
  show(): void {
    this._nativeInput ??= this.createInput();
    this.place(this._nativeInput);
    this._nativeInput.setFocus(false);
    this._nativeInput.setFocus(true);
  }
  hide(): void {
    this._nativeInput?.setFocus(false);
  }
  isFocused(): boolean {
    return this._nativeInput?.isFocused() ?? false;
  }
  /** In each frame of the page. */
  __updateTransform(): void {
    if (this._nativeInput?.isFocused()) this.place(this._nativeInput);
  }
  private createInput(): NativeInput {
    const input = new NativeInput();
    input.setKeyboardHandler((event) => this.__onNativeKeyboard(event));
    input.setChangeHandler((event) => this.__onNativeChange(event, input));
    current.stage?.__getBodyInternal().appendChild(input.body);
    addEventListener('scroll', () => this.__updateTransform());
    return input;
  }
  /** At the corner of what is edited: the page keeps that in view. */
  private place(input: NativeInput): void {
    const { stage } = current;
    const ratio = Capabilities.__getPixelAspectRatio();
    corner.__identity();
    if (stage?.__focus) {
      const { __internal } = stage.__focus;
      __internal.__getBounds(corner, __internal.__getRenderTransform());
      corner.x = Math.max(0, Math.min(corner.x, stage.__viewportWidth));
      corner.y = Math.max(0, Math.min(corner.y, stage.__viewportHeight));
    }
    input.setTransform(0, 0, 0, 0, corner.x + scrollX * ratio, corner.y + scrollY * ratio);
  }

  __onNativeKeyboard(page: KeyboardEvent): void {
    if (page.type !== 'keydown') return;
    if (page.keyCode === ENTER) page.preventDefault(); // else it came as text, too
    this.send(NativeKeyboardEvent.KEY_DOWN, page, '');
  }
  /** A word that is being composed shows where it will stand, and is told when it is complete. */
  __onNativeChange(page: Event, input: NativeInput): void {
    const text = input.getText();
    const field = current.stage?.__focus instanceof TextField ? current.stage.__focus : null;
    if (input.isComposing) {
      this.composedIn = field;
      if (field) compose(field, text);
      return;
    }
    input.setText('');
    const isKept = this.composedIn && this.composedIn !== field; // it stayed with the field that lost the focus
    this.composedIn = null;
    if (text && !isKept) this.send(NativeKeyboardEvent.TEXT_INPUT, page, text);
    else if (field?._composed) compose(field, ''); // given up
  }
  private send(type: string, page: Event, text: string): void {
    const event = new NativeKeyboardEvent(type, false, false, text);
    event._base = page;
    this.dispatchEvent(event);
  }
  static {
    define(this, 'flash.__native.text::NativeKeyboard');
    keyboard.create = NativeKeyboard.getInstance;
  }
}
