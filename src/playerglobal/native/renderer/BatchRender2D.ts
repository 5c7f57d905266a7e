import { define, type int, trace } from '../../../kernel/asc';
import { ColorTransform } from '../../geom/ColorTransform';
import { Matrix } from '../../geom/Matrix';
import { Rectangle } from '../../geom/Rectangle';
import type { BitmapStore } from '../bitmap/BitmapStore';
import { BlendMode } from '../format/swf/data/consts/BlendMode';
import { current, debugFlags } from '../now';
import { WContext3DProgramType } from '../renderer3D/enumerations';
import type { WTexture } from '../renderer3D/WTexture';
import type { DynamicAtlasEntry } from './atlas/DynamicAtlasEntry';
import { DynamicAtlasFloatScheme } from './atlas/DynamicAtlasFloatScheme';
import { BitmapKind } from './bitmaps';
import { isColored } from './color';
import { DrawingSheet, type Paint } from './DrawingSheet';
import { type DrawnBranch, Where } from './DrawnBranches';
import { hidesDraw } from './debugViews';
import { Fragment, Lookup, Vertex } from './programs';
import type { PicturePart, PicturePlace, QuadStore } from './QuadBatch';
import { NO_CLIP, WGLRender2D } from './WGLRender2D';

const { VERTEX, FRAGMENT } = WContext3DProgramType;
/** Width in pixels of the border around each picture in the atlas. It repeats the edge pixels of the picture. */
const BORDER = 3;
/**
 * The width and height of the atlas, as a fraction of the largest possible texture. The index is the batch level, a
 * setting of the stage from 0 (no atlas) to 4.
 */
const ATLAS_PARTS = [0, 1 / 4, 1 / 2, 1, 1];
/** The default batch level. The level sets the size of the atlas. */
const HIGH_LEVEL = 3;
/** The largest width and height of the atlas at the batch level `HIGH_LEVEL`, in pixels. Level 4 has no such limit. */
const HIGH_LEVEL_SIDE = 4096;
/**
 * The initial width and height of the atlas in pixels, which is enough for most screens. When the atlas is full, its
 * height grows.
 */
const FIRST_SIDE = 2048;
/**
 * The largest width or height in pixels, including the border, of a picture in an atlas of 4096 × 4096 pixels. In
 * smaller atlases, the limit is proportionally lower.
 */
const LARGEST_PICTURE = 768;

const sPiece = new Rectangle();
const sTile = new Matrix();
const sFill = new Matrix();
const sColor = new ColorTransform();
const UNCHANGED = new ColorTransform();

/**
 * `_versionInAtlas` is the version of a bitmap that the atlas contains. This returns the value that it has instead if
 * `version` was drawn once without the atlas. If the same version is drawn again, it is copied into the atlas.
 */
const drawnOnce = (version: int): int => -2 - version;

/**
 * The renderer of a context. Copies pictures that are drawn repeatedly into an atlas, so that many of them can be drawn
 * with one call. Their quads wait in a batch until something else has to be drawn, cleared or read.
 */
export class BatchRender2D extends WGLRender2D {
  declare __atlas: DynamicAtlasFloatScheme | null;
  __batchLevel: int = HIGH_LEVEL;
  private sheet: DrawingSheet | null = null;
  // the state that all quads of the current batch share
  private batchTarget: BitmapStore | null = null;
  __batchBlendMode: int = BlendMode.NORMAL_1;
  private readonly batchClip = new Rectangle();
  private batchIsColored = false;

  // Beginning and ending a frame
  batchStart(): void {
    this.programs.finish();
    this.__batchEnabled = this.__batchLevel !== 0;
    this.__drawImageCount = this.__drawBatchCount = this.__drawSingleCount = 0;
    this.__renderDebug = debugFlags.renderDebug;
  }
  startFrame(): void {
    this.drawBatch();
    this.__branches.startFrame();
  }
  batchStop(): void {
    this.drawBatch();
    this.__branches.endFrame();
    this.__batchEnabled = false;
    current.stage?.__stats?.draw(this.__drawImageCount, this.__drawBatchCount, this.__drawSingleCount);
  }
  batchLevel(level: int): void {
    this.__batchLevel = level;
  }
  /** Called before a finished frame is copied to the screen: debug views (see `hidesDraw`) mustn't hide that draw. */
  endDebugViews(): void {
    this.__renderDebug = false;
  }
  present(): void {
    this.drawBatch();
    this.device.present();
  }

