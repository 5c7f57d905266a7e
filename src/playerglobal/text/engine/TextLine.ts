/*
 * Represents one laid-out line of text as a display object: a list of clusters, called atoms in
 * the public methods, and the metrics, bounds, graphics and mirror regions that follow from them.
 * `__begin` records where the line belongs, `__prepare` derives the rest once `_clusters` is
 * filled, and `__release` cuts the links to the text block and the neighbouring lines. The public
 * queries convert between character indices, atom indices and positions. Atoms are laid out
 * without rotation; `_lineRotationTransform` maps them into the coordinates of the object, and hit
 * tests use its inverse.
 */
import { ArgumentError, as, define, type int, toNumber, type uint } from '../../../kernel/asc';
import type { DisplayObject } from '../../display/DisplayObject';
import { DisplayObjectContainer } from '../../display/DisplayObjectContainer';
import { Sprite } from '../../display/Sprite';
import { IllegalOperationError } from '../../errors/errors';
import type { Event } from '../../events/Event';
import type { EventDispatcher } from '../../events/EventDispatcher';
import type { MouseEvent } from '../../events/inputEvents';
import { Matrix } from '../../geom/Matrix';
import { Point } from '../../geom/Point';
import { Rectangle } from '../../geom/Rectangle';
import { Dirty } from '../../native/display/changes';
import { ErrorManager } from '../../native/errors/ErrorManager';
import type { LineCluster } from '../../native/text/engine/LineCluster';
import type { LineMirrorRange } from '../../native/text/engine/LineCreationData';
import { LineElementGraphic } from '../../native/text/engine/LineElement';
import { LineMetrics } from '../../native/text/engine/LineMetrics';
import { TextLineInternal } from '../../native/text/engine/TextLineInternal';
import { vectorOf } from '../../vec/Vector';
import { TextBaseline, TextLineValidity } from './enumerations';
import type { TextBlock } from './TextBlock';
import { TextLineMirrorRegion } from './TextLineMirrorRegion';
import { TextRotation } from './TextRotation';

const MirrorVector = vectorOf<TextLineMirrorRegion>('flash.text.engine::TextLineMirrorRegion');
const TAB = 9;
const XML = "<?xml version='1.0' encoding='UTF-8'?>";
/**
 * Scratch object for measuring a part of a line. Each measurement overwrites the last, so callers
 * take out the numbers at once. The values of the whole line are in `__metrics`, which such a
 * measurement leaves alone.
 */
const sMetrics = new LineMetrics();
/**
 * Scratch point for hit tests, shared by all lines. Its coordinates have to be read before the
 * next method sets it.
 */
const sPoint = new Point();

/**
 * A line of text that a text block has created. The baseline is at y = 0. With `lineRotation`, the line is rotated
 * around its origin.
 */
export class TextLine extends DisplayObjectContainer {
  static readonly MAX_LINE_WIDTH = 1000000;
  /**
   * `declare` only narrows the type. A real field could be reset to undefined after `super()`
   * returns.
   */
  declare readonly __internal: TextLineInternal;
  userData: unknown;
  _textBlock!: TextBlock | null;
  _nextLine!: TextLine | null;
  _previousLine!: TextLine | null;
  _validity: string | null = null;
  /** The index in the text block of the line's first character. */
  _textBlockElementBeginIndex!: int;
  __textBlockAtomBeginIndex: int = 0;
  _specifiedWidth!: number;
  _lineOffset!: number;
  /** True: if not even one character fits into the width, the line contains one nevertheless. */
  _fitSomething!: boolean;

  /**
   * The position in this array is the atom index. An atom can stand for several characters
   * (`_elementsCount`), so atom indices and character indices differ.
   */
  _clusters: LineCluster[] = [];
  /**
   * Counts characters, not atoms.
   */
  _rawTextLength: uint = 0;
  readonly __metrics = new LineMetrics();
  /** The bounds of the rotated text, in the coordinates of this object. */
  readonly _bounds = new Rectangle();
  readonly _lineRotationTransform = new Matrix();
  _mirrorRegions = new MirrorVector();

