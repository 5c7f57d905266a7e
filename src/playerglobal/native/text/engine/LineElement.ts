// The characters and graphics of a text block, with lengths in pixels.
import { define, type uint } from '../../../../kernel/asc';
import type { Matrix } from '../../../geom/Matrix';
import type { ContentElement } from '../../../text/engine/ContentElement';
import type { ElementFormat } from '../../../text/engine/ElementFormat';
import { FontLookup, FontPosture, FontWeight } from '../../../text/engine/enumerations';
import type { GraphicElement } from '../../../text/engine/GraphicElement';
import type { TextElement } from '../../../text/engine/TextElement';
import { TextRotation } from '../../../text/engine/TextRotation';
import type { WebGLContext2D } from '../../renderer/WebGLContext2D';
import { drawLetter, predrawLetter } from '../glyphDrawing';

// The next two functions format values for `dump`, which describes lines as XML.
export const yesNo = (value: boolean): string => (value ? 'y' : 'n');
export const attributes = (values: Readonly<Record<string, unknown>>): string =>
  Object.entries(values)
    .map(([name, value]) => `${name}='${value}'`)
    .join(' ');

/** A character or a graphic in a text block. */
export abstract class LineElement {
  _width = 0;
  _ascent = 0;
  _descent = 0;
  /** The kerning to the next character of the same text element. Combining marks in between are skipped. */
  _kernAdvance = 0;
  /**
   * The combining mark that follows this character, or null. Further marks are linked through the mark's own
   * `_combElement`.
   */
  _combElement: LineElement | null = null;
  constructor(readonly _charCode: uint) {}
  abstract contentElement(): ContentElement;
  abstract dump(x: number, y: number): string;
  __predraw(_matrix: Matrix): void {}
  __draw(_ctx: WebGLContext2D, _x: number, _matrix: Matrix): void {}
  static {
    define(this, 'flash.__native.text.engine::LineElement', { plain: true });
  }
}

export class LineElementGlyph extends LineElement {
  constructor(
    readonly _textElement: TextElement,
    readonly _elementFormat: ElementFormat,
    charCode: uint,
  ) {
    super(charCode);
  }
  contentElement(): ContentElement {
    return this._textElement;
  }
  dump(x: number, y: number): string {
    const { fontDescription, fontSize, color } = this._elementFormat;
    const values = {
      isEmbedded: yesNo(fontDescription.fontLookup === FontLookup.EMBEDDED_CFF),
      fontName: fontDescription.fontName,
      isBold: yesNo(fontDescription.fontWeight === FontWeight.BOLD),
      isItalic: yesNo(fontDescription.fontPosture === FontPosture.ITALIC),
      gid: this._elementFormat.__getInstance()?.getGlyph(this._charCode)._glyphIndex ?? 0,
      pointSize: fontSize,
      x,
      y,
      rotation: TextRotation.__convertToNumber(this._textElement.textRotation),
      color,
    };
    return `<glyph ${attributes(values)} />`;
  }
  override __predraw(matrix: Matrix): void {
    predrawLetter(this._elementFormat, this._charCode, matrix);
  }
  override __draw(ctx: WebGLContext2D, x: number, matrix: Matrix): void {
    drawLetter(ctx, this._elementFormat, this._charCode, x, 0, matrix);
  }
  static {
    define(this, 'flash.__native.text.engine::LineElementGlyph', { plain: true });
  }
}

/** A graphic. Its display object is a child of the line and draws itself. */
export class LineElementGraphic extends LineElement {
  constructor(
    readonly _graphicElement: GraphicElement,
    charCode: uint,
  ) {
    super(charCode);
  }
  contentElement(): ContentElement {
    return this._graphicElement;
  }
  dump(x: number, y: number): string {
    const rotation = TextRotation.__convertToNumber(this._graphicElement.textRotation);
    return `<graphic ${attributes({ child: 0, x, y: y - this._ascent + 1, rotation })}/>`;
  }
  static {
    define(this, 'flash.__native.text.engine::LineElementGraphic', { plain: true });
  }
}