  // Drawing pictures
  drawImage(
    bitmap: BitmapStore,
    pixelSnapping: boolean,
    smoothing: boolean,
    withProgram: boolean,
    region: Rectangle | null,
    place: PicturePlace | null,
    cell: DynamicAtlasEntry | null,
  ): void {
    const ctx = this.__ctx;
    const isPlain = !withProgram && !ctx.__samp1BD && !ctx.__samp2BD && !this.readsTarget(withProgram);
    if (!this.__batchEnabled || !isPlain || !this.ensureInAtlas(bitmap)) {
      this.drawSingleImage(bitmap, pixelSnapping, smoothing, withProgram, region, Lookup.PLAIN, null);
      return;
    }
    const entry = bitmap._atlasEntry;
    const target = ctx.__renderToBitmapData;
    if (!entry) return;
    if (this.__renderDebug && hidesDraw(this, ctx)) {
      // Counts as an unbatched draw, so that the next frame doesn't reuse the quads of this one, which are incomplete.
      this.__branches.unbatchedDraws++;
      return;
    }
    // `textureOf` draws pending changes of the target. It returns null if the target is disposed.
    if (target && !this.textureOf(target)) return;
    target?.__painted();
    entry.refresh(bitmap._uid);
    this.__drawImageCount++;
    const area = this.setArea(bitmap, region);
    this.openBatch(target, this.blendModeOn(target), this.clipOf(area));
    // Smoothing is passed as true, so that the corners aren't aligned here. The GPU program does that where necessary.
    this.setMatrix(area, pixelSnapping, true);
    const color = ctx.__colorTransform;
    this.batchIsColored ||= isColored(color);
    const u = entry._posX + BORDER + area.x;
    const v = entry._posY + BORDER + area.y;
    const used = cell ?? entry;
    this.quads.add(this.__matrix, u, v, area.width, area.height, color, smoothing, used, used._userData, place);
    if (place) this.__branches.movableQuads++;
    if (!place?.canBeShifted) this.__branches.unshiftable++;
  }
  /** True if the next quads will be batched. Only then can `drawFreeQuad` draw quads that aren't parallelograms. */
  get canDrawFreeQuads(): boolean {
    return this.__batchEnabled && !this.readsTarget(false);
  }
  /** Turns batching on or off. Without this call, it is on only during frames. Returns the previous setting. */
  setBatching(isOn: boolean): boolean {
    const was = this.__batchEnabled;
    this.__batchEnabled = isOn && this.__batchLevel !== 0;
    return was;
  }
  /**
   * Called when `target` stops being the target. Draws the quads that wait for it, unless a frame is being drawn: then
   * the next quad for another target does so (see `openBatch`).
   */
  flushTarget(target: BitmapStore | null): void {
    if (target && target === this.batchTarget && !this.__batchEnabled) this.drawBatch();
  }
  /**
   * Draws a region of a bitmap as a quad of any shape. The matrix places three corners; the bottom right one is at `x`,
   * `y`, in pixels of the target. If `canDrawFreeQuads` is false, the matrix places all four.
   */
  drawFreeQuad(bitmap: BitmapStore, region: Rectangle, x: number, y: number): void {
    const { lastStamp } = this.quads;
    this.drawImage(bitmap, false, true, false, region, null, null);
    if (this.quads.lastStamp !== lastStamp) this.quads.moveBottomRight(x, y);
  }
  /** See `WebGLContext2D.movePictures`. */
  movePictures(
    branch: DrawnBranch,
    parts: readonly PicturePart[],
    world: Matrix,
    color: ColorTransform | null,
    smoothing: boolean,
  ): Where {
    const store = this.quads.find(branch);
    const { start, movableQuads } = branch;
    let quad = start;
    for (let i = 0; i < parts.length; i++) {
      const part = parts[i] as PicturePart;
      if (part.hasAlpha && store?.places[++quad] !== part) return Where.GONE;
    }
    if (quad !== start + movableQuads) return Where.GONE;
    branch.movedInStore = store;
    let where: Where = Where.BESIDE;
    for (; store && quad > start; quad--) {
      if (store.move(quad, world, smoothing, this.__ctx.contextScope)) where = Where.SEEN;
      if (color) this.repaint(store, quad, color);
    }
    return where;
  }
  private repaint(store: QuadStore, quad: int, color: ColorTransform): void {
    const own = store.places[quad]?.colorTransform;
    sColor.__copyFrom(color);
    if (own) sColor.__concat(own);
    store.setColor(quad, sColor);
    store.isColored = true;
  }
  shiftBranches(first: DrawnBranch, last: DrawnBranch, dx: number, dy: number): Where {
    const store = this.quads.find(first);
    if (!store || (first !== last && this.quads.find(last) !== store)) return Where.GONE;
    return store.shift(first.start + 1, last.end, dx, dy, this.__ctx.contextScope) ? Where.SEEN : Where.BESIDE;
  }
  /** Prepares the batch for a quad with this state. Draws the waiting quads first if their state is different. */
  private openBatch(target: BitmapStore | null, mode: int, clip: Rectangle): void {
    const quads = this.quads;
    const isSame =
      this.batchTarget === target && this.__batchBlendMode === mode && this.batchClip.__equals(clip) && !quads.isFull;
    if (quads.count && isSame) return;
    this.drawBatch();
    this.batchTarget = target;
    this.__batchBlendMode = mode;
    this.batchClip.__copyFrom(clip);
  }
  /**
   * Adds the quads that these branches drew in the last frame to the current batch. Returns false if the quads are
   * lost, or if the state of the batch doesn't suit them.
   */
  repeatBranches(first: DrawnBranch, last: DrawnBranch): boolean {
    const quads = this.quads;
    if (this.__renderDebug || !this.__batchEnabled || !this.__branches.isInPlace(first, last)) return false;
    const { blendMode, clip, isColored } = quads.store;
    if (!quads.count) {
      this.batchTarget = this.__ctx.__renderToBitmapData;
      this.__batchBlendMode = blendMode;
      this.batchClip.__copyFrom(clip);
    } else if (this.__batchBlendMode !== blendMode || !this.batchClip.__equals(clip)) return false;
    if (!quads.store.refreshPictures(quads.count, last.end)) return false;
    this.batchIsColored ||= isColored;
    this.__drawImageCount += last.end - quads.count;
    quads.count = last.end;
    return true;
  }
  drawBatch(): void {
    const quads = this.quads;
    const { count } = quads;
    if (!count) return;
    // The batch is closed first, because binding the target may clear its texture, which calls this method again.
    const isColored = this.batchIsColored;
    this.batchIsColored = false;
    quads.store.blendMode = this.__batchBlendMode;
    quads.store.clip.__copyFrom(this.batchClip);
    quads.store.isColored = isColored;
    quads.upload();
    this.__drawBatchCount++;
    const device = this.device;
    const source = this.getBatchTexture();
    if (!source || !this.bindTarget(this.batchTarget, this.batchClip)) return;
    this.bindBlendMode(this.__batchBlendMode);
    device.setProgram(this.programs.forBatch(isColored));
    this.setPair(VERTEX, Vertex.TARGET_SCALE, 2 / device.targetWidth, 2 / device.targetHeight);
    this.setPair(FRAGMENT, Fragment.ATLAS_SCALE, 1 / source.__width, 1 / source.__height);
    this.bindTexture(0, source, true);
    quads.draw(count);
  }
  /**
   * Returns the texture for the waiting quads: the atlas, or that of the drawing sheet if the quads copy new drawings
   * from there into the atlas.
   */
  private getBatchTexture(): WTexture | null {
    const atlas = this.__atlas?._sysBitmapData;
    if (!atlas) return null;
    return this.sheet && this.batchTarget === atlas ? this.sheet.take() : this.textureOf(atlas);
  }

