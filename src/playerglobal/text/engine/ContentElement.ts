import { ArgumentError, as, define, type int, strict } from '../../../kernel/asc';
import { EventDispatcher } from '../../events/EventDispatcher';
import { ElementFormat } from './ElementFormat';
import type { GroupElement } from './GroupElement';
import type { TextBlock } from './TextBlock';

/** A part of a text block's content: a text, a graphic or a group of such parts. */
export abstract class ContentElement {
  /** The character that stands for a graphic in `rawText`. */
  static readonly GRAPHIC_ELEMENT = 0xfdef;
  userData: unknown;
  _textBlock: TextBlock | null = null;
  _groupElement: GroupElement | null = null;
  private _elementFormat: ElementFormat | null = null;
  private _eventMirror: EventDispatcher | null = null;
  private _textRotation: string | null = null;
  constructor(
    elementFormat: ElementFormat | null = null,
    eventMirror: EventDispatcher | null = null,
    textRotation: string | null = 'rotate0',
  ) {
    if (new.target === ContentElement) throw new ArgumentError('ContentElement class cannot be instantiated', 2012);
    this.elementFormat = elementFormat;
    this.eventMirror = eventMirror;
    this.textRotation = textRotation;
  }

  /** The text without the characters that stand for graphics. */
  abstract get text(): string | null;
  /** The text with a character for each graphic. */
  abstract get rawText(): string | null;
  get elementFormat(): ElementFormat | null {
    return this._elementFormat;
  }
  set elementFormat(value: ElementFormat | null) {
    const format = strict(value, ElementFormat);
    if (format === this._elementFormat) return;
    this._textBlock?.__contentUpdatedFromCharIndex(0);
    this._elementFormat = format;
  }
  /** An object that receives the mouse events of this part of the text. */
  get eventMirror(): EventDispatcher | null {
    return this._eventMirror;
  }
  set eventMirror(value: EventDispatcher | null) {
    this._eventMirror = strict(value, EventDispatcher);
  }
  get textRotation(): string | null {
    return this._textRotation;
  }
  set textRotation(value: string | null) {
    this._textRotation = as(value, String);
  }
  get textBlock(): TextBlock | null {
    return this._textBlock;
  }
  /** Would be the position in the text block. This isn't known, so it is always 0. */
  get textBlockBeginIndex(): int {
    return 0;
  }
  get groupElement(): GroupElement | null {
    return this._groupElement;
  }

  __setGroupElement(group: GroupElement | null): void {
    this._groupElement = group;
  }
  __setTextBlock(block: TextBlock | null): void {
    this._textBlock = block;
  }
  static {
    define(this, 'flash.text.engine::ContentElement');
  }
}
