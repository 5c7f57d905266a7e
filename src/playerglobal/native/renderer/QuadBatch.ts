import type { int } from '../../../kernel/asc';
import type { ColorTransform } from '../../geom/ColorTransform';
import type { Matrix } from '../../geom/Matrix';
import { Rectangle } from '../../geom/Rectangle';
import { BlendMode } from '../format/swf/data/consts/BlendMode';
import { current } from '../now';
import { WContext3DBufferUsage, WContext3DVertexBufferFormat } from '../renderer3D/enumerations';
import type { WContext3D } from '../renderer3D/WContext3D';
import type { WIndexBuffer3D } from '../renderer3D/WIndexBuffer3D';
import type { WVertexBuffer3D } from '../renderer3D/WVertexBuffer3D';
import { DynamicAtlasEntry, USE_EVERY } from './atlas/DynamicAtlasEntry';
import { multiplier } from './color';
import type { DrawnBranch } from './DrawnBranches';

/** A corner. */
const POSITION_FLOATS = 2;
/** Texel, smoothing, four multipliers, four offsets. */
const LOOK_FLOATS = 11;
/** Of the two triangles of a quad. */
const CORNERS = [0, 2, 1, 0, 3, 2];
const INDICES_PER_QUAD = CORNERS.length;
/** Indices have 16 bits. */
const MAX_QUADS = 65536 / 4;
/** Uploads are rounded up to so many quads: then a few views of the vertices serve all lengths. */
const QUADS_PER_STEP = 64;
/** So many batches of a frame keep their vertices for the next one. */
const MAX_KEPT = 64;

/** Of what an object shows. */
export interface PicturePart {
  /** False: it isn't drawn. */
  readonly hasAlpha: boolean;
}
/** How a picture lies in the object that shows it. Who tells this when he draws it can move it later. */
export interface PicturePlace extends PicturePart {
  /** From the pixels that are drawn to the space of the object. */
  readonly toObject: Matrix;
  /** Acts before the colors of the object. */
  readonly colorTransform: ColorTransform | null;
  isSmooth(world: Matrix, smoothing: boolean): boolean;
  /** It is good wherever the object moves. */
  readonly canBeShifted: boolean;
}

/** Something that each vertex of a batch has, here and on the GPU. */
class VertexData {
  values: Float32Array;
  /** What the GPU has differs. */
  isChanged = true;
  private readonly views: Float32Array[] = [];
  readonly buffer: WVertexBuffer3D;
  constructor(
    device: WContext3D,
    private readonly floats: int,
  ) {
    this.values = new Float32Array(QUADS_PER_STEP * 4 * floats);
    this.buffer = device.createVertexBuffer(4 * MAX_QUADS, floats, WContext3DBufferUsage.DYNAMIC_DRAW);
    for (const [i, corner] of [0, 0, 1, 0, 1, 1, 0, 1].entries()) this.values[floats * (i >> 1) + (i & 1)] = corner;
  }
  makeRoom(quads: int): void {
    if (quads * 4 * this.floats <= this.values.length) return;
    const larger = new Float32Array(Math.min(2 * this.values.length, MAX_QUADS * 4 * this.floats));
    larger.set(this.values);
    this.values = larger;
    this.views.length = 0;
  }
  /** All quads up to `count`, and at most a step more. */
  upload(count: int): void {
    if (!this.isChanged) return;
    this.isChanged = false;
    const step = Math.ceil((1 + count) / QUADS_PER_STEP);
    this.views[step] ??= this.values.subarray(0, step * QUADS_PER_STEP * 4 * this.floats);
    this.buffer.uploadFromTypedArray(this.views[step] as Float32Array);
  }
}

