import { as, define, type int, toNumber } from '../../../kernel/asc';
import type { EventDispatcher } from '../../events/EventDispatcher';
import { ContentElement } from './ContentElement';
import type { ElementFormat } from './ElementFormat';

export class TextElement extends ContentElement {
  private _text: string | null = null;
  constructor(
    text: string | null = null,
    elementFormat: ElementFormat | null = null,
    eventMirror: EventDispatcher | null = null,
    textRotation: string | null = 'rotate0',
  ) {
    super(elementFormat, eventMirror, textRotation);
    this.text = text;
  }
  get text(): string | null {
    return this._text;
  }
  set text(value: string | null) {
    const text = as(value, String);
    if (text === this._text) return;
    this._textBlock?.__contentUpdatedFromCharIndex(0);
    this._text = text;
  }
  get rawText(): string | null {
    return this._text;
  }
  /**
   * Replaces a range of characters. If `endIndex` is negative, it counts from the end of the text. Indexes behind the
   * end are replaced by the end.
   */
  replaceText(beginIndex: int, endIndex: int, newText: string | null): void {
    const begin = Math.max(toNumber(beginIndex) | 0, 0);
    this._textBlock?.__contentUpdatedFromCharIndex(begin);
    const old = this._text ?? '';
    this.text = old.slice(0, begin) + (as(newText, String) ?? '') + old.slice(toNumber(endIndex) | 0);
  }
  override toString(): string {
    return '[object TextElement]';
  }

  /** Appends the text of another element. */
  __merge(other: TextElement): void {
    this._text = (this._text ?? '') + (other._text ?? '');
  }
  /** Splits this element: keeps the text before the index, and returns a new element with the rest. */
  __split(index: int): TextElement {
    const at = Math.max(index, 0);
    const text = this._text ?? '';
    this.text = text.slice(0, at);
    return new TextElement(text.slice(at), this.elementFormat, this.eventMirror, this.textRotation);
  }
  static {
    define(this, 'flash.text.engine::TextElement', { final: true });
  }
}
