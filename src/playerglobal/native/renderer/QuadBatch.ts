import type { int } from '../../../kernel/asc';
import type { ColorTransform } from '../../geom/ColorTransform';
import type { Matrix } from '../../geom/Matrix';
import { Rectangle } from '../../geom/Rectangle';
import type { BitmapStore } from '../bitmap/BitmapStore';
import { debugFlags } from '../now';
import { WContext3DProgramType } from '../renderer3D/enumerations';
import type { WContext3D } from '../renderer3D/WContext3D';
import type { WIndexBuffer3D } from '../renderer3D/WIndexBuffer3D';
import type { WTexture } from '../renderer3D/WTexture';
import { DynamicAtlasEntry } from './atlas/DynamicAtlasEntry';
import { BlendMode } from './BlendMode';
import { isColored } from './color';
import type { DrawnBranch } from './DrawnBranches';
import { countShownQuads } from './debugViews';
import { bindBlendMode, bindTarget, bindTexture, setConstant } from './deviceState';
import { Fragment, type Programs, Vertex } from './programs';
import { MAX_QUADS, type PicturePlace, QuadStore } from './QuadStore';

/** A quad consists of two triangles. These are the indices of their corners among the four corners of the quad. */
const CORNERS = [0, 2, 1, 0, 3, 2];
const INDICES_PER_QUAD = CORNERS.length;
/** The number of batches per frame whose quads are kept for the next frame. */
const MAX_KEPT_BATCHES = 64;

/** Where the pictures of a batch come from: the atlas, or the sheet from which new drawings are copied there. */
interface PictureSource {
  __getTexture(): WTexture | null;
}

/**
 * Collects quads, to draw many of them with one call. They wait until a quad needs another target, blend mode or clip
 * rectangle, or until something else has to be drawn, cleared or read. The quads of each frame are kept, so that the
 * next frame can reuse them.
 */
export class QuadBatch {
  /** The number of quads that wait to be drawn. */
  count: int = 0;
  /**
   * The index of the current batch in the frame. -1: the next frame can't reuse its quads, because it doesn't belong to
   * a frame or the frame has too many batches.
   */
  index: int = -1;
  /** The store of the current batch. After the first `count` quads, it still contains those of the last frame. */
  store: QuadStore;
  /** How often something was drawn or cleared so far without a batch. */
  interruptions: int = 0;
  // statistics of the current frame
  quadsDrawn: int = 0;
  batchesDrawn: int = 0;
  singlesDrawn: int = 0;
  // what all quads of the current batch share
  private source: PictureSource | null = null;
  private target: BitmapStore | null = null;
  private blendMode: int = BlendMode.NORMAL_1;
  private readonly clip = new Rectangle();
  /** True if any quad of the current batch has a colour transform. */
  private isColored = false;
  /** The store for batches whose quads aren't kept for the next frame. */
  private readonly temporaryStore: QuadStore;
  /** The stores that keep a frame's quads for the next frame, by the index of their batch in the frame. */
  private readonly keptStores: QuadStore[] = [];
  /** The unique number of the newest quad (see `QuadStore.stamps`). */
  private lastStamp: int = 0;
  /**
   * The value of `DynamicAtlasEntry.__evictions` when the current batch began. It is copied to `store.evictions` only
   * when the batch is drawn, because `refreshPictures` still needs the store's value from the last frame.
   */
  private evictions: int = 0;
  private readonly indexBuffer: WIndexBuffer3D;
  constructor(
    private readonly device: WContext3D,
    private readonly programs: Programs,
  ) {
    this.store = this.temporaryStore = new QuadStore(device);
    this.indexBuffer = device.createIndexBuffer(INDICES_PER_QUAD * MAX_QUADS);
    const indices = new Uint16Array(INDICES_PER_QUAD * MAX_QUADS);
    for (let i = 0, vertex = 0; i < indices.length; vertex += 4)
      for (const corner of CORNERS) indices[i++] = vertex + corner;
    this.indexBuffer.uploadFromTypedArray(indices);
    this.store.upload(device, 0, 0);
  }
  startCounting(): void {
    this.quadsDrawn = this.batchesDrawn = this.singlesDrawn = 0;
  }
  /** From here on until `endFrame`, the quads of all batches are kept for the next frame. */
  startFrame(): void {
    this.flush();
    this.selectStore(0);
  }
  endFrame(): void {
    this.flush();
    for (let i = this.index; i >= 0 && i < this.keptStores.length; i++) this.keptStores[i]!.drawnCount = 0;
    this.selectStore(-1);
  }
  private selectStore(index: int): void {
    this.index = index < MAX_KEPT_BATCHES ? index : -1;
    this.evictions = DynamicAtlasEntry.__evictions;
    if (this.index < 0) this.store = this.temporaryStore;
    else {
      this.keptStores[this.index] ??= new QuadStore(this.device);
      this.store = this.keptStores[this.index]!;
    }
  }