  // Copying pictures into the atlas
  /** Copies a bitmap into the atlas before the frame that draws it, unless the bitmap changes in each frame. */
  prepareImage(bitmap: BitmapStore): void {
    if (bitmap._type === BitmapKind.BUFFER || !this.textureOf(bitmap)) return;
    this.clearLostEntry(bitmap);
    const { _versionInAtlas: drawn, _version } = bitmap;
    const isUnchanged = drawn < -1 ? drawn === drawnOnce(_version) : current.frame - bitmap._atlasFrame > 1;
    if (drawn !== _version && isUnchanged) this.addImageToAtlas(bitmap, false);
  }
  /** Resets the atlas entry of a bitmap if the atlas has given that entry to another bitmap. */
  private clearLostEntry(bitmap: BitmapStore): void {
    if (!bitmap._atlasEntry || bitmap._atlasEntry.verify(bitmap._uid)) return;
    bitmap._atlasEntry = null;
    bitmap._versionInAtlas = -1;
  }
  /** Returns true if the bitmap is in the atlas. Copies it there if it is drawn unchanged for the second time. */
  private ensureInAtlas(bitmap: BitmapStore): boolean {
    if (bitmap._type === BitmapKind.BUFFER) return false;
    this.clearLostEntry(bitmap);
    if (bitmap.__isInAtlas()) return true;
    if (bitmap._updatedInFrame === current.frame) return false;
    if (bitmap._versionInAtlas === drawnOnce(bitmap._version)) return this.addImageToAtlas(bitmap, false);
    if (this.textureOf(bitmap)) bitmap._versionInAtlas = drawnOnce(bitmap._version);
    return false;
  }
  /** See `WebGLContext2D.addImageToAtlas`. */
  addImageToAtlas(bitmap: BitmapStore, undeletable: boolean): boolean {
    const entry = this.textureOf(bitmap) && this.reserveEntry(bitmap, undeletable);
    if (!entry || !this.__atlas) return false;
    bitmap._versionInAtlas = bitmap._version;
    bitmap._atlasFrame = current.frame;
    const width = bitmap.__usedWidth;
    const height = bitmap.__usedHeight;
    const ctx = this.__ctx;
    ctx.saveAndReset().setRenderToBitmapData(this.__atlas._sysBitmapData).blendMode(BlendMode.DISABLED);
    ctx.translate(entry._posX, entry._posY);
    sTile.__setTo(width, 0, 0, height, BORDER, BORDER);
    sFill.__setTo(width + 2 * BORDER, 0, 0, height + 2 * BORDER, 0, 0);
    ctx.drawClamp(bitmap, false, false, sTile, sFill);
    ctx.restore();
    return true;
  }
  /** Reserves a place in the atlas for a bitmap and its border. Returns null if there is no room. */
  private reserveEntry(bitmap: BitmapStore, undeletable: boolean): DynamicAtlasEntry | null {
    this.__atlas ??= this.createAtlas();
    const width = bitmap.__usedWidth + 2 * BORDER;
    const height = bitmap.__usedHeight + 2 * BORDER;
    const { __atlas: atlas } = this;
    if (!atlas) return null;
    let entry = atlas.selectPos(width, height, bitmap._uid, bitmap._atlasEntry);
    if (!entry && this.growAtlas(atlas, width, height)) entry = atlas.selectPos(width, height, bitmap._uid, null);
    if (!entry) return null;
    entry._undel = undeletable;
    bitmap._atlasEntry = entry;
    bitmap.__startListeningDispose(this.freeEntry);
    return entry;
  }
  /** Makes the atlas higher. Returns false if it can't grow, or the picture is too large in any case. */
  private growAtlas(atlas: DynamicAtlasFloatScheme, width: int, height: int): boolean {
    const side = this.atlasSide();
    if (atlas._wh >= side || Math.max(width, height) > atlas._maxFragmentWH) return false;
    this.drawBatch();
    const old = atlas._sysBitmapData;
    atlas.grow(side / 8);
    const ctx = this.__ctx;
    ctx.saveAndReset().setRenderToBitmapData(atlas._sysBitmapData).blendMode(BlendMode.DISABLED);
    this.drawSingleImage(old, false, false, false, null, Lookup.PLAIN, null);
    ctx.restore();
    old._texture?.dispose(); // the texture isn't cached for reuse, because no other bitmap is as large
    old._texture = null;
    old.dispose();
    return true;
  }
  private readonly freeEntry = (bitmap: BitmapStore): void => this.__atlas?.freePos(bitmap._uid, bitmap._atlasEntry);
  /**
   * See `WebGLContext2D.drawInAtlas`. Draws on the sheet and adds a quad that later copies the drawing into the atlas.
   */
  drawInAtlas(bitmap: BitmapStore, paint: Paint): boolean {
    const width = bitmap.__usedWidth + 2 * BORDER;
    const height = bitmap.__usedHeight + 2 * BORDER;
    const entry = DrawingSheet.fits(width, height) ? this.reserveEntry(bitmap, true) : null;
    if (!entry || !this.__atlas) return false;
    this.sheet ??= new DrawingSheet(this.device);
    if (!this.sheet.findRoom(width, height)) this.drawBatch();
    const atlas = this.__atlas._sysBitmapData;
    this.textureOf(atlas); // draws pending changes of the atlas first
    atlas.__painted();
    this.openBatch(atlas, BlendMode.DISABLED, NO_CLIP);
    const { x, y } = this.sheet;
    const place = this.__matrix.__setTo(width, 0, 0, height, entry._posX, entry._posY);
    this.quads.add(place, x, y, width, height, UNCHANGED, false, entry, entry._userData, null);
    this.sheet.draw(width, height, BORDER, paint);
    return true;
  }
  drawFromAtlas(bitmap: BitmapStore): void {
    const entry = bitmap._atlasEntry;
    if (!this.__atlas || !entry?.verify(bitmap._uid)) return;
    entry._undel = false;
    sPiece.__setTo(entry._posX + BORDER, entry._posY + BORDER, bitmap.__usedWidth, bitmap.__usedHeight);
    this.drawSingleImage(this.__atlas._sysBitmapData, false, false, false, sPiece, Lookup.PLAIN, null);
  }
  updateImageInAtlas(bitmap: BitmapStore, { x, y, width, height }: Rectangle): void {
    const entry = bitmap._atlasEntry;
    if (!this.__atlas || !entry?.verify(bitmap._uid)) return;
    const ctx = this.__ctx;
    ctx.saveAndReset().setRenderToBitmapData(this.__atlas._sysBitmapData).blendMode(BlendMode.DISABLED);
    ctx.translate(entry._posX + BORDER + x, entry._posY + BORDER + y);
    sPiece.__setTo(x, y, width, height);
    this.drawSingleImage(bitmap, false, false, false, sPiece, Lookup.PLAIN, null);
    ctx.restore();
    bitmap._versionInAtlas = bitmap._version;
  }
  largestInAtlas(): int {
    return Math.max((this.atlasSide() / HIGH_LEVEL_SIDE) * LARGEST_PICTURE - 2 * BORDER, 0);
  }
  private atlasSide(): int {
    const side = this.device.maxTextureWidth * (ATLAS_PARTS[this.__batchLevel] ?? 1);
    return this.__batchLevel === HIGH_LEVEL ? Math.min(side, HIGH_LEVEL_SIDE) : side;
  }
  private createAtlas(): DynamicAtlasFloatScheme | null {
    const side = this.atlasSide();
    if (!side) return null;
    const largestPicture = this.largestInAtlas() + 2 * BORDER;
    const { maxTextureWidth } = this.device;
    trace(
      `[Render] maxWH: ${maxTextureWidth}, atlasWH: ${side}, fragmetMaxWH: ${largestPicture}, level: ${this.__batchLevel}`,
    );
    return new DynamicAtlasFloatScheme(0, Math.min(side, FIRST_SIDE), largestPicture);
  }
  static {
    define(this, 'flash.__native.renderer.webgl::BatchRender2D', { plain: true });
  }
}