  /** Throws an error unless it is called by a text block. */
  constructor(
    textBlock: TextBlock,
    beginIndex: int,
    specifiedWidth: number,
    lineOffset: number,
    fitSomething: boolean,
  ) {
    super();
    if (!textBlock) throw new ArgumentError('TextLine$ class cannot be instantiated', 2012);
    this.__begin(textBlock, beginIndex, specifiedWidth, lineOffset, fitSomething);
  }
  override __createInternal(): TextLineInternal {
    return new TextLineInternal(this);
  }

  get textBlock(): TextBlock | null {
    return this._textBlock;
  }
  get nextLine(): TextLine | null {
    return this._nextLine;
  }
  get previousLine(): TextLine | null {
    return this._previousLine;
  }
  get validity(): string | null {
    return this._validity;
  }
  /** A line that becomes "static" no longer belongs to its text block. */
  set validity(value: string | null) {
    this._validity = as(value, String);
    // From here on the atom queries throw an error, because `checkAtoms` refuses static lines. The
    // links to the neighbouring lines stay, unlike in `__release`.
    if (this._validity === TextLineValidity.STATIC) this._textBlock = null;
  }
  get ascent(): number {
    return this.__metrics._ascent;
  }
  get descent(): number {
    return this.__metrics._descent;
  }
  get textHeight(): number {
    return this.ascent + this.descent;
  }
  get totalAscent(): number {
    return this.__metrics._totalAscent;
  }
  get totalDescent(): number {
    return this.__metrics._totalDescent;
  }
  get totalHeight(): number {
    return this.totalAscent + this.totalDescent;
  }
  get textWidth(): number {
    return this.__metrics._textWidth;
  }
  get unjustifiedTextWidth(): number {
    return this.__metrics._unjustifiedTextWidth;
  }
  get specifiedWidth(): number {
    return this._specifiedWidth;
  }
  get rawTextLength(): uint {
    return this._rawTextLength;
  }
  get textBlockBeginIndex(): int {
    return this._textBlockElementBeginIndex;
  }
  get atomCount(): int {
    return this._clusters.length;
  }
  get hasGraphicElement(): boolean {
    return this._clusters.some(({ _element }) => _element instanceof LineElementGraphic);
  }
  get hasTabs(): boolean {
    return this._clusters.some(({ _element }) => _element._charCode === TAB);
  }
  /**
   * Gives null instead of an empty vector, so callers have to check before they iterate.
   */
  get mirrorRegions(): typeof this._mirrorRegions | null {
    return this._mirrorRegions.length ? this._mirrorRegions : null;
  }

