import { define } from '../../../kernel/asc';
import { Rectangle } from '../../geom/Rectangle';
import { Capabilities } from '../../system/Capabilities';
import { TextField } from '../../text/TextField';
import { hooks } from '../hooks';
import { current } from '../now';
import { NativeInput } from '../overlays/NativeInput';

const ENTER = 13;
const corner = new Rectangle();

/**
 * An invisible input element of the page. Giving it the focus opens the phone's keyboard. The stage passes its keys and
 * text to the object that has the stage's focus.
 */
export class NativeKeyboard {
  // set by the stage
  onKey = (_page: KeyboardEvent): void => {};
  onText = (_text: string, _page: Event): void => {};
  /** The input element. It is created on first use, because most players never type. */
  private _nativeInput: NativeInput | null = null;
  /** The field that shows the word which an input method is composing. Null: no word is being composed. */
  private composedIn: TextField | null = null;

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
    this.onKey(page);
  }
  /**
   * Called when the text of the input element changes. A word that an input method is composing is only shown in the
   * field. Complete text is passed to the stage.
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
    if (text && !isAccepted) this.onText(text, page);
    else if (fieldInput?.composed) fieldInput.compose(''); // the player has discarded the word
  }
  static {
    define(this, 'flash.__native.text::NativeKeyboard', { plain: true });
    hooks.keyboard = new NativeKeyboard();
  }
}
