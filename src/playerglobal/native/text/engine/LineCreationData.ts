import { define, type int, type uint } from '../../../../kernel/asc';
import { IllegalOperationError } from '../../../errors/errors';
import type { EventDispatcher } from '../../../events/EventDispatcher';
import type { ContentElement } from '../../../text/engine/ContentElement';
import type { ElementFormat } from '../../../text/engine/ElementFormat';
import { GraphicElement } from '../../../text/engine/GraphicElement';
import { GroupElement } from '../../../text/engine/GroupElement';
import type { TextBlock } from '../../../text/engine/TextBlock';
import { TextElement } from '../../../text/engine/TextElement';
import type { TextLine } from '../../../text/engine/TextLine';
import { LineCluster } from './LineCluster';
import { type LineElement, LineElementGlyph, LineElementGraphic } from './LineElement';

/**
 * A range of characters whose mouse events are also dispatched to an event mirror. `_content` is the element or group
 * that has the mirror.
 */
export interface LineMirrorRange {
  readonly _content: ContentElement;
  readonly _eventMirror: EventDispatcher;
  readonly _elementBegin: int;
  readonly _elementEnd: int;
}

const { _CHAR_SPACE, _CHAR_WORD, _CHAR_CR, _CHAR_LF, _CHAR_SLASH } = LineCluster;
const KINDS = new Map([
  [0x20, _CHAR_SPACE],
  [0x09, _CHAR_SPACE],
  [0x0d, _CHAR_CR],
  [0x0a, _CHAR_LF],
  [0x2f, _CHAR_SLASH],
]);

/**
 * Measures the content of a text block, divides it into atoms (see `LineCluster`) and creates lines from them. When the
 * content changes, the block replaces this object.
 */
export class LineCreationData {
  /** One element for each character of the raw text. */
  private readonly _textElements: LineElement[] = [];
  readonly _textClusters: LineCluster[] = [];
  private readonly _mirrorRanges: LineMirrorRange[] = [];
  constructor(
    readonly _textBlock: TextBlock,
    content: ContentElement,
  ) {
    this.measure(content);
    this.createClusters();
  }

  private measure(content: ContentElement): void {
    if (content instanceof GroupElement) for (const child of content.__children) this.measure(child);
    if (!(content instanceof TextElement || content instanceof GraphicElement)) return;
    const format = content.elementFormat;
    if (!format) {
      const message = 'One or more elements of the content of the TextBlock has a null ElementFormat..';
      throw new IllegalOperationError(message, 2175);
    }
    const begin = this._textElements.length;
    if (content instanceof TextElement) this.measureText(content, format);
    else this._textElements.push(measureGraphic(content, format));
    this.addMirrors(content, begin, this._textElements.length);
  }
  /** Adds the characters of a text. Kerning skips combining marks, which belong to the letter before them. */
  private measureText(content: TextElement, format: ElementFormat): void {
    const text = content.rawText ?? '';
    const font = format.__getInstance();
    const size = Math.trunc(format.fontSize);
    let previous: LineElement | null = null;
    for (let i = 0; i < text.length; i++) {
      const element = new LineElementGlyph(content, format, text.charCodeAt(i));
      this._textElements.push(element);
      if (!font) continue;
      const glyph = font.getGlyph(element._charCode);
      const scale = font.getScale(size);
      if (!isCombiningMark(element._charCode)) {
        if (previous) previous._kernAdvance = font.getKernAdvance(font.getGlyph(previous._charCode), glyph) * scale;
        previous = element;
      }
      element._width = Math.round(roundTo(glyph._advanceWidth, font._unitsPerEm / size)) * scale; // in whole pixels
      element._ascent = font.textTypoAscent(size);
      element._descent = font.textTypoDescent(size);
    }
  }
  /** Adds the event mirrors of an element and of the groups that contain it, the outermost group first. */
  private addMirrors(content: ContentElement, _elementBegin: int, _elementEnd: int): void {
    const holders: ContentElement[] = [];
    for (let holder: ContentElement | null = content; holder; holder = holder.groupElement) holders.unshift(holder);
    for (const _content of holders) {
      const { eventMirror: _eventMirror } = _content;
      if (_eventMirror) this._mirrorRanges.push({ _content, _eventMirror, _elementBegin, _elementEnd });
    }
  }

