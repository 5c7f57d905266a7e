import { define, type int, type uint } from '../../../kernel/asc';
import type { Stage } from '../../display/Stage';
import type { ColorTransform } from '../../geom/ColorTransform';
import { Matrix } from '../../geom/Matrix';
import { Rectangle } from '../../geom/Rectangle';
import type { TextField } from '../../text/TextField';
import type { BitmapStore } from '../bitmap/BitmapStore';
import { InteractiveObjectInternal } from '../display/InteractiveObjectInternal';
import { type Purpose, paintContent } from '../display/painting';
import type { WebGLContext2D } from '../renderer/WebGLContext2D';
import { renderGlyphs } from './FontAtlas';
import { GlyphView, setColor } from './glyphDrawing';
import { GUTTER, ROUNDING } from './LineBreaker';
import { drawnSize, Pen } from './Pen';
import { TextContent } from './TextContent';
import type { TextLine } from './TextLine';
import type { TextRange } from './TextRange';

const WHITE = 0xffffff;
const box = new Rectangle();
const pen = new Pen();

/** Returns true if long lines are clipped at the field's edges. This isn't done for rotated or mirrored text. */
const clipsLines = ({ a, b, c, d }: Matrix): boolean => !b && !c && a > 0 && d > 0;

/** How a text field was drawn. */
class DrawnText {
  /** The matrix with which the field was drawn. */
  readonly world = new Matrix();
  /**
   * Where the first visible line would start without scrolling, relative to the field's origin, in canvas pixels.
   * Letters are drawn at whole pixels, counted from this point. The gaps between them then stay the same while the field
   * moves by fractions of a pixel.
   */
  anchorX = 0;
  anchorY = 0;
  /** True if only letters were drawn that are aligned with whole pixels. Their quads can be moved with the field. */
  isPixelAligned = false;
}
/** How a field was last drawn into a bitmap of game code. Nothing reads it later. */
const drawnForGame = new DrawnText();

/** Draws a text field and tests whether a point hits it. */
export class TextFieldInternal extends InteractiveObjectInternal {
  declare readonly __external: TextField;
  __content = new TextContent(this);
  /** How the field was last drawn for the stage. */
  private readonly drawn = new DrawnText();

  protected override refresh(): void {
    this.__content.getLayout();
  }
  override __drawsItself(): boolean {
    const { text, background, border, input } = this.__content;
    return text !== '' || background || border || input.isActive;
  }
  protected override prepare(_ctx: WebGLContext2D, world: Matrix, smoothing: boolean, purpose: Purpose): void {
    this.requestGlyphs(world, this.isChanging(world, smoothing, purpose));
  }
  /** Rasterises the glyphs that the field needs under the given matrix, before it is drawn. */
  __drawGlyphsEarly(world: Matrix): void {
    this.requestGlyphs(world, false);
    renderGlyphs();
  }
  private requestGlyphs(world: Matrix, isChanging: boolean): void {
    const { lines, shownText: text } = this.__content.getLayout();
    const { scrollV } = this.__content;
    for (let i = scrollV - 1; i < lines.length; i++) {
      const line = lines[i]!;
      if (!this.showsLine(line, i)) continue;
      for (const { _format, _start, _end } of line._ranges) {
        const font = _format.__getInstance();
        if (!font) continue;
        const view = GlyphView.of(font, drawnSize(_format), world, isChanging);
        for (let at = _start; at < _end; at++) view.request(font.getGlyph(text.charCodeAt(at)));
      }
    }
  }
  /**
   * Returns true while an animation scales or rotates the field, so that its letters may be drawn approximately. Returns
   * false for bitmaps of game code, which aren't drawn again with exact letters when the animation ends. `isInMotion`:
   * whether the field or an ancestor moves.
   */
  private isChanging(world: Matrix, isInMotion: boolean, { isForStage }: Purpose): boolean {
    return isForStage && isInMotion && !this.drawn.world.__equals(world, false);
  }
  /** The first visible line is always shown, the lines below it only if they fit into the field's height. */
  private showsLine({ _posY, _descent }: TextLine, index: int): boolean {
    const content = this.__content;
    return index === content.scrollV - 1 || _posY - content.getScrollTop() + _descent <= content.height;
  }

