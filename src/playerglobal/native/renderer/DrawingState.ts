import type { int } from '../../../kernel/asc';
import { ColorTransform } from '../../geom/ColorTransform';
import { Matrix } from '../../geom/Matrix';
import { Rectangle } from '../../geom/Rectangle';
import type { BitmapStore } from '../bitmap/BitmapStore';
import type { WProgram3D } from '../renderer3D/WProgram3D';
import { BlendMode, readsTarget } from './BlendMode';

class State {
  readonly matrix = new Matrix();
  readonly color = new ColorTransform();
  readonly clip = new Rectangle();
  blendMode: int = BlendMode.NORMAL_1;
  target: BitmapStore | null = null;
  program: WProgram3D | null = null;
  sampler1: BitmapStore | null = null;
  sampler2: BitmapStore | null = null;
  isBatching = false;
}

const sMatrix = new Matrix();

/**
 * The state that each draw uses, such as matrix, colour and target. Methods that return the context can be chained.
 */
export class DrawingState {
  readonly contextScope = new Rectangle(); // the area of the current target; objects outside of it are culled
  readonly __matrix = new Matrix();
  readonly __colorTransform = new ColorTransform();
  readonly __clipRect = new Rectangle();
  __blendMode: int = BlendMode.NORMAL_1;
  /** The bitmap that is drawn into. Null: the screen. */
  __target: BitmapStore | null = null;
  /** The bitmap that the frame is drawn into, or null for the screen. */
  __frameTarget: BitmapStore | null = null;
  __program: WProgram3D | null = null;
  __sampler1: BitmapStore | null = null;
  __sampler2: BitmapStore | null = null;
  /** True if pictures may be drawn from the atlas, and wait in a batch for that. This is so during frames. */
  __isBatching = false;
  private readonly states: State[] = [];
  private depth: int = 0;
  constructor(readonly __canvas: HTMLCanvasElement) {}

  // The state stack. `save` and `saveTransform` share it, so states must be restored in reverse order
  save(): this {
    const state = this.push();
    state.color.__copyFrom(this.__colorTransform);
    state.clip.__copyFrom(this.__clipRect);
    state.blendMode = this.__blendMode;
    state.target = this.__target;
    state.program = this.__program;
    state.sampler1 = this.__sampler1;
    state.sampler2 = this.__sampler2;
    state.isBatching = this.__isBatching;
    return this;
  }
  restore(): this {
    const state = this.pop();
    this.__colorTransform.__copyFrom(state.color);
    this.__clipRect.__copyFrom(state.clip);
    this.__blendMode = state.blendMode;
    this.__program = state.program;
    this.__sampler1 = state.sampler1;
    this.__sampler2 = state.sampler2;
    this.__isBatching = state.isBatching;
    this.setRenderToBitmapData(state.target);
    state.target = state.sampler1 = state.sampler2 = null;
    state.program = null;
    return this;
  }
  /** Saves the state, then resets it to the defaults. The screen becomes the target. */
  saveAndReset(): this {
    return this.save().resetState();
  }
  /** Resets the state and empties the stack, which an error in the last frame may have left filled. */
  reset(): this {
    this.depth = 0;
    return this.resetState();
  }
  private resetState(): this {
    this.__matrix.__identity();
    this.__colorTransform.__identity();
    this.__clipRect.__identity();
    this.__blendMode = BlendMode.NORMAL_1;
    this.__program = this.__sampler1 = this.__sampler2 = null;
    return this.setRenderToBitmapData(null);
  }
  /** Saves only the matrix, until `restoreTransform`. */
  saveTransform(): this {
    this.push();
    return this;
  }
  restoreTransform(): this {
    this.pop();
    return this;
  }
  private push(): State {
    if (this.depth === this.states.length) this.states.push(new State());
    const state = this.states[this.depth++]!;
    state.matrix.__copyFrom(this.__matrix);
    return state;
  }
  private pop(): State {
    const state = this.states[--this.depth]!;
    this.__matrix.__copyFrom(state.matrix);
    return state;
  }

