import { define, type uint } from '../../../../kernel/asc';
import type { Matrix } from '../../../geom/Matrix';
import type { WebGLContext2D } from '../../renderer/WebGLContext2D';
import { attributes, type LineElement, yesNo } from './LineElement';

/** An atom of a line: a character with its combining marks, or a graphic. Lengths and positions are in pixels. */
export class LineCluster {
  // values of `_charType`, the kinds of characters
  static readonly _CHAR_SPACE = 0;
  static readonly _CHAR_WORD = 1;
  static readonly _CHAR_CR = 2;
  static readonly _CHAR_LF = 3;
  static readonly _CHAR_SLASH = 4;

  _x = 0;
  /** The width after justification. */
  _width = 0;
  /** The width before justification. */
  readonly _unjustWidth: number;
  readonly _kernAdvance: number;
  _ascent = 0;
  _descent = 0;
  /** True if a word begins with this atom. */
  _wBOnLeft = false;
  /** True if a word ends with this atom. */
  _wBOnRight = false;
  _charType: uint = LineCluster._CHAR_SPACE;
  /** The number of characters, including combining marks. */
  _elementsCount: uint = 0;
  constructor(readonly _element: LineElement) {
    this._unjustWidth = _element._width;
    this._kernAdvance = _element._kernAdvance;
  }

  /** Returns a copy for a finished line. The original is moved and resized when the text is broken into lines again. */
  clone(): LineCluster {
    return Object.assign(new LineCluster(this._element), this);
  }
  *elements(): Generator<LineElement> {
    for (let element: LineElement | null = this._element; element; element = element._combElement) yield element;
  }
  dump(): string {
    const values = {
      xLeft: this._x,
      xCenter: this._x + this._width / 2,
      xRight: this._x + this._width,
      wordBoundaryOnLeft: yesNo(this._wBOnLeft),
      wordBoundaryOnRight: yesNo(this._wBOnRight),
    };
    return `<cluster ${attributes(values)} />`;
  }
  __predraw(matrix: Matrix): void {
    for (let e: LineElement | null = this._element; e; e = e._combElement) e.__predraw(matrix);
  }
  __draw(ctx: WebGLContext2D, matrix: Matrix): void {
    for (let e: LineElement | null = this._element; e; e = e._combElement) e.__draw(ctx, this._x, matrix);
  }
  static {
    define(this, 'flash.__native.text.engine::LineCluster', { plain: true });
  }
}