/** The vertices of one batch, and what its quads had in common. Quad 0 is the unit square of single draws. */
export class QuadStore {
  /** These change when something moves, */
  readonly positions: VertexData;
  /** and these when it fades. */
  readonly looks: VertexData;
  /** For each quad: the place of its picture in the atlas, and whose that was. */
  readonly entries: (DynamicAtlasEntry | null)[] = [];
  readonly owners: unknown[] = [];
  /** For those that can be moved. */
  readonly places: (PicturePlace | null)[] = [null];
  /** Width and height of each. */
  readonly sizes: number[] = [0, 0];
  readonly smoothed: boolean[] = [];
  /** Each quad that is drawn gets another number, so its branch knows it again. */
  readonly stamps: int[] = [];
  /** The count of lost places before these quads were put together. */
  lostPlaces: int = -1;
  /** When all of their pictures told last that they are in use. */
  usedInFrame: int = -1;
  /** So many quads were drawn; those behind them are left from earlier frames. */
  drawn: int = 0;
  blendMode: int = BlendMode.NORMAL_1;
  readonly clip = new Rectangle();
  isColored = false;
  constructor(device: WContext3D) {
    this.positions = new VertexData(device, POSITION_FLOATS);
    this.looks = new VertexData(device, LOOK_FLOATS);
  }
  /** The corners of what the matrix makes of the unit square, in target pixels. */
  place(quad: int, a: number, b: number, c: number, d: number, tx: number, ty: number): void {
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
  private smooth(quad: int, isSmooth: boolean): void {
    if (this.smoothed[quad] === isSmooth) return;
    const { values } = this.looks;
    this.looks.isChanged = true;
    this.smoothed[quad] = isSmooth;
    const start = 4 * LOOK_FLOATS * quad + 2;
    for (let corner = 0; corner < 4; corner++) values[start + LOOK_FLOATS * corner] = isSmooth ? 1 : 0;
  }
  /** In straight color. */
  paint(quad: int, c: ColorTransform): void {
    const { values } = this.looks;
    this.looks.isChanged = true;
    const redMultiplier = multiplier(c.redMultiplier);
    const greenMultiplier = multiplier(c.greenMultiplier);
    const blueMultiplier = multiplier(c.blueMultiplier);
    const alphaMultiplier = multiplier(c.alphaMultiplier);
    const redOffset = c.redOffset / 255;
    const greenOffset = c.greenOffset / 255;
    const blueOffset = c.blueOffset / 255;
    const alphaOffset = c.alphaOffset / 255;
    const end = 4 * LOOK_FLOATS * (quad + 1);
    for (let i = end - 4 * LOOK_FLOATS; i < end; i += LOOK_FLOATS) {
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
  /** Puts a picture where the matrix of its object leads. True: that is on the canvas. */
  move(quad: int, world: Matrix, smoothing: boolean, canvas: Rectangle): boolean {
    const place = this.places[quad] as PicturePlace;
    const { a: wa, b: wb, c: wc, d: wd } = world;
    const { a: oa, b: ob, c: oc, d: od, tx: ox, ty: oy } = place.toObject;
    const width = this.sizes[2 * quad] as number;
    const height = this.sizes[2 * quad + 1] as number;
    const a = (oa * wa + ob * wc) * width;
    const b = (oa * wb + ob * wd) * width;
    const c = (oc * wa + od * wc) * height;
    const d = (oc * wb + od * wd) * height;
    const tx = ox * wa + oy * wc + world.tx;
    const ty = ox * wb + oy * wd + world.ty;
    this.smooth(quad, place.isSmooth(world, smoothing));
    return this.moveTo(quad, a, b, c, d, tx, ty, canvas);
  }
  /** The same for a bitmap, which fills its object, from the matrices of the object and its container. */
  movePicture(quad: int, { a, b, c, d, tx, ty }: Matrix, world: Matrix, canvas: Rectangle): boolean {
    const { a: wa, b: wb, c: wc, d: wd } = world;
    const width = this.sizes[2 * quad] as number;
    const height = this.sizes[2 * quad + 1] as number;
    return this.moveTo(
      quad,
      (a * wa + b * wc) * width,
      (a * wb + b * wd) * width,
      (c * wa + d * wc) * height,
      (c * wb + d * wd) * height,
      tx * wa + ty * wc + world.tx,
      tx * wb + ty * wd + world.ty,
      canvas,
    );
  }
  private moveTo(
    quad: int,
    a: number,
    b: number,
    c: number,
    d: number,
    x: number,
    y: number,
    canvas: Rectangle,
  ): boolean {
    this.place(quad, a, b, c, d, x, y);
    return (x > 0 && y > 0 && x < canvas.width && y < canvas.height) || this.isOn(canvas, quad);
  }
  /** Moves quads as they are drawn. True: one of them is on the canvas. */
  shift(first: int, last: int, dx: number, dy: number, canvas: Rectangle): boolean {
    const { values } = this.positions;
    this.positions.isChanged = true;
    const end = 4 * POSITION_FLOATS * (last + 1);
    for (let i = 4 * POSITION_FLOATS * first; i < end; i += POSITION_FLOATS) {
      values[i] = (values[i] as number) + dx;
      values[i + 1] = (values[i + 1] as number) + dy;
    }
    for (let quad = first; quad <= last; quad++) if (this.isOn(canvas, quad)) return true;
    return false;
  }
  isOn({ width, height }: Rectangle, quad: int): boolean {
    const { values } = this.positions;
    const start = 4 * POSITION_FLOATS * quad;
    let left = Infinity;
    let top = Infinity;
    let right = -Infinity;
    let bottom = -Infinity;
    for (let i = start; i < start + 4 * POSITION_FLOATS; i += POSITION_FLOATS) {
      const x = values[i] as number;
      const y = values[i + 1] as number;
      left = Math.min(left, x);
      top = Math.min(top, y);
      right = Math.max(right, x);
      bottom = Math.max(bottom, y);
    }
    return left < width && top < height && right > 0 && bottom > 0 && left < right;
  }
  private isUseDue(): boolean {
    return current.frame - this.usedInFrame >= USE_EVERY;
  }
  /** Before they are drawn. */
  close(lostPlaces: int): void {
    this.lostPlaces = lostPlaces;
    if (this.isUseDue()) this.usedInFrame = current.frame;
  }
  /** Whether the pictures of these quads are still where they were. If so, they count as used. */
  refreshPictures(start: int, end: int): boolean {
    if (this.lostPlaces === DynamicAtlasEntry.__lost && !this.isUseDue()) return true;
    for (let i = start + 1; i <= end; i++) {
      const entry = this.entries[i];
      const owner = this.owners[i];
      if (entry && !entry.verify(owner)) return false;
      entry?.refresh(owner);
    }
    return true;
  }
}

/** The quads that wait to be drawn. Those of a frame stay where they stood, for what the next frame draws again. */
export class QuadBatch {
  /** Quads that wait. */
  count: int = 0;
  /** Which batch of the frame they are; -1 outside a frame. */
  batch: int = -1;
  /** Of the batch in hand; until it is drawn, it holds what the last frame left. */
  store: QuadStore;
  private readonly spare: QuadStore;
  private readonly kept: QuadStore[] = [];
  /** Grows with each quad. */
  lastStamp: int = 0;
  /** As `lostPlaces` of the batch in hand, which still tells that of the last frame. */
  private lostPlaces: int = 0;
  private readonly indexBuffer: WIndexBuffer3D;
  constructor(private readonly device: WContext3D) {
    this.store = this.spare = new QuadStore(device);
    this.indexBuffer = device.createIndexBuffer(INDICES_PER_QUAD * MAX_QUADS);
    const indices = new Uint16Array(INDICES_PER_QUAD * MAX_QUADS);
    for (let i = 0, vertex = 0; i < indices.length; vertex += 4)
      for (const corner of CORNERS) indices[i++] = vertex + corner;
    this.indexBuffer.uploadFromTypedArray(indices);
    this.upload();
  }
  startFrame(): void {
    this.takeStore(0);
  }
  endFrame(): void {
    for (let i = this.batch; i >= 0 && i < this.kept.length; i++) (this.kept[i] as QuadStore).drawn = 0;
    this.takeStore(-1);
  }
  private takeStore(batch: int): void {
    this.batch = batch < MAX_KEPT ? batch : -1;
    this.lostPlaces = DynamicAtlasEntry.__lost;
    if (this.batch < 0) this.store = this.spare;
    else {
      this.kept[this.batch] ??= new QuadStore(this.device);
      this.store = this.kept[this.batch] as QuadStore;
    }
  }
  get isFull(): boolean {
    return this.count === MAX_QUADS - 1;
  }
  /** The matrix takes the unit square to target pixels; u and v are texels of the atlas. */
  add(
    m: Matrix,
    u: number,
    v: number,
    width: number,
    height: number,
    c: ColorTransform,
    smoothing: boolean,
    entry: DynamicAtlasEntry,
    owner: unknown,
    place: PicturePlace | null,
  ): void {
    const { store } = this;
    const quad = this.take(entry, owner, place);
    store.sizes[2 * quad] = width;
    store.sizes[2 * quad + 1] = height;
    store.smoothed[quad] = smoothing;
    store.place(quad, m.a, m.b, m.c, m.d, m.tx, m.ty);
    const { values } = store.looks;
    for (let corner = 0; corner < 4; corner++) {
      const i = LOOK_FLOATS * (4 * quad + corner);
      values[i] = u + (corner === 1 || corner === 2 ? width : 0);
      values[i + 1] = v + (corner > 1 ? height : 0);
      values[i + 2] = smoothing ? 1 : 0;
    }
    store.paint(quad, c);
  }
  private take(entry: DynamicAtlasEntry | null, owner: unknown, place: PicturePlace | null): int {
    const { store } = this;
    store.positions.makeRoom(this.count + 2);
    store.looks.makeRoom(this.count + 2);
    const quad = ++this.count;
    store.entries[quad] = entry;
    store.owners[quad] = owner;
    store.places[quad] = place;
    this.lastStamp = (this.lastStamp + 1) | 0;
    store.stamps[quad] = this.lastStamp;
    return quad;
  }
  /** Quads without a size, for more that may come there. */
  leaveRoom(quads: int): void {
    for (let i = 0; i < quads && !this.isFull; i++) this.store.place(this.take(null, null, null), 0, 0, 0, 0, 0, 0);
  }
  /** Moves the third corner of the last quad. */
  bend(x: number, y: number): void {
    const { values } = this.store.positions;
    const corner = POSITION_FLOATS * (4 * this.count + 2);
    values[corner] = x;
    values[corner + 1] = y;
  }
  /** Where the last frame left the quads of a branch; null: they are gone. */
  find({ batch, start, end, stamp }: DrawnBranch): QuadStore | null {
    const store = this.kept[batch];
    if (store?.stamps[start + 1] !== stamp || end > store.drawn) return null;
    return store.entries[start + 1] && store.clip.isEmpty() ? store : null;
  }
  /** Sends the waiting quads, which then wait no more; `draw` shows as many. */
  upload(): void {
    const { device } = this;
    const { positions, looks } = this.store;
    this.store.close(this.lostPlaces);
    this.store.drawn = this.count;
    positions.upload(this.count);
    looks.upload(this.count);
    const { FLOAT_2, FLOAT_3, FLOAT_4 } = WContext3DVertexBufferFormat;
    device.setVertexBufferAt(0, positions.buffer, 0, FLOAT_2);
    device.setVertexBufferAt(1, looks.buffer, 0, FLOAT_3);
    device.setVertexBufferAt(2, looks.buffer, 3, FLOAT_4);
    device.setVertexBufferAt(3, looks.buffer, 7, FLOAT_4);
    this.count = 0;
    if (this.batch >= 0) this.takeStore(this.batch + 1);
  }
  draw(quads: int): void {
    this.device.drawTriangles(this.indexBuffer, INDICES_PER_QUAD * Uint16Array.BYTES_PER_ELEMENT, 2 * quads);
  }
  drawUnitSquare(): void {
    this.device.drawTriangles(this.indexBuffer, 0, 2);
  }
}
