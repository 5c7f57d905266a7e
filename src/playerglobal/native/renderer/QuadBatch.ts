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

/** Position, texel, four multipliers, four offsets, smoothing. */
const FLOATS_PER_VERTEX = 13;
const FLOATS_PER_QUAD = 4 * FLOATS_PER_VERTEX;
/** Of the two triangles of a quad. */
const CORNERS = [0, 2, 1, 0, 3, 2];
const INDICES_PER_QUAD = CORNERS.length;
/** Indices have 16 bits. */
const MAX_QUADS = 65536 / 4;
/** Uploads are rounded up to so many quads: then a few views of the vertices serve all lengths. */
const QUADS_PER_STEP = 64;
/** So many batches of a frame keep their vertices for the next one. */
const MAX_KEPT = 64;

/** The vertices of one batch, and what its quads had in common. Quad 0 is the unit square of single draws. */
class QuadStore {
  vertices = new Float32Array(QUADS_PER_STEP * FLOATS_PER_QUAD);
  readonly views: Float32Array[] = [];
  /** For each quad: the place of its picture in the atlas, and whose that was. */
  readonly entries: DynamicAtlasEntry[] = [];
  readonly owners: int[] = [];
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
    const { a, b, c: mc, d, tx, ty } = m;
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
    let i = quad * FLOATS_PER_QUAD;
    for (let corner = 0; corner < 4; corner++) {
      const right = corner === 1 || corner === 2 ? 1 : 0;
      const bottom = corner >> 1;
      vertices[i] = tx + right * a + bottom * mc;
      vertices[i + 1] = ty + right * b + bottom * d;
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
