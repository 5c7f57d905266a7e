/*
 * Puts a display object into a text block's content, together with the width and height given for
 * it. The element adds nothing to the readable text, but takes up one character in the raw text,
 * so character indices count it.
 */
import { define, strict, toNumber } from '../../../kernel/asc';
import { DisplayObject } from '../../display/DisplayObject';
import type { EventDispatcher } from '../../events/EventDispatcher';
import { ContentElement } from './ContentElement';
import type { ElementFormat } from './ElementFormat';

/** A display object that is part of a text block's content. */
export class GraphicElement extends ContentElement {
  private _graphic: DisplayObject | null = null;
  private _elementWidth = 0;
  private _elementHeight = 0;
  constructor(
    graphic: DisplayObject | null = null,
    elementWidth = 15,
    elementHeight = 15,
    elementFormat: ElementFormat | null = null,
    eventMirror: EventDispatcher | null = null,
    textRotation: string | null = 'rotate0',
  ) {
    // The base constructor has to run first, since the fields of this class exist only after it
    // returns. The values are then assigned through the setters, which convert or check them.
    super(elementFormat, eventMirror, textRotation);
    this.elementWidth = elementWidth;
    this.elementHeight = elementHeight;
    this.graphic = graphic;
  }
  get text(): string {
    return '';
  }
  /**
   * With "ab" before and "c" after the graphic, a group's raw text has 4 characters and its text
   * has 3.
   */
  get rawText(): string {
    return String.fromCharCode(ContentElement.GRAPHIC_ELEMENT);
  }
  get graphic(): DisplayObject | null {
    return this._graphic;
  }
  set graphic(value: DisplayObject | null) {
    this._graphic = strict(value, DisplayObject);
  }
  get elementWidth(): number {
    return this._elementWidth;
  }
  set elementWidth(value: number) {
    this._elementWidth = toNumber(value);
  }
  get elementHeight(): number {
    return this._elementHeight;
  }
  set elementHeight(value: number) {
    this._elementHeight = toNumber(value);
  }
  override toString(): string {
    return '[object GraphicElement]';
  }
  static {
    define(this, 'flash.text.engine::GraphicElement', { final: true });
  }
}