  // The matrix, which maps coordinates to pixels of the target
  /** Returns the current matrix itself, not a copy: changing it affects the next draws. */
  getTransform(): Matrix {
    return this.__matrix;
  }
  setTransform(a: number, b: number, c: number, d: number, tx: number, ty: number): this {
    this.__matrix.__setTo(a, b, c, d, tx, ty);
    return this;
  }
  setTransformFromMatrix(m: Matrix): this {
    this.__matrix.__copyFrom(m);
    return this;
  }
  resetTransform(): this {
    this.__matrix.__identity();
    return this;
  }
  /**
   * Moves what is drawn next by pixels of the target. Unlike on a 2D canvas, `translate`, `rotate`, `scale` and
   * `transform` are applied after the current matrix, not before it.
   */
  translate(dx: number, dy: number): this {
    this.__matrix.__translate(dx, dy);
    return this;
  }
  rotate(angle: number): this {
    this.__matrix.__rotate(angle);
    return this;
  }
  scale(sx: number, sy: number): this {
    this.__matrix.__scale(sx, sy);
    return this;
  }
  transform(m: Matrix): this {
    this.__matrix.__concat(m);
    return this;
  }
  /** Like `transform` of a 2D canvas: points are transformed by `m` first, then by the current matrix. */
  modelTransform(m: Matrix): this {
    this.__matrix.__copyFrom(sMatrix.__copyFrom(m).__concat(this.__matrix));
    return this;
  }

  // Colour, blend mode and clip rectangle
  /** Combines `c` with the current colour transform. `c` is applied first. */
  colorTransform(c: ColorTransform): this {
    this.__colorTransform.__concat(c);
    return this;
  }
  setColorTransform(c: ColorTransform): this {
    this.__colorTransform.__copyFrom(c);
    return this;
  }
  blendMode(mode: int): this {
    this.__blendMode = mode || BlendMode.NORMAL_1;
    return this;
  }
  /** Replaces the clip rectangle, in pixels of the target. An empty rectangle means no clipping at all. */
  clipRect(r: Rectangle): this {
    this.__clipRect.__copyFrom(r);
    return this;
  }
  clipRectSeparate(x: number, y: number, width: number, height: number): this {
    this.__clipRect.__setTo(x, y, width, height);
    return this;
  }
  /**
   * Returns true if the current blend mode needs a copy of the target's pixels. On the screen, such modes act like the
   * normal one. They also do so if a custom program draws the picture, except for `SHADER`.
   */
  __readsTarget(): boolean {
    const { __blendMode: mode } = this;
    if (mode <= BlendMode.LAYER || !this.__target) return false;
    return this.__program ? mode === BlendMode.SHADER : readsTarget(mode);
  }
  /**
   * Returns the blend mode to use on the target. This is the current one, except that `ALPHA` and `ERASE` are replaced
   * on opaque bitmaps: by variants that don't change the bitmap's alpha.
   */
  __getTargetBlendMode(): int {
    const { __blendMode: mode, __target: target } = this;
    if (!target || target._transparent) return mode;
    if (mode === BlendMode.ALPHA) return BlendMode.ALPHA_RGB;
    return mode === BlendMode.ERASE ? BlendMode.ERASE_RGB : mode;
  }

  // The target: the bitmap or screen that is drawn into
  /** Sets the bitmap that is drawn into. Null: the screen. */
  setRenderToBitmapData(bitmap: BitmapStore | null): this {
    if (bitmap === this.__target) return this;
    this.__target = bitmap;
    this.__updateDestinationSize();
    bitmap?.__update();
    return this;
  }
  __updateDestinationSize(): void {
    const bitmap = this.__target;
    this.contextScope.width = bitmap ? bitmap._width : this.__canvas.width;
    this.contextScope.height = bitmap ? bitmap._height : this.__canvas.height;
  }
  /** Returns true while the frame itself is drawn, false while other bitmaps are drawn into. */
  __isFrame(): boolean {
    return this.__target === this.__frameTarget;
  }

  // Custom GPU programs
  /** Sets the program with which `drawImage` draws. Null: the usual ones. */
  setProgram(program: WProgram3D | null): void {
    this.__program = program;
  }
  /** Sets the bitmap that custom programs read as sampler `fs1`. */
  setSampler1BitmapData(bitmap: BitmapStore | null): void {
    this.__sampler1 = bitmap;
  }
  /** Sets the bitmap that custom programs read as sampler `fs2`. */
  setSampler2BitmapData(bitmap: BitmapStore | null): void {
    this.__sampler2 = bitmap;
  }
}