  protected override drawOwn(ctx: WebGLContext2D, world: Matrix, isSmooth: boolean, purpose: Purpose): void {
    const content = this.__content;
    const { lines } = content.getLayout();
    const { width, height, scrollV, input } = content;
    const isChanging = this.isChanging(world, isSmooth, purpose);
    const drawn = purpose.isForStage ? this.drawn : drawnForGame;
    drawn.world.__copyFrom(world);
    const { _posX: startX, _posY: startY } = lines[scrollV - 1]!;
    drawn.anchorX = world.a * startX + world.c * startY;
    drawn.anchorY = world.b * startX + world.d * startY;
    if (content.background) ctx.shapes.drawRect(0, 0, width, height, content.backgroundColor, isSmooth);
    drawn.isPixelAligned = ctx.__isFrame() && !(content.background || content.border || input.isCaretVisible);
    for (let i = scrollV - 1; i < lines.length; i++) {
      const line = lines[i]!;
      if (this.showsLine(line, i))
        for (const range of line._ranges) this.drawRange(ctx, drawn, line, range, isChanging);
    }
    const pixelX = 1 / world.__getAbsoluteScaleX();
    if (input.isCaretVisible && !input.selectedText && this.__isKeyboardFocused()) {
      const caret = input.getCaretBox();
      const x = (Math.round(caret.x / pixelX + world.tx) - world.tx) * pixelX;
      ctx.shapes.drawRect(x, caret.y, pixelX, caret.height, content.defaultTextFormat.color, isSmooth);
    }
    if (content.border)
      ctx.shapes.drawFrame(0, 0, width, height, content.borderColor, pixelX, 1 / world.__getAbsoluteScaleY(), isSmooth);
  }
  private drawRange(
    ctx: WebGLContext2D,
    drawn: DrawnText,
    line: TextLine,
    range: TextRange,
    isChanging: boolean,
  ): void {
    const { world } = drawn;
    const { _format: format, _start: start, _end: end } = range;
    const { letterSpacing } = format;
    const content = this.__content;
    const font = format.__getInstance();
    if (!font || end <= start) return;
    const { shownText: text } = content.getLayout();
    const { a, b, c, d, tx, ty } = world;
    const size = drawnSize(format);
    const left = line._posX - content.scrollH + range._posX;
    const y = line._posY - content.getScrollTop();
    const selectionStart = Math.max(content.input.selectionBegin, start);
    const selectionEnd = Math.min(content.input.selectionEnd, end);
    if (selectionEnd > selectionStart) {
      const { x } = pen.start(font, size, letterSpacing).pass(text, start, selectionStart + 1);
      const width = pen.pass(text, selectionStart + 1, selectionEnd).end - x;
      this.drawBar(ctx, world, left + x, y - line._ascent, width, line._ascent + line._descent, 0, true);
    }
    const clipWidth = this.getClipWidth(line, world);
    const view = GlyphView.of(font, size, world, isChanging, drawn.anchorX, drawn.anchorY, clipWidth);
    if (!view.isPixelAligned || format._underline || selectionEnd > selectionStart) drawn.isPixelAligned = false;
    pen.start(font, size, letterSpacing);
    ctx.save();
    for (let i = start; i < end; i++) {
      if (i === start || i === selectionStart || i === selectionEnd) {
        const isSelected = i >= selectionStart && i < selectionEnd;
        ctx.restore();
        ctx.save();
        setColor(ctx, isSelected ? WHITE : format.color, (format._color! >>> 24) / 255);
      }
      const glyph = pen.next(text.charCodeAt(i));
      const x = left + pen.x;
      view.draw(ctx, glyph, a * x + c * y + tx, b * x + d * y + ty);
    }
    ctx.restore();
    if (format._underline) {
      const height = 1 / Math.hypot(c, d);
      this.drawBar(ctx, world, left, y + font._underlinePos * pen.scale, pen.end, height, format.color, isChanging);
    }
  }
  /** Draws a selection background or an underline, clipped like the letters. */
  private drawBar(
    ctx: WebGLContext2D,
    world: Matrix,
    x: number,
    y: number,
    width: number,
    height: number,
    color: uint,
    smooth: boolean,
  ): void {
    const isClipped = clipsLines(world);
    const left = isClipped ? Math.max(x, 0) : x;
    const right = isClipped ? Math.min(x + width, this.__content.width - GUTTER) : x + width;
    if (right > left) ctx.shapes.drawRect(left, y, right - left, height, color, smooth);
  }
  /** Returns the x position at which the letters of a line are clipped. If they aren't clipped, returns infinity. */
  private getClipWidth({ _posX, _widthWithoutSpaces }: TextLine, world: Matrix): number {
    const content = this.__content;
    const end = content.width - GUTTER;
    const left = _posX - content.scrollH;
    const isTooLong = left < 0 || left + _widthWithoutSpaces > end + ROUNDING;
    return isTooLong && clipsLines(world) ? end : Number.POSITIVE_INFINITY;
  }
  protected override moveQuads(ctx: WebGLContext2D, world: Matrix, color: ColorTransform | null): boolean {
    const { world: old, anchorX, anchorY, isPixelAligned } = this.drawn;
    const branch = this.__drawnBranch;
    if (!branch || branch.end === branch.start || color || !isPixelAligned || !world.__equals(old, false)) return false;
    const dx = Math.round(world.tx + anchorX) - Math.round(old.tx + anchorX);
    const dy = Math.round(world.ty + anchorY) - Math.round(old.ty + anchorY);
    const isMoved = ctx.branches.shift(branch, branch, dx, dy);
    if (isMoved) old.__copyFrom(world);
    return isMoved;
  }
  override __drawAsMask(target: BitmapStore, world: Matrix, purpose: Purpose): void {
    paintContent(this, target, world, purpose);
  }

