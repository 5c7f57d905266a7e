import type { int } from '../../../kernel/asc';
import { ColorTransform } from '../../geom/ColorTransform';
import type { Matrix, ReadonlyMatrix } from '../../geom/Matrix';
import { Rectangle } from '../../geom/Rectangle';
import { current } from '../now';
import { WContext3DBufferUsage, WContext3DVertexBufferFormat } from '../renderer3D/enumerations';
import type { WContext3D } from '../renderer3D/WContext3D';
import type { WVertexBuffer3D } from '../renderer3D/WVertexBuffer3D';
import { DynamicAtlasEntry, REFRESH_INTERVAL } from './atlas/DynamicAtlasEntry';
import { BlendMode } from './BlendMode';
import { multiplier } from './color';

/** Floats per vertex: x and y in pixels of the target. */
const POSITION_FLOATS = 2;
/** Floats per vertex: u and v in texels, smoothing, four colour multipliers and four colour offsets. */
const SHADING_FLOATS = 11;
/** The largest number of quads in a batch, because their four vertices have 16-bit indices. */
export const MAX_QUADS = 65536 / 4;
/** Uploads are rounded up to multiples of this many quads, so that a few typed array views are enough for all sizes. */
const QUADS_PER_STEP = 64;

/** A part of the picture that a display object itself shows, without its children. */
export interface PicturePart {
  /** False if this part of the object's picture is invisible, such as a fill with alpha 0. It has no quad then. */
  readonly hasAlpha: boolean;
}
/**
 * Describes how a picture is placed in its display object. Only pictures drawn with a `PicturePlace` can be moved
 * later.
 */
export interface PicturePlace extends PicturePart {
  /** Maps pixels of the drawn region to the space of the object. */
  readonly toObject: Matrix;
  /** The colour transform of the picture, which is applied before that of the object. */
  readonly colorTransform: ColorTransform | null;
  /** Returns true if the picture should be smoothed. `smoothing`: true if the object requests smoothing in any case. */
  isSmooth(world: Matrix, smoothing: boolean): boolean;
  /**
   * False if the picture shows only the currently visible part of the object, so that moving the object reveals gaps.
   */
  readonly canBeShifted: boolean;
}

/** A group of vertex attributes for all quads of a batch, on the CPU and on the GPU. */
class VertexData {
  values: Float32Array;
  /** True if the values on the GPU are outdated. */
  isChanged = true;
  private readonly views: Float32Array[] = [];
  readonly buffer: WVertexBuffer3D;
  constructor(
    device: WContext3D,
    private readonly floats: int,
  ) {
    this.values = new Float32Array(QUADS_PER_STEP * 4 * floats);
    this.buffer = device.createVertexBuffer(4 * MAX_QUADS, floats, WContext3DBufferUsage.DYNAMIC_DRAW);
    // writes quad 0, the unit square
    for (const [i, corner] of [0, 0, 1, 0, 1, 1, 0, 1].entries()) this.values[floats * (i >> 1) + (i & 1)] = corner;
  }
  grow(): void {
    const larger = new Float32Array(Math.min(2 * this.values.length, MAX_QUADS * 4 * this.floats));
    larger.set(this.values);
    this.values = larger;
    this.views.length = 0;
  }
  /**
   * Uploads `count` quads of the batch, and quad 0, which is for draws outside of batches. Their total is rounded up to
   * a multiple of `QUADS_PER_STEP`.
   */
  upload(count: int): void {
    if (!this.isChanged) return;
    this.isChanged = false;
    const step = Math.ceil((1 + count) / QUADS_PER_STEP);
    this.views[step] ??= this.values.subarray(0, step * QUADS_PER_STEP * 4 * this.floats);
    this.buffer.uploadFromTypedArray(this.views[step] as Float32Array);
  }
}

const sColor = new ColorTransform();

