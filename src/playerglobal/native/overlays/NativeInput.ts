import type { int } from '../../../kernel/asc';
import { readRestriction } from '../text/restriction';
import { NativeText } from './NativeText';

/**
 * Editable text in an HTML element, which also opens the phone's keyboard. Reports keys and changes to its handlers.
 */
export class NativeInput extends NativeText {
  declare protected readonly element: HTMLTextAreaElement;
  private maxChars: int = 0;
  private isAllowed: ((character: string) => boolean) | null = null;
  private onKey: ((event: KeyboardEvent) => void) | null = null;
  private onChange: ((event: Event) => void) | null = null;
  /** True while an input method is composing a word. Input events on many iPhones don't report this. */
  isComposing = false;

  constructor() {
    const element = document.createElement('textarea');
    super(element);
    for (const name of ['autocapitalize', 'autocomplete', 'autocorrect']) element.setAttribute(name, 'off');
    element.spellcheck = false;
    Object.assign(element.style, { border: 'none', outline: 'none', background: 'transparent', resize: 'none' });
    for (const type of ['keydown', 'keyup'] as const) element.addEventListener(type, (event) => this.onKey?.(event));
    element.addEventListener('compositionstart', () => {
      this.isComposing = true;
    });
    const change = (event: Event): void => {
      if (event.type !== 'input') this.isComposing = false;
      // changing the text while an input method composes a word would restart the composition
      if (!this.isComposing) this.process();
      this.onChange?.(event);
    };
    element.addEventListener('input', change);
    element.addEventListener('compositionend', change); // dispatched after the last "input" event of a word
    // WebKit doesn't end a composition when the focus is lost
    element.addEventListener('blur', (event) => this.isComposing && change(event));
  }
  override setText(text: string | null): void {
    this.element.value = this.limit(text ?? '');
  }
  getText(): string {
    return this.element.value;
  }
  override setSelectable(isEditable: boolean): void {
    this.element.readOnly = !isEditable;
  }
  setKeyboardHandler(handler: ((event: KeyboardEvent) => void) | null): void {
    this.onKey = handler;
  }
  setChangeHandler(handler: ((event: Event) => void) | null): void {
    this.onChange = handler;
  }
  /** Sets how many characters can be typed. 0: no limit. */
  override setMaxChars(count: int): void {
    this.maxChars = Math.trunc(count);
    this.process();
  }
  override setRestrict(text: string | null): void {
    this.isAllowed = text ? readRestriction(text) : null;
    this.process();
  }
  override setSelection(begin: int, end: int): void {
    this.element.setSelectionRange(begin, end);
  }
  override getSelectionBegin(): int {
    return this.element.selectionStart;
  }
  override getSelectionEnd(): int {
    return this.element.selectionEnd;
  }

  private process(): void {
    const text = this.getText();
    const limited = this.limit(text);
    if (limited !== text) this.element.value = limited;
  }
  private limit(text: string): string {
    const allowed = this.isAllowed ? [...text].filter(this.isAllowed).join('') : text;
    return this.maxChars > 0 ? allowed.slice(0, this.maxChars) : allowed;
  }
}
