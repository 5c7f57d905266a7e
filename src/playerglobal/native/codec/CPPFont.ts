import type { int, uint } from '../../../kernel/asc';
import { ASMMemOwner } from './ASMMemOwner';
import { blockBytes, sandbox } from './instances';

/** The metrics of a font, in the order in which the codec module returns them. Lengths are in font units. */
const METRICS = [
  'numGlyphs',
  'unitsPerEm',
  'usWinAscent',
  'usWinDescent',
  'advanceWidthMax',
  'underlinePosYMin',
  'underlinePosYMax',
  'typoAscent',
  'typoDescent',
  'typoLineGap',
  'ySubscriptYSize',
  'ySubscriptYOffset',
  'ySuperscriptYSize',
  'ySuperscriptYOffset',
  'yStrikeoutSize',
  'yStrikeoutPosition',
  'underlineThickness',
  'underlinePos',
] as const;
export interface CPPFont extends Record<(typeof METRICS)[number], int> {}

type Query = 'fontGlyph' | 'fontKern' | 'fontBox';
type QueryResult = [int, int, int, int, int];

/** A TrueType font. If its file can't be read, all metrics and results are 0. */
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: the constructor sets all metrics
export class CPPFont {
  /**
   * The address of the font file in the heap of the codec module. The caller must not free this block before `delete`.
   */
  private file: uint = 0;
  // The addresses `copy` and `font` point into the sandbox instance of the codec module. They are valid only while
  // `generation` equals that of the sandbox, which changes when the sandbox restarts.
  private copy = 0;
  private font = 0;
  private generation = 0;
  constructor(readonly fontID?: unknown) {
    for (const name of METRICS) this[name] = 0;
  }

  load(file: uint): void {
    this.delete();
    this.file = file;
    this.open();
    const { results } = sandbox();
    METRICS.forEach((name, i) => {
      this[name] = this.font ? results[i]! : 0;
    });
  }
  getGlyph(charCode: uint) {
    const [index, leftSideBearing, y1, y2, advanceWidth] = this.query('fontGlyph', charCode);
    return { found: index !== 0, index, leftSideBearing, y1, y2, advanceWidth };
  }
  kernAdvance(left: uint, right: uint): int {
    return this.query('fontKern', left, right)[0];
  }
  /** Returns the bounding box of the transformed glyph in whole pixels. y points down from the baseline. */
  getGlyphScaleMatrix(glyph: uint, a: number, b: number, c: number, d: number) {
    const [x1, y1, x2, y2] = this.query('fontBox', glyph, a, b, c, d);
    return { x1, y1, x2, y2 };
  }
  /** Draws the glyph into the heap block at `target`, in premultiplied white with its coverage as alpha. */
  renderGlyphMatrix(
    target: uint,
    glyph: uint,
    a: number,
    b: number,
    c: number,
    d: number,
    width: uint,
    height: uint,
    border: uint,
  ): uint {
    const instance = sandbox();
    const size = width * height * 4;
    const pixels = instance.run.getBuffer(size, ASMMemOwner.OWNER_FONT) >>> 0;
    const room = blockBytes(target).subarray(0, size).fill(0);
    if (pixels && room.length === size && this.run('fontRender', pixels, glyph, a, b, c, d, width, height, border))
      room.set(instance.bytes.subarray(pixels, pixels + size));
    instance.run.freeBuffer(pixels);
    return target;
  }
  delete(): void {
    const instance = sandbox();
    if (this.generation === instance.generation) {
      instance.run.fontDelete(this.font);
      instance.run.freeBuffer(this.copy);
    }
    this.file = this.copy = this.font = 0;
  }

  private open(): void {
    const instance = sandbox();
    const copy = instance.take(blockBytes(this.file), ASMMemOwner.OWNER_FONT);
    const font = copy && instance.attempt('fontLoad', copy);
    [this.font, this.copy] = font === null ? [0, 0] : [font, copy];
    this.generation = instance.generation;
  }
  private run(operation: Query | 'fontRender', ...values: number[]): boolean {
    const instance = sandbox();
    if (this.file && this.generation !== instance.generation) this.open();
    return this.font !== 0 && instance.attempt(operation, this.font, ...values) !== null;
  }
  private query(operation: Query, ...values: number[]): QueryResult {
    return this.run(operation, ...values) ? (sandbox().results as unknown as QueryResult) : [0, 0, 0, 0, 0];
  }
}