/** The quads of one batch, which the next frame can reuse. Quad 0 is the unit square, for draws outside of batches. */
export class QuadStore {
  /** The positions of the corners. They are separate from `shading`, which has to be uploaded less often. */
  readonly positions: VertexData;
  /** Texture coordinates, smoothing and colour transforms. */
  readonly shading: VertexData;
  /** For each quad: the atlas entry of its picture. Null for empty quads. */
  readonly entries: (DynamicAtlasEntry | null)[] = [];
  /**
   * For each quad: the owner of its atlas entry when it was drawn. If the entry has a new owner, the quad is outdated.
   */
  readonly owners: unknown[] = [];
  /**
   * For each quad: how its picture is placed in its object, so that the quad can follow the object when it moves. Null:
   * the object must be drawn again instead.
   */
  readonly places: (PicturePlace | null)[] = [null];
  /** For each quad: the width and height of its picture in texels. */
  readonly sizes: number[] = [0, 0];
  readonly smoothed: boolean[] = [];
  /** For each quad: a unique number, by which a `DrawnBranch` checks that its quads are still there. */
  readonly stamps: int[] = [];
  /**
   * The value of `DynamicAtlasEntry.__evictions`, the number of pictures removed from atlases, when the batch began. As
   * long as that number is the same, all pictures of the batch are still in the atlas.
   */
  evictions: int = -1;
  /** The last frame in which all pictures of the batch were marked as used. */
  usedInFrame: int = -1;
  /** How many of the quads were drawn in the last frame. Those after them are older and can't be reused. */
  drawnCount: int = 0;
  blendMode: int = BlendMode.NORMAL_1;
  readonly clip = new Rectangle();
  isColored = false;
  constructor(device: WContext3D) {
    this.positions = new VertexData(device, POSITION_FLOATS);
    this.shading = new VertexData(device, SHADING_FLOATS);
  }
  makeRoom(quad: int): void {
    if (4 * POSITION_FLOATS * (quad + 1) <= this.positions.values.length) return;
    this.positions.grow();
    this.shading.grow();
  }
  /** Writes a quad. `m` maps the unit square to pixels of the target. `region`: what it shows, in texels. */
  write(quad: int, m: Matrix, { x, y, width, height }: Rectangle, c: ColorTransform, smoothing: boolean): void {
    this.sizes[2 * quad] = width;
    this.sizes[2 * quad + 1] = height;
    this.smoothed[quad] = smoothing;
    this.setCorners(quad, m.a, m.b, m.c, m.d, m.tx, m.ty);
    const { values } = this.shading;
    for (let corner = 0; corner < 4; corner++) {
      const i = SHADING_FLOATS * (4 * quad + corner);
      values[i] = x + (corner === 1 || corner === 2 ? width : 0);
      values[i + 1] = y + (corner > 1 ? height : 0);
      values[i + 2] = smoothing ? 1 : 0;
    }
    this.setColor(quad, c);
  }
  /** Sets the corners of a quad. The matrix maps the unit square to pixels of the target. */
  setCorners(quad: int, a: number, b: number, c: number, d: number, tx: number, ty: number): void {
    const { values } = this.positions;
    this.positions.isChanged = true;
    const i = 4 * POSITION_FLOATS * quad;
    values[i] = tx;
    values[i + 1] = ty;
    values[i + 2] = tx + a;
    values[i + 3] = ty + b;
    values[i + 4] = tx + a + c;
    values[i + 5] = ty + b + d;
    values[i + 6] = tx + c;
    values[i + 7] = ty + d;
  }
  /** Moves only the bottom right corner of a quad, so that the quad needn't be a parallelogram. */
  moveBottomRight(quad: int, x: number, y: number): void {
    const { values } = this.positions;
    const corner = POSITION_FLOATS * (4 * quad + 2);
    values[corner] = x;
    values[corner + 1] = y;
  }
  private setSmoothing(quad: int, isSmooth: boolean): void {
    if (this.smoothed[quad] === isSmooth) return;
    const { values } = this.shading;
    this.shading.isChanged = true;
    this.smoothed[quad] = isSmooth;
    const start = 4 * SHADING_FLOATS * quad + 2;
    for (let corner = 0; corner < 4; corner++) values[start + SHADING_FLOATS * corner] = isSmooth ? 1 : 0;
  }
  /** Gives a quad the new colour transform of its object. */
  repaint(quad: int, color: ColorTransform): void {
    const own = this.places[quad]?.colorTransform;
    sColor.__copyFrom(color);
    if (own) sColor.__concat(own);
    this.setColor(quad, sColor);
    this.isColored = true;
  }
  /**
   * Sets the colour transform of a quad. The GPU program divides premultiplied colours by their alpha before it applies
   * the transform.
   */
  private setColor(quad: int, c: ColorTransform): void {
    const { values } = this.shading;
    this.shading.isChanged = true;
    const redMultiplier = multiplier(c.redMultiplier);
    const greenMultiplier = multiplier(c.greenMultiplier);
    const blueMultiplier = multiplier(c.blueMultiplier);
    const alphaMultiplier = multiplier(c.alphaMultiplier);
    const redOffset = c.redOffset / 255;
    const greenOffset = c.greenOffset / 255;
    const blueOffset = c.blueOffset / 255;
    const alphaOffset = c.alphaOffset / 255;
    const end = 4 * SHADING_FLOATS * (quad + 1);
    for (let i = end - 4 * SHADING_FLOATS; i < end; i += SHADING_FLOATS) {
      values[i + 3] = redMultiplier;
      values[i + 4] = greenMultiplier;
      values[i + 5] = blueMultiplier;
      values[i + 6] = alphaMultiplier;
      values[i + 7] = redOffset;
      values[i + 8] = greenOffset;
      values[i + 9] = blueOffset;
      values[i + 10] = alphaOffset;
    }
  }
  /** Moves a quad to where its object is now, with the world matrix `world`. */
  move(quad: int, world: Matrix, smoothing: boolean): void {
    const place = this.places[quad]!;
    const { a: wa, b: wb, c: wc, d: wd } = world;
    const { a: oa, b: ob, c: oc, d: od, tx: ox, ty: oy } = place.toObject;
    const width = this.sizes[2 * quad]!;
    const height = this.sizes[2 * quad + 1]!;
    const a = (oa * wa + ob * wc) * width;
    const b = (oa * wb + ob * wd) * width;
    const c = (oc * wa + od * wc) * height;
    const d = (oc * wb + od * wd) * height;
    const tx = ox * wa + oy * wc + world.tx;
    const ty = ox * wb + oy * wd + world.ty;
    this.setSmoothing(quad, place.isSmooth(world, smoothing));
    this.setCorners(quad, a, b, c, d, tx, ty);
  }
  /**
   * Like `move`, for an object that shows a single bitmap. The first matrix maps the bitmap's pixels to the object's
   * container, `world` is the world matrix of this container.
   */
  movePicture(quad: int, { a, b, c, d, tx, ty }: ReadonlyMatrix, world: Matrix): void {
    const { a: wa, b: wb, c: wc, d: wd } = world;
    const width = this.sizes[2 * quad]!;
    const height = this.sizes[2 * quad + 1]!;
    this.setCorners(
      quad,
      (a * wa + b * wc) * width,
      (a * wb + b * wd) * width,
      (c * wa + d * wc) * height,
      (c * wb + d * wd) * height,
      tx * wa + ty * wc + world.tx,
      tx * wb + ty * wd + world.ty,
    );
  }
  /** Shifts quads by pixels of the target. */
  shift(first: int, last: int, dx: number, dy: number): void {
    const { values } = this.positions;
    this.positions.isChanged = true;
    const end = 4 * POSITION_FLOATS * (last + 1);
    for (let i = 4 * POSITION_FLOATS * first; i < end; i += POSITION_FLOATS) {
      values[i] = values[i]! + dx;
      values[i + 1] = values[i + 1]! + dy;
    }
  }
  private isRefreshDue(): boolean {
    return current.frame - this.usedInFrame >= REFRESH_INTERVAL;
  }
  /**
   * Called when the batch is drawn, so all of its pictures are in the atlas. Uploads its quads and selects them for the
   * next draw call. `evictions`: how many pictures had been removed from atlases when the batch began. As long as that
   * number stays the same, none of its pictures is missing.
   */
  upload(device: WContext3D, count: int, evictions: int): void {
    this.evictions = evictions;
    if (this.isRefreshDue()) this.usedInFrame = current.frame;
    this.drawnCount = count;
    const { positions, shading } = this;
    positions.upload(count);
    shading.upload(count);
    const { FLOAT_2, FLOAT_3, FLOAT_4 } = WContext3DVertexBufferFormat;
    device.setVertexBufferAt(0, positions.buffer, 0, FLOAT_2);
    device.setVertexBufferAt(1, shading.buffer, 0, FLOAT_3);
    device.setVertexBufferAt(2, shading.buffer, 3, FLOAT_4);
    device.setVertexBufferAt(3, shading.buffer, 7, FLOAT_4);
  }
  /**
   * Marks the pictures of the quads from `start` + 1 to `end` as used. Returns false if one of them has lost its place
   * in the atlas.
   */
  refreshPictures(start: int, end: int): boolean {
    if (this.evictions === DynamicAtlasEntry.__evictions && !this.isRefreshDue()) return true;
    for (let i = start + 1; i <= end; i++) {
      const entry = this.entries[i];
      const owner = this.owners[i];
      if (entry && !entry.verify(owner)) return false;
      entry?.refresh(owner);
    }
    return true;
  }
}
