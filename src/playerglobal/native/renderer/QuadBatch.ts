import { BlendMode } from '../../../contracts/context2d';
import { WContext3DBufferUsage, WContext3DVertexBufferFormat } from '../../../contracts/device';
import type { int } from '../../../kernel/asc';
import type { ColorTransform } from '../../geom/ColorTransform';
import type { Matrix } from '../../geom/Matrix';
import { Rectangle } from '../../geom/Rectangle';
import type { DynamicAtlasEntry } from '../atlas/DynamicAtlasEntry';
import type { WContext3D } from '../renderer3D/WContext3D';
import type { WIndexBuffer3D } from '../renderer3D/WIndexBuffer3D';
import type { WVertexBuffer3D } from '../renderer3D/WVertexBuffer3D';
import { multiplier } from './colour';
import { aligned } from './snapping';

/** Position, texel, four multipliers, four offsets, smoothing. */
const FLOATS_PER_VERTEX = 13;
const FLOATS_PER_QUAD = 4 * FLOATS_PER_VERTEX;
const SMOOTHING = FLOATS_PER_VERTEX - 1;
/** Of the two triangles of a quad. */
const CORNERS = [0, 2, 1, 0, 3, 2];
const INDICES_PER_QUAD = CORNERS.length;
/** Indices have 16 bits. */
const MAX_QUADS = 65536 / 4;
/** Uploads are rounded up to so many quads: then a few views of the vertices serve all lengths. */
const QUADS_PER_STEP = 64;
/** So many batches of a frame keep their vertices for the next one. */
const MAX_KEPT = 64;

/** Who drew a quad and may move it. */
export interface QuadHolder {
  __quad: int; // counted through all batches of the frame; -1: none
  __quadStamp: int;
}
/** Within its batch. */
export const quadAt = (quad: int): int => quad % MAX_QUADS;

/** The vertices of one batch, and what its quads had in common. Quad 0 is the unit square of single draws. */
class QuadStore {
  vertices = new Float32Array(QUADS_PER_STEP * FLOATS_PER_QUAD);
  readonly views: Float32Array[] = [];
  /** For each quad: the place of its picture in the atlas, and whose that was. */
  readonly entries: DynamicAtlasEntry[] = [];
  readonly owners: int[] = [];
  /** Width and height of each. */
  readonly sizes: number[] = [0, 0];
  /** Each quad that is drawn gets another number, so its holder knows it again. */
  readonly stamps: int[] = [];
  blendMode: int = BlendMode.NORMAL_1;
  readonly clip = new Rectangle();
  isColoured = false;
  constructor() {
    for (const [i, corner] of [0, 0, 1, 0, 1, 1, 0, 1].entries()) {
      const vertex = FLOATS_PER_VERTEX * (i >> 1);
      this.vertices[vertex + (i & 1)] = this.vertices[vertex + 2 + (i & 1)] = corner;
    }
  }
  makeRoom(quads: int): void {
    if (quads * FLOATS_PER_QUAD <= this.vertices.length) return;
    const larger = new Float32Array(Math.min(2 * this.vertices.length, MAX_QUADS * FLOATS_PER_QUAD));
    larger.set(this.vertices);
    this.vertices = larger;
    this.views.length = 0;
  }
  /** The corners of what the matrix makes of the unit square, in target pixels. */
  place(quad: int, a: number, b: number, c: number, d: number, tx: number, ty: number): void {
    const { vertices } = this;
    const i = FLOATS_PER_QUAD * quad;
    vertices[i] = tx;
    vertices[i + 1] = ty;
    vertices[i + FLOATS_PER_VERTEX] = tx + a;
    vertices[i + FLOATS_PER_VERTEX + 1] = ty + b;
    vertices[i + 2 * FLOATS_PER_VERTEX] = tx + a + c;
    vertices[i + 2 * FLOATS_PER_VERTEX + 1] = ty + b + d;
    vertices[i + 3 * FLOATS_PER_VERTEX] = tx + c;
    vertices[i + 3 * FLOATS_PER_VERTEX + 1] = ty + d;
  }
  /** Puts a picture where the matrices of its object and of the parent lead. True: that is on the canvas. */
  move(quad: int, local: Matrix, parent: Matrix, canvas: Rectangle): boolean {
    const { a: pa, b: pb, c: pc, d: pd } = parent;
    const { a: la, b: lb, c: lc, d: ld, tx: lx, ty: ly } = local;
    const width = this.sizes[2 * quad] as number;
    const height = this.sizes[2 * quad + 1] as number;
    const a = (la * pa + lb * pc) * width;
    const b = (la * pb + lb * pd) * width;
    const c = (lc * pa + ld * pc) * height;
    const d = (lc * pb + ld * pd) * height;
    let tx = lx * pa + ly * pc + parent.tx;
    let ty = lx * pb + ly * pd + parent.ty;
    if (this.vertices[FLOATS_PER_QUAD * quad + SMOOTHING] === 0) {
      tx = aligned(tx, a, c);
      ty = aligned(ty, b, d);
    }
    this.place(quad, a, b, c, d, tx, ty);
    if (tx > 0 && ty > 0 && tx < canvas.width && ty < canvas.height) return true;
    const left = tx + Math.min(0, a) + Math.min(0, c);
    const top = ty + Math.min(0, b) + Math.min(0, d);
    const right = left + Math.abs(a) + Math.abs(c);
    const bottom = top + Math.abs(b) + Math.abs(d);
    return left < canvas.width && top < canvas.height && right > 0 && bottom > 0;
  }
  /** Whether the pictures of these quads are still where they were. If so, they count as used. */
  refreshPictures(start: int, end: int): boolean {
    for (let i = start + 1; i <= end; i++) {
      const entry = this.entries[i] as DynamicAtlasEntry;
      const owner = this.owners[i];
      if (!entry.verify(owner)) return false;
      entry.refresh(owner);
    }
    return true;
  }
  /** All quads up to `count`, and at most a step more. */
  view(count: int): Float32Array {
    const step = Math.ceil((1 + count) / QUADS_PER_STEP);
    this.views[step] ??= this.vertices.subarray(0, step * QUADS_PER_STEP * FLOATS_PER_QUAD);
    return this.views[step] as Float32Array;
  }
}