  /**
   * Divides the content into atoms and marks where words begin and end. Combining marks join the character before them.
   * A word ends before a space or line break and after a slash. A graphic is a word of its own.
   */
  private createClusters(): void {
    const atoms = this._textClusters;
    let isBetweenWords = true;
    let previous: LineElement | null = null;
    for (const element of this._textElements) {
      const code = element._charCode;
      if (previous && isCombiningMark(code)) previous._combElement = element;
      else atoms.push(new LineCluster(element));
      previous = element;
      const atom = atoms[atoms.length - 1]!;
      const kind = KINDS.get(code) ?? _CHAR_WORD;
      atom._charType = kind;
      atom._elementsCount++;
      atom._ascent = Math.max(atom._ascent, element._ascent);
      atom._descent = Math.max(atom._descent, element._descent);

      const isGraphic = element instanceof LineElementGraphic;
      if (isBetweenWords) atom._wBOnLeft ||= kind === _CHAR_WORD;
      else if (isGraphic || (kind !== _CHAR_WORD && kind !== _CHAR_SLASH)) endWord(atoms[atoms.length - 2]);
      if (isGraphic) atom._wBOnLeft = true;
      if (isGraphic || kind === _CHAR_SLASH) endWord(atom);
      isBetweenWords = isGraphic || kind !== _CHAR_WORD;
    }
    if (!isBetweenWords) endWord(atoms[atoms.length - 1]);
  }

  /** Fills a line with the atoms from `start` on that fit its width. Returns false if there are no more atoms. */
  createLine(start: int, line: TextLine): boolean {
    const atoms = this._textClusters;
    line._clusters = [];
    if (start >= atoms.length) return false;
    const end = this.nextEndOfLine(start);
    this.setClusterOffsets(start, end);
    const width = line.specifiedWidth;
    let count = this.countFitting(start, end, width);
    if (count === 0 && line._fitSomething) count = 1;
    const justifier = this._textBlock.getTextJustifier();
    if (justifier && count > 0) count = justifier.__lineJustify(this, start, count, width);
    line._clusters = atoms.slice(start, start + count).map((atom) => atom.clone());
    line.__textBlockAtomBeginIndex = start;
    line.__prepare(this._mirrorRanges);
    return true;
  }
  /**
   * Returns the number of atoms from `start` on that fit on a line. The spaces after the last word are included even if
   * they don't fit. A word is broken only if it is longer than the line.
   */
  private countFitting(start: int, end: int, width: number): int {
    const atoms = this._textClusters;
    let last = end;
    while (last >= start && right(atoms[last]!) > width) last--;
    if (last < start) return 0;
    const { _charType, _wBOnRight } = atoms[last]!;
    if (_charType !== _CHAR_WORD || _wBOnRight) {
      const next = this.nextBeginOfWord(last + 1);
      return (next < 0 || next > end ? end + 1 : next) - start;
    }
    const previous = this.__prevEndOfWord(last);
    return (previous >= start ? this.prevBeginOfWord(last) : last + 1) - start;
  }
  /** Places the atoms side by side, with their widths before justification. */
  private setClusterOffsets(first: int, last: int): void {
    let x = 0;
    for (const atom of this._textClusters.slice(first, last + 1)) {
      atom._x = x;
      atom._width = atom._unjustWidth;
      x += atom._width + atom._kernAdvance;
    }
  }

  // The next five methods search for an atom, starting at `index`. They return its index, or -1 if there is none.

