import { define, type int } from '../../../../kernel/asc';
import { LineCluster } from './LineCluster';
import { LineElementGraphic } from './LineElement';

const isOfWord = ({ _charType }: LineCluster): boolean =>
  _charType === LineCluster._CHAR_WORD || _charType === LineCluster._CHAR_SLASH;

/** Measures neighbouring atoms of a line (see `LineCluster`), in pixels. */
export class LineMetrics {
  _x = 0;
  /** The width up to the end of the last word. */
  _textWidth = 0;
  /** The width including the spaces after the last word. */
  _totalTextWidth = 0;
  /** `_textWidth` before justification. */
  _unjustifiedTextWidth = 0;
  // the largest ascent and descent of all characters
  _ascent = 0;
  _descent = 0;
  // the largest ascent and descent of all characters and graphics
  _totalAscent = 0;
  _totalDescent = 0;

  /** Measures the atoms from `begin` up to `end`, which isn't included. */
  __measure(atoms: readonly LineCluster[], begin: int, end: int): this {
    const first = atoms[begin]!;
    this._x = first._x;
    this._textWidth = this._totalTextWidth = this._unjustifiedTextWidth = 0;
    this._ascent = this._descent = this._totalAscent = this._totalDescent = 0;
    let unjustified = 0;
    for (let i = begin; i < end; i++) {
      const atom = atoms[i]!;
      this._totalAscent = Math.max(this._totalAscent, atom._ascent);
      this._totalDescent = Math.max(this._totalDescent, atom._descent);
      if (!(atom._element instanceof LineElementGraphic)) {
        this._ascent = Math.max(this._ascent, atom._ascent);
        this._descent = Math.max(this._descent, atom._descent);
      }
      this._totalTextWidth = atom._x + atom._width - this._x;
      if (isOfWord(atom)) {
        this._textWidth = this._totalTextWidth;
        this._unjustifiedTextWidth = unjustified + atom._unjustWidth;
      }
      unjustified += atom._unjustWidth + atom._kernAdvance;
    }
    return this;
  }
  static {
    define(this, 'flash.__native.text.engine::LineMetrics', { plain: true });
  }
}