  getAtomIndexAtPoint(stageX: number, stageY: number): int {
    this.checkAtoms();
    // `sPoint` is both input and output here. That works because x and y are copied out before
    // `__getAtomIndexAtLocalPoint` sets the point again.
    const { x, y } = this.__globalToLocal(sPoint.__setTo(stageX, stageY), sPoint);
    return this.__getAtomIndexAtLocalPoint(x, y);
  }
  getAtomIndexAtCharIndex(charIndex: int): int {
    this.checkAtoms();
    let end = this._textBlockElementBeginIndex;
    // Without this line, a negative index would match the first atom, since the search only
    // compares with the end of each atom.
    if (charIndex < 0) return -1;
    // Finds the first atom whose end is behind the character. In a line that begins at 10 and has
    // atoms of 1, 2 and 1 characters, the ends are 11, 13 and 14: index 12 gives atom 1, and index
    // 14 gives -1.
    return this._clusters.findIndex((atom) => {
      end += atom._elementsCount;
      return charIndex < end;
    });
  }
  getAtomBounds(atomIndex: int): Rectangle {
    const { _x, _totalTextWidth, _totalAscent, _totalDescent } = this.measureAtom(atomIndex);
    // Line rotation isn't applied, unlike in `_bounds`. With a total ascent of 30 and a total
    // descent of 10, the rectangle begins at y = -30 and is 40 high.
    return new Rectangle(_x, -_totalAscent, _totalTextWidth, _totalAscent + _totalDescent);
  }
  /** Returns the horizontal centre of a character. For spaces, returns the left edge instead. */
  getAtomCenter(atomIndex: int): number {
    const { _x, _textWidth } = this.measureAtom(atomIndex);
    return _x + _textWidth / 2;
  }
  getAtomBidiLevel(atomIndex: int): int {
    // Called only for its checks: a wrong index or a static line throws an error. The level is 0
    // for every atom.
    this.atomAt(atomIndex);
    return 0;
  }
  getAtomTextRotation(atomIndex: int): string | null {
    return this.atomAt(atomIndex)._element.contentElement().textRotation;
  }
  getAtomTextBlockBeginIndex(atomIndex: int): int {
    // An atom begins where the one before it ends. For atom 0, `endOf(-1)` gives the beginning of
    // the line.
    return this.endOf(this.indexOf(atomIndex) - 1);
  }
  getAtomTextBlockEndIndex(atomIndex: int): int {
    return this.endOf(this.indexOf(atomIndex));
  }
  getAtomWordBoundaryOnLeft(atomIndex: int): boolean {
    return this.atomAt(atomIndex)._wBOnLeft;
  }
  getAtomGraphic(atomIndex: int): DisplayObject | null {
    return graphicOf(this.atomAt(atomIndex));
  }
  getMirrorRegion(mirror: EventDispatcher): TextLineMirrorRegion | null {
    // Compares by identity. If one mirror has several regions in this line, the first is returned.
    return this._mirrorRegions.find((region) => region?.mirror === mirror) ?? null;
  }
  /** Returns the distance of a baseline from the roman one. It is positive if the baseline is lower. */
  getBaselinePosition(baseline: string | null): number {
    switch (as(baseline, String)) {
      case TextBaseline.ROMAN:
      case TextBaseline.USE_DOMINANT_BASELINE:
        return 0;
      case TextBaseline.ASCENT:
      case TextBaseline.IDEOGRAPHIC_TOP:
        return -this.ascent;
      case TextBaseline.DESCENT:
      case TextBaseline.IDEOGRAPHIC_BOTTOM:
        return this.descent;
      case TextBaseline.IDEOGRAPHIC_CENTER:
        // The middle between the top at -ascent and the bottom at descent: with 30 and 10 it is
        // -10, which is above the roman baseline.
        return (this.descent - this.ascent) / 2;
    }
    // Null matches no case, so it ends up here as well.
    return ErrorManager.argumentError('Parameter dominantBaseline must be one of the accepted values.', 2008);
  }
  flushAtomData(): void {}
  dump(): string | null {
    const text = this.__dump();
    return text && XML + text;
  }
  override toString(): string {
    return '[object TextLine]';
  }

