import { define } from '../../../kernel/asc';
import { Event as ASEvent } from '../../events/Event';
import { EventDispatcher } from '../../events/EventDispatcher';
import { eventClass } from '../../events/eventClass';
import { Rectangle } from '../../geom/Rectangle';
import { Capabilities } from '../../system/Capabilities';
import { TextField } from '../../text/TextField';
import { hooks } from '../hooks';
import { current } from '../now';
import { NativeInput } from '../overlays/NativeInput';
import { text } from '../utils/values';

export const NativeKeyboardEvent = eventClass('flash.__native.text::NativeKeyboardEvent', ASEvent, {
  constants: { KEY_DOWN: 'keydown', TEXT_INPUT: 'textinput' },
  parameters: [{ text: text('') }],
});

const ENTER = 13;
const corner = new Rectangle();

/**
 * An invisible input element of the page. Giving it the focus opens the phone's keyboard. Its keys and text are
 * dispatched as events, which the stage passes to the object that has its focus.
 */
export class NativeKeyboard extends EventDispatcher {
  static _instance: NativeKeyboard | null = null;
  /** The input element. It is created on first use, because most players never type. */
  private _nativeInput: NativeInput | null = null;
  /** The field that shows the word which an input method is composing. Null: no word is being composed. */
  private composedIn: TextField | null = null;
  static getInstance(): NativeKeyboard {
    NativeKeyboard._instance ??= new NativeKeyboard();
    return NativeKeyboard._instance;
  }

  /**
   * Opens the phone's keyboard by giving the focus to the input element. If the element has the focus already, it loses
   * the focus first: otherwise the keyboard wouldn't open again after the player has closed it.
   */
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
  /** Moves the input element with the text field that has the focus. Called in each animation frame. */
  __updateTransform(): void {
    if (this._nativeInput?.isFocused()) this.place(this._nativeInput);
  }
  private createInput(): NativeInput {
    const input = new NativeInput();
    input.setKeyboardHandler((event) => this.__onNativeKeyboard(event));
    input.setChangeHandler((event) => this.__onNativeChange(event, input));
    current.stage?.__page.__bodyInternal.appendChild(input.body);
    addEventListener('scroll', () => this.__updateTransform());
    return input;
  }
  /**
   * Moves the input element to the top left corner of the text field, because browsers scroll the focused element into
   * view.
   */
  private place(input: NativeInput): void {
    const { stage } = current;
    const ratio = Capabilities.__getPixelAspectRatio();
    corner.__identity();
    if (stage?.__focus) {
      const { __internal } = stage.__focus;
      __internal.__getBounds(corner, __internal.__getRenderTransform());
      corner.x = Math.max(0, Math.min(corner.x, stage.__page.__viewportWidth));
      corner.y = Math.max(0, Math.min(corner.y, stage.__page.__viewportHeight));
    }
    input.setTransform(0, 0, 0, 0, corner.x + scrollX * ratio, corner.y + scrollY * ratio);
  }

  __onNativeKeyboard(page: KeyboardEvent): void {
    if (page.type !== 'keydown') return;
    if (page.keyCode === ENTER) page.preventDefault(); // otherwise the Enter key would also arrive as text
    this.send(NativeKeyboardEvent.KEY_DOWN, page, '');
  }
  /**
   * Called when the text of the input element changes. A word that an input method is composing is only shown in the
   * field. Complete text is dispatched as an event.
   */
  __onNativeChange(page: Event, input: NativeInput): void {
    const text = input.getText();
    const field = current.stage?.__focus instanceof TextField ? current.stage.__focus : null;
    const fieldInput = field?.__internal.__content.input;
    if (input.isComposing) {
      this.composedIn = field;
      fieldInput?.compose(text);
      return;
    }
    input.setText('');
    // true for a word that was composed in another field: that field has accepted it when it lost the focus
    const isAccepted = this.composedIn && this.composedIn !== field;
    this.composedIn = null;
    if (text && !isAccepted) this.send(NativeKeyboardEvent.TEXT_INPUT, page, text);
    else if (fieldInput?.composed) fieldInput.compose(''); // the player has discarded the word
  }
  private send(type: string, page: Event, text: string): void {
    const event = new NativeKeyboardEvent(type, false, false, text);
    event._base = page;
    this.dispatchEvent(event);
  }
  static {
    define(this, 'flash.__native.text::NativeKeyboard');
    hooks.keyboard = NativeKeyboard.getInstance();
  }
}