/** The quads that wait to be drawn. Those of a frame stay where they stood, for what the next frame draws again. */
export class QuadBatch {
  /** Quads that wait. */
  count: int = 0;
  /** Which batch of the frame they are; -1 outside a frame. */
  batch: int = -1;
  /** Of the batch in hand; until it is drawn, it holds what the last frame left. */
  store = new QuadStore();
  private readonly spare = this.store;
  private readonly kept: QuadStore[] = [];
  private lastStamp: int = 0;
  private readonly vertexBuffer: WVertexBuffer3D;
  private readonly indexBuffer: WIndexBuffer3D;
  constructor(private readonly device: WContext3D) {
    this.vertexBuffer = device.createVertexBuffer(4 * MAX_QUADS, FLOATS_PER_VERTEX, WContext3DBufferUsage.DYNAMIC_DRAW);
    this.indexBuffer = device.createIndexBuffer(INDICES_PER_QUAD * MAX_QUADS);
    const indices = new Uint16Array(INDICES_PER_QUAD * MAX_QUADS);
    for (let i = 0, vertex = 0; i < indices.length; vertex += 4)
      for (const corner of CORNERS) indices[i++] = vertex + corner;
    this.indexBuffer.uploadFromTypedArray(indices);
    this.upload();
    const { FLOAT_1, FLOAT_2, FLOAT_4 } = WContext3DVertexBufferFormat;
    let offset = 0;
    for (const [index, format] of [FLOAT_2, FLOAT_2, FLOAT_4, FLOAT_4, FLOAT_1].entries()) {
      device.setVertexBufferAt(index, this.vertexBuffer, offset, format);
      offset += format;
    }
  }
  startFrame(): void {
    this.takeStore(0);
  }
  endFrame(): void {
    this.takeStore(-1);
  }
  private takeStore(batch: int): void {
    this.batch = batch < MAX_KEPT ? batch : -1;
    if (this.batch < 0) this.store = this.spare;
    else {
      this.kept[this.batch] ??= new QuadStore();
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
    owner: int,
  ): void {
    const { store } = this;
    store.makeRoom(this.count + 2);
    const { vertices } = store;
    const redMultiplier = multiplier(c.redMultiplier);
    const greenMultiplier = multiplier(c.greenMultiplier);
    const blueMultiplier = multiplier(c.blueMultiplier);
    const alphaMultiplier = multiplier(c.alphaMultiplier);
    const redOffset = c.redOffset / 255;
    const greenOffset = c.greenOffset / 255;
    const blueOffset = c.blueOffset / 255;
    const alphaOffset = c.alphaOffset / 255;
    const smoothed = smoothing ? 1 : 0;
    const quad = ++this.count;
    store.entries[quad] = entry;
    store.owners[quad] = owner;
    this.lastStamp = (this.lastStamp + 1) | 0;
    store.stamps[quad] = this.lastStamp;
    store.sizes[2 * quad] = width;
    store.sizes[2 * quad + 1] = height;
    store.place(quad, m.a, m.b, m.c, m.d, m.tx, m.ty);
    let i = quad * FLOATS_PER_QUAD;
    for (let corner = 0; corner < 4; corner++) {
      const right = corner === 1 || corner === 2 ? 1 : 0;
      const bottom = corner >> 1;
      vertices[i + 2] = u + right * width;
      vertices[i + 3] = v + bottom * height;
      vertices[i + 4] = redMultiplier;
      vertices[i + 5] = greenMultiplier;
      vertices[i + 6] = blueMultiplier;
      vertices[i + 7] = alphaMultiplier;
      vertices[i + 8] = redOffset;
      vertices[i + 9] = greenOffset;
      vertices[i + 10] = blueOffset;
      vertices[i + 11] = alphaOffset;
      vertices[i + 12] = smoothed;
      i += FLOATS_PER_VERTEX;
    }
  }
  /** The last quad is the holder's. */
  hold(holder: QuadHolder): void {
    if (this.batch < 0) return;
    holder.__quad = this.batch * MAX_QUADS + this.count;
    holder.__quadStamp = this.lastStamp;
  }
  /** Where the last frame left the holder's quad; null: it is gone. */
  find({ __quad, __quadStamp }: QuadHolder): QuadStore | null {
    const store = this.kept[Math.trunc(__quad / MAX_QUADS)];
    return store && store.stamps[quadAt(__quad)] === __quadStamp && store.clip.isEmpty() ? store : null;
  }
  /** Sends the waiting quads, which then wait no more; `draw` shows as many. */
  upload(): void {
    this.vertexBuffer.uploadFromTypedArray(this.store.view(this.count));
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