  /** Resets the line before it gets a new text. Its state as a display object isn't changed. */
  __begin(
    textBlock: TextBlock,
    beginIndex: int,
    specifiedWidth: number,
    lineOffset: number,
    fitSomething: boolean,
  ): void {
    // `_validity`, `_clusters` and the values computed by `__prepare` aren't reset here. They
    // describe the previous text until they are replaced.
    this.userData = null;
    this._textBlock = textBlock;
    this._nextLine = null;
    this._previousLine = null;
    this._textBlockElementBeginIndex = beginIndex;
    this._specifiedWidth = toNumber(specifiedWidth);
    this._lineOffset = toNumber(lineOffset);
    this._fitSomething = Boolean(fitSomething);
  }
  /** Removes the line from its text block. It can still be displayed. */
  __release(): void {
    this._textBlock = null;
    this._nextLine = null;
    this._previousLine = null;
    // The clusters and metrics stay, so the atoms of a released line can still be queried.
    this._validity = TextLineValidity.INVALID;
  }
  /**
   * Called after `_clusters` has changed. Computes the size of the line, and places its graphics. `mirrorRanges` are
   * the ranges of the text whose mouse events are also dispatched to another object.
   */
  __prepare(mirrorRanges: readonly LineMirrorRange[]): void {
    // Nothing can be measured without atoms. The results of an earlier call then stay as they are.
    if (!this._clusters.length) return;
    const [a, b, c, d] = TextRotation.__getMatrix(this._textBlock?.lineRotation ?? null);
    // Has to be set first: the bounds, the mirror regions and the graphics below are all rotated
    // with it.
    this._lineRotationTransform.__setTo(a, b, c, d, 0, 0);
    const { _textWidth, _totalAscent, _totalDescent } = this.__metrics.__measure(this._clusters, 0, this.atomCount);
    this._bounds.__setTo(0, -_totalAscent, _textWidth, _totalAscent + _totalDescent);
    // With 'rotate90', (x, y) becomes (-y, x). A line with a width of 100, an ascent of 30 and a
    // descent of 10 gets x = -10, y = 0, a width of 40 and a height of 100.
    this._lineRotationTransform.__transformRectangleInPlace(this._bounds);
    // Has to be known before the mirror regions are added, since they are cut off at the end of
    // the line.
    this._rawTextLength = this.endOf(this.atomCount - 1) - this._textBlockElementBeginIndex;
    // A new vector, so that one which a program got from `mirrorRegions` earlier doesn't change.
    this._mirrorRegions = new MirrorVector();
    for (const range of mirrorRanges) this.addMirrorRegion(range);
    this.addGraphics();
    this.__internal.__setDirty(Dirty.CONTENT);
  }
  private addMirrorRegion({ _elementBegin, _elementEnd, _eventMirror, _content }: LineMirrorRange): void {
    // A range can extend beyond this line, so it is cut to the line's characters. The end is
    // exclusive: if the line has characters 10 to 13, a range from 12 to 20 becomes 12 to 14, and
    // one that begins at 14 is skipped.
    const begin = Math.max(_elementBegin, this._textBlockElementBeginIndex);
    const end = Math.min(_elementEnd, this._textBlockElementBeginIndex + this._rawTextLength);
    if (begin >= end) return;
    const first = this.getAtomIndexAtCharIndex(begin);
    // `end - 1` is the last character inside the range. `__measure` again takes an exclusive end,
    // hence `last + 1` below.
    const last = this.getAtomIndexAtCharIndex(end - 1);
    const { _x, _textWidth, _totalAscent, _totalDescent } = sMetrics.__measure(this._clusters, first, last + 1);
    const box = new Rectangle(_x, this._lineOffset - _totalAscent, _textWidth, _totalAscent + _totalDescent);
    // The region is compared with the local coordinates of mouse events, which include the
    // rotation.
    this._lineRotationTransform.__transformRectangleInPlace(box);
    this._mirrorRegions.push(new TextLineMirrorRegion(this, null, null, _eventMirror, _content, box));
  }
  private addGraphics(): void {
    // Also removes children that a program has added to the line.
    this.removeChildren();
    for (const atom of this._clusters) {
      const graphic = graphicOf(atom);
      if (!graphic) continue;
      // Each graphic gets a parent of its own that carries the position and rotation, so the
      // graphic's own matrix isn't touched.
      const place = new Sprite();
      // Moves first and rotates afterwards, so the offset is rotated too. With 'rotate90', an atom
      // at x = 30 with an ascent of 40 has its origin moved from (30, -40) to (40, 30).
      place.transform.matrix = new Matrix(1, 0, 0, 1, atom._x, -atom._element._ascent).__concat(
        this._lineRotationTransform,
      );
      place.addChild(graphic);
      this.addChild(place);
    }
  }