  // collecting quads

  /** Must be called before each `add`. Draws the waiting quads first if they have another target, mode or clip. */
  open(source: PictureSource, target: BitmapStore | null, blendMode: int, clip: Rectangle): void {
    if (this.count && this.count < MAX_QUADS - 1 && this.isFor(source, target, blendMode, clip)) return;
    this.flush();
    this.source = source;
    this.target = target;
    this.blendMode = blendMode;
    this.clip.__copyFrom(clip);
  }
  private isFor(source: PictureSource, target: BitmapStore | null, blendMode: int, clip: Rectangle): boolean {
    const isSame = this.source === source && this.target === target && this.blendMode === blendMode;
    return isSame && this.clip.__equals(clip);
  }
  /**
   * Adds a quad. `m` maps the unit square to pixels of the target. `region` is the part of the source that it shows, in
   * texels. `entry`: the place of its picture in the atlas.
   */
  add(
    m: Matrix,
    region: Rectangle,
    color: ColorTransform,
    smoothing: boolean,
    entry: DynamicAtlasEntry,
    place: PicturePlace | null,
  ): void {
    this.isColored ||= isColored(color);
    this.store.write(this.append(entry, place), m, region, color, smoothing);
  }
  private append(entry: DynamicAtlasEntry | null, place: PicturePlace | null): int {
    const { store } = this;
    const quad = ++this.count;
    store.makeRoom(quad);
    store.entries[quad] = entry;
    store.owners[quad] = entry?._userData;
    store.places[quad] = place;
    this.lastStamp = (this.lastStamp + 1) | 0;
    store.stamps[quad] = this.lastStamp;
    return quad;
  }
  /** Adds quads of size 0, as room for quads of later frames. */
  reserve(quads: int): void {
    for (let i = 0; i < quads && this.count < MAX_QUADS - 1; i++)
      this.store.setCorners(this.append(null, null), 0, 0, 0, 0, 0, 0);
  }
  /**
   * Adds the quads up to number `end` that the store still contains from the last frame. Returns false if the waiting
   * quads have another target, mode or clip, or if a picture has lost its place in the atlas.
   */
  repeat(source: PictureSource, target: BitmapStore | null, end: int): boolean {
    const { store, count } = this;
    if (!count) this.open(source, target, store.blendMode, store.clip);
    else if (!this.isFor(source, target, store.blendMode, store.clip)) return false;
    if (!store.refreshPictures(count, end)) return false;
    this.isColored ||= store.isColored;
    this.count = end;
    return true;
  }
  /**
   * Returns the store that still contains the quads of a branch from the last frame. Returns null if the quads were
   * replaced, are empty or were clipped.
   */
  find({ batch, start, end, stamp }: DrawnBranch): QuadStore | null {
    const store = this.keptStores[batch];
    if (store?.stamps[start + 1] !== stamp || end > store.drawnCount) return null;
    return store.entries[start + 1] && store.clip.isEmpty() ? store : null;
  }

  // drawing

  /** Draws the waiting quads. Must be called before the pixels of any target are read. */
  flush(): void {
    const { device, store, count, clip } = this;
    if (!count) return;
    store.blendMode = this.blendMode;
    store.clip.__copyFrom(clip);
    store.isColored = this.isColored;
    store.upload(device, count, this.evictions);
    // The batch is closed first, because binding the target may clear its texture, which calls this method again.
    this.count = 0;
    this.isColored = false;
    if (this.index >= 0) this.selectStore(this.index + 1);
    const texture = this.source?.__getTexture();
    if (!texture || !bindTarget(device, this.target, clip)) return;
    bindBlendMode(device, store.blendMode);
    device.setProgram(this.programs.forBatch(store.isColored));
    setConstant(
      device,
      WContext3DProgramType.VERTEX,
      Vertex.TARGET_SCALE,
      2 / device.targetWidth,
      2 / device.targetHeight,
    );
    setConstant(
      device,
      WContext3DProgramType.FRAGMENT,
      Fragment.ATLAS_SCALE,
      1 / texture.__width,
      1 / texture.__height,
    );
    bindTexture(device, 0, texture, true);
    this.draw(1, count);
    this.batchesDrawn++;
  }
  /** Must be called before something is drawn or cleared without the batch. Draws the waiting quads. */
  interrupt(): void {
    this.flush();
    this.interruptions++;
  }
  /** Draws the unit square with the current state of the device. */
  drawSingle(): void {
    this.draw(0, 1);
    this.singlesDrawn++;
  }
  private draw(first: int, count: int): void {
    const shown = debugFlags.renderDebug ? countShownQuads(this, count) : count;
    this.quadsDrawn += count;
    const firstIndex = INDICES_PER_QUAD * Uint16Array.BYTES_PER_ELEMENT * first;
    if (shown) this.device.drawTriangles(this.indexBuffer, firstIndex, 2 * shown);
  }
}