  override __renew(): void {
    super.__renew();
    this.__content = new TextContent(this);
  }
  override __settle(): void {
    this.__content.settle();
  }
  override __matrixIsSet(): void {
    this.__content.keepPosition();
  }
  override __getWorldTransform(): Matrix {
    this.__settle();
    return super.__getWorldTransform();
  }
  override __getRenderTransform(): Matrix {
    this.__settle();
    return super.__getRenderTransform();
  }
  override __isInteractiveStrict(): boolean {
    return true;
  }
  /** Returns true anywhere in the field's box, also between the letters. */
  override __hitTestGraphics(x: number, y: number): boolean {
    const transform = this.__getRenderTransform();
    if (transform.__isSingular()) return false;
    const localX = transform.__transformInverseX(x, y);
    const localY = transform.__transformInverseY(x, y);
    this.__content.getLayout();
    const { width, height } = this.__content;
    return localX >= 0 && localX <= width && localY >= 0 && localY <= height;
  }
  override __isHitItself(x: number, y: number, shape: boolean, forMouse: boolean): boolean {
    return (!forMouse || this._mouseEnabled) && super.__isHitItself(x, y, shape, forMouse);
  }
  override __setStageChildren(stage: Stage | null, stageInternal: boolean, silent: boolean): void {
    super.__setStageChildren(stage, stageInternal, silent);
    if (!stage) this.__content.input.setActive(false);
  }
  override __getBounds(rect: Rectangle, matrix: Matrix | null): void {
    const content = this.__content;
    content.getLayout();
    box.__setTo(0, 0, content.width, content.height);
    rect.__expandByBox(box, matrix);
  }
  /**
   * Returns the bounds of the field, including text that extends beyond it: a first line that is taller than the field,
   * and long lines that aren't clipped.
   */
  override __getBounds__visible(rect: Rectangle, matrix: Matrix | null): void {
    const content = this.__content;
    const { lines } = content.getLayout();
    const { width, height, scrollV } = content;
    const isClipped = clipsLines(this.__getWorldTransform());
    box.__setTo(0, 0, width, height);
    for (let i = scrollV - 1; i < (isClipped ? scrollV : lines.length); i++) {
      const line = lines[i]!;
      if (!this.showsLine(line, i)) break;
      const x = isClipped ? 0 : line._posX - content.scrollH;
      const y = line._posY - line._ascent - content.getScrollTop();
      box.__expand(x, y, isClipped ? width : line._width, line._ascent + line._descent);
    }
    rect.__expandByBox(box, matrix);
  }
  static {
    define(this, 'flash.__native.text::TextFieldInternal', { plain: true });
  }
}