  private nextEndOfLine(index: int): int {
    const atoms = this._textClusters;
    for (let i = index; i < atoms.length - 1; i++) {
      const { _charType } = atoms[i]!;
      if (_charType === _CHAR_LF) return i;
      if (_charType === _CHAR_CR && atoms[i + 1]?._charType !== _CHAR_LF) return i;
    }
    return atoms.length - 1;
  }
  private nextBeginOfWord(index: int): int {
    return this.find(index, 1, '_wBOnLeft');
  }
  private nextEndOfWord(index: int): int {
    return this.find(index, 1, '_wBOnRight');
  }
  private prevBeginOfWord(index: int): int {
    return this.find(index, -1, '_wBOnLeft');
  }
  __prevEndOfWord(index: int): int {
    return this.find(index, -1, '_wBOnRight');
  }
  private find(index: int, step: 1 | -1, boundary: '_wBOnLeft' | '_wBOnRight'): int {
    const atoms = this._textClusters;
    for (let i = index; i >= 0 && i < atoms.length; i += step) if (atoms[i]?.[boundary]) return i;
    return -1;
  }

  // conversions between the indexes of characters and atoms

  private findClusterAtCharIndex(charIndex: int): int {
    let end = 0;
    return this._textClusters.findIndex((atom) => {
      end += atom._elementsCount;
      return charIndex < end;
    });
  }
  private getClusterFirstElementIndex(index: int): int {
    return this._textClusters.slice(0, index).reduce((sum, atom) => sum + atom._elementsCount, 0);
  }
  /** Converts the index of an atom to the index after the atom's last character. */
  private getClusterLastElementIndex(index: int): int {
    return this.getClusterFirstElementIndex(index + 1);
  }
  findNextAtomBoundary(charIndex: int): int {
    return this.getClusterLastElementIndex(this.findClusterAtCharIndex(charIndex));
  }
  findPreviousAtomBoundary(charIndex: int): int {
    return this.getClusterFirstElementIndex(this.findClusterAtCharIndex(charIndex - 1));
  }
  /** Returns the next start or end of a word, or the end of the text after the last word. */
  findNextWordBoundary(charIndex: int): int {
    const atom = this.findClusterAtCharIndex(charIndex);
    const begin = this.nextBeginOfWord(atom);
    const end = this.nextEndOfWord(atom);
    if (end >= 0 && (begin < 0 || end < begin || begin === atom)) return this.getClusterLastElementIndex(end);
    return begin < 0 ? this._textElements.length : this.getClusterFirstElementIndex(begin);
  }
  findPreviousWordBoundary(charIndex: int): int {
    const atom = this.findClusterAtCharIndex(charIndex - 1);
    const begin = this.prevBeginOfWord(atom);
    const end = this.__prevEndOfWord(atom);
    if (end >= 0 && end !== atom && end >= begin) return this.getClusterLastElementIndex(end);
    return begin < 0 ? 0 : this.getClusterFirstElementIndex(begin);
  }
  static {
    define(this, 'flash.__native.text.engine::LineCreationData', { plain: true });
  }
}

function endWord(atom: LineCluster | undefined): void {
  if (atom) atom._wBOnRight = true;
}
const isCombiningMark = (charCode: uint): boolean => charCode >= 0x300 && charCode <= 0x36f;
/** Rounds a length to the nearest multiple of `step`. */
function roundTo(length: number, step: number): number {
  const rest = length % step;
  return rest < step / 2 ? length - rest : length + step - rest;
}
const right = ({ _x, _width }: LineCluster): number => _x + _width;

function measureGraphic(content: GraphicElement, format: ElementFormat): LineElement {
  const element = new LineElementGraphic(content, content.rawText.charCodeAt(0));
  element._width = content.elementWidth;
  element._ascent = content.elementHeight;
  element._descent = format.__getInstance()?.textTypoDescent(Math.trunc(format.fontSize)) ?? 0;
  return element;
}