  __getAtomIndexAtLocalPoint(x: number, y: number): int {
    const point = this._lineRotationTransform.__transformInversePointInPlace(sPoint.__setTo(x, y));
    const atoms = this._clusters;
    // An atom reaches up to the next one, so a gap between them belongs to the atom on the left.
    // With atoms at 0 and 12, each 10 wide, x = 11 hits the first, and x = 22 hits none.
    const index = atoms.findIndex(({ _x, _width }, i) => _x <= point.x && point.x < (atoms[i + 1]?._x ?? _x + _width));
    const atom = atoms[index];
    // The height is that of the atom itself, not of the line, so a point above a small letter
    // misses even if its neighbour is taller.
    return atom && -atom._ascent <= point.y && point.y <= atom._descent ? index : -1;
  }
  __getGraphicAt(x: number, y: number): DisplayObject | null {
    // An index of -1 reads undefined, so a miss gives null, just like a letter. Mirror regions
    // forward the event in both cases.
    const atom = this._clusters[this.__getAtomIndexAtLocalPoint(x, y)];
    return atom ? graphicOf(atom) : null;
  }
  override __dispatchMouse(event: Event): boolean {
    const result = super.__dispatchMouse(event);
    // Keeps a target that is already set. Otherwise the line is the target when the mirrors get
    // the event.
    event._target ??= this;
    // Mirrors come after the line's own dispatch and don't affect the returned result.
    for (const region of this._mirrorRegions) region?.__dispatchMouse(event as MouseEvent);
    return result;
  }
  __dump(): string | null {
    if (this._validity !== TextLineValidity.VALID) return null;
    const elements = this._clusters.flatMap((atom) => [...atom.elements()].map((element) => element.dump(atom._x, 0)));
    const clusters = this._clusters.map((atom) => atom.dump());
    const list = (name: string, entries: readonly string[]): string =>
      `\t\t<${name}>\n${entries.map((entry) => `\t\t\t${entry}\n`).join('')}\t\t</${name}>\n`;
    const head = `\t<line ascent='${this.ascent}' descent='${this.descent}' rotation='0'>\n`;
    return `${head}${list('elements', elements)}${list('clusters', clusters)}\t</line>\n`;
  }

  /** Returns the index in the text block of the first character behind the given atom. */
  private endOf(atomIndex: int): int {
    // For -1 the slice is empty, and the sum is just the beginning of the line.
    const atoms = this._clusters.slice(0, atomIndex + 1);
    return atoms.reduce((end, atom) => end + atom._elementsCount, this._textBlockElementBeginIndex);
  }
  private indexOf(atomIndex: int): int {
    // Cuts off fractions, and turns NaN into 0, the first atom.
    const index = toNumber(atomIndex) | 0;
    // Negative indices read undefined as well, so this one test covers both ends.
    if (!this._clusters[index]) ErrorManager.rangeError('The supplied index is out of bounds.', 2006);
    this.checkAtoms();
    return index;
  }
  private atomAt(atomIndex: int): LineCluster {
    return this._clusters[this.indexOf(atomIndex)]!;
  }
  private measureAtom(atomIndex: int): LineMetrics {
    const index = this.indexOf(atomIndex);
    return sMetrics.__measure(this._clusters, index, index + 1);
  }
  private checkAtoms(): void {
    if (this._validity === TextLineValidity.STATIC) throw new IllegalOperationError('TODO');
  }
  static {
    // the inherited getters of these properties stay: `define` combines them with the new setters
    for (const name of ['focusRect', 'tabChildren', 'tabEnabled', 'tabIndex', 'contextMenu'])
      Object.defineProperty(this.prototype, name, { configurable: true, set: refuse });
    define(this, 'flash.text.engine::TextLine', { final: true });
  }
}

function refuse(): never {
  throw new IllegalOperationError('', 2181);
}
/**
 * Null for an atom of text, and also for a graphic element without a graphic.
 */
const graphicOf = ({ _element }: LineCluster): DisplayObject | null =>
  _element instanceof LineElementGraphic ? _element._graphicElement.graphic : null;
