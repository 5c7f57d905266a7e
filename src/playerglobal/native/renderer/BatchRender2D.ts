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
import { Fragment, Vertex } from './programs';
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
 * The part of the drawing context that draws pictures. Copies those that are drawn repeatedly into an atlas, so that
 * many of them can be drawn with one call. Their quads wait in a batch until something else has to be drawn, cleared or
 * read.
 */
export abstract class BatchRender2D extends WGLRender2D {
  declare __atlas: DynamicAtlasFloatScheme | null;
  __batchLevel: int = HIGH_LEVEL;
  private sheet: DrawingSheet | null = null;
  // the state that all quads of the current batch share
  private batchTarget: BitmapStore | null = null;
  __batchBlendMode: int = BlendMode.NORMAL_1;
  private readonly batchClip = new Rectangle();
  private batchIsColored = false;

  // A frame calls batchStart, enter, save, clear or fill, draws, restore, batchStop and present, in this order.
  // A frame without changes calls only batchStart and batchStop.
  batchStart(): void {
    this.programs.finish();
    this.__batchEnabled = this.__batchLevel !== 0;
    this.__drawImageCount = this.__drawBatchCount = this.__drawSingleCount = 0;
    this.__renderDebug = debugFlags.renderDebug;
  }
  batchStop(): void {
    this.flush();
    this.__branches.endFrame();
    this.__batchEnabled = false;
    current.stage?.__stats?.draw(this.__drawImageCount, this.__drawBatchCount, this.__drawSingleCount);
  }
  /**
   * Sets the size of the atlas: 1 (a quarter of the largest texture width) to 4 (all of it). 0: no atlas, no batches.
   */
  batchLevel(level: int): void {
    this.__batchLevel = level;
  }

  // Drawing pictures
  /** Draws the bitmap, or a region of it in bitmap pixels. Its top left corner is the origin of the current matrix. */
  drawImage(
    bitmap: BitmapStore,
    pixelSnapping: boolean, // rounds the position to whole pixels
    smoothing: boolean,
    withProgram: boolean, // draws with the custom program, which may read more bitmaps: see `setProgram`
    region: Rectangle | null = null,
    place: PicturePlace | null = null, // allows `movePictures` to move the picture later
    cell: DynamicAtlasEntry | null = null, // if the bitmap is an atlas: the entry of the picture that is drawn from it
  ): void {
    const isPlain = !withProgram && !this.__samp1BD && !this.__samp2BD && !this.readsTarget(withProgram);
    const entry = this.__batchEnabled && isPlain ? this.findEntry(bitmap) : null;
    if (!entry) {
      this.__drawSingleImage(bitmap, pixelSnapping, smoothing, withProgram, region);
      return;
    }
    const target = this.__renderToBitmapData;
    if (this.__renderDebug && hidesDraw(this)) {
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
    this.setQuad(area, pixelSnapping, true);
    const color = this.__colorTransform;
    this.batchIsColored ||= isColored(color);
    const u = entry._posX + BORDER + area.x;
    const v = entry._posY + BORDER + area.y;
    this.quads.add(this.quad, u, v, area.width, area.height, color, smoothing, cell ?? entry, place);
    if (place) this.__branches.movableQuads++;
    if (!place?.canBeShifted) this.__branches.unshiftable++;
  }
  /** True if the next quads will be batched. Only then can `drawFreeQuad` draw quads that aren't parallelograms. */
  protected get canDrawFreeQuads(): boolean {
    return this.__batchEnabled && !this.readsTarget(false);
  }
  /** Turns batching on or off. Without this call, it is on only during frames. Returns the previous setting. */
  protected setBatching(isOn: boolean): boolean {
    const was = this.__batchEnabled;
    this.__batchEnabled = isOn && this.__batchLevel !== 0;
    return was;
  }
  /**
   * Called when `target` stops being the target. Draws the quads that wait for it, unless a frame is being drawn: then
   * the next quad for another target does so (see `openBatch`).
   */
  protected override leaveTarget(target: BitmapStore | null): void {
    if (target && target === this.batchTarget && !this.__batchEnabled) this.flush();
  }
  /**
   * Draws a region of a bitmap as a quad of any shape. The matrix places three corners; the bottom right one is at `x`,
   * `y`, in pixels of the target. If `canDrawFreeQuads` is false, the matrix places all four.
   */
  protected drawFreeQuad(bitmap: BitmapStore, region: Rectangle, x: number, y: number): void {
    const { lastStamp } = this.quads;
    this.drawImage(bitmap, false, true, false, region);
    if (this.quads.lastStamp !== lastStamp) this.quads.moveBottomRight(x, y);
  }
  /** Prepares the batch for a quad with this state. Draws the waiting quads first if their state is different. */
  private openBatch(target: BitmapStore | null, mode: int, clip: Rectangle): void {
    const quads = this.quads;
    const isSame =
      this.batchTarget === target && this.__batchBlendMode === mode && this.batchClip.__equals(clip) && !quads.isFull;
    if (quads.count && isSame) return;
    this.flush();
    this.batchTarget = target;
    this.__batchBlendMode = mode;
    this.batchClip.__copyFrom(clip);
  }
  override flush(): void {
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

  // Reusing quads of the last frame, for whole branches of the display tree: objects with all of their descendants
  /**
   * Draws neighbouring branches, from `first` to `last`, by adding their quads of the last frame to the current batch.
   * Returns false if the quads are lost, or if the state of the batch doesn't suit them: then the caller has to draw the
   * objects.
   */
  repeatBranches(first: DrawnBranch | null, last: DrawnBranch | null): boolean {
    const quads = this.quads;
    if (!first || !last || !this.__isFrame()) return false;
    if (this.__renderDebug || !this.__batchEnabled || !this.__branches.isInPlace(first, last)) return false;
    const { blendMode, clip, isColored } = quads.store;
    if (!quads.count) {
      this.batchTarget = this.__renderToBitmapData;
      this.__batchBlendMode = blendMode;
      this.batchClip.__copyFrom(clip);
    } else if (this.__batchBlendMode !== blendMode || !this.batchClip.__equals(clip)) return false;
    if (!quads.store.refreshPictures(quads.count, last.end)) return false;
    this.batchIsColored ||= isColored;
    this.__drawImageCount += last.end - quads.count;
    quads.count = last.end;
    return true;
  }
  /**
   * Called before a frame: moves the quads that an object itself (without children) drew in the last frame. `parts`:
   * everything that the object drew, in the same order. `color`: its new colour transform, or null if that is
   * unchanged. Returns where the quads are then.
   */
  movePictures(
    branch: DrawnBranch | null,
    parts: readonly PicturePart[],
    world: Matrix,
    color: ColorTransform | null,
    smoothing: boolean,
  ): Where {
    if (!branch || !this.canMovePictures()) return Where.GONE;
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
      if (store.move(quad, world, smoothing, this.contextScope)) where = Where.SEEN;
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
  /** Returns false while drawing into a bitmap. The quads of the last frame mustn't be changed then. */
  canMovePictures(): boolean {
    return !this.__renderToBitmapData;
  }
  /**
   * Called before a frame: shifts the quads that neighbouring branches, from `first` to `last`, drew in the last frame,
   * by pixels of the target. Returns whether any of them is on the canvas then.
   */
  shiftBranches(first: DrawnBranch | null, last: DrawnBranch | null, dx: number, dy: number): Where {
    if (!first || !last || !this.canMovePictures()) return Where.GONE;
    const store = this.quads.find(first);
    if (!store || (first !== last && this.quads.find(last) !== store)) return Where.GONE;
    return store.shift(first.start + 1, last.end, dx, dy, this.contextScope) ? Where.SEEN : Where.BESIDE;
  }
  /**
   * Called while an object is drawn for which `shiftBranches` isn't enough when an ancestor moves. Sets `standsAlone`
   * for it and for all ancestors.
   */
  standAlone(): void {
    this.__branches.unshiftable++;
  }
  /**
   * Begins a branch: an object with its descendants, which are drawn next. Call this before `save`. `mustRedraw`: true
   * if none of their quads of the last frame may be reused, because the object was hidden or had other colours.
   */
  startBranch(mustRedraw: boolean): void {
    this.__branches.start(mustRedraw || !this.__isFrame());
  }
  /**
   * Closes the branch. Call this after `restore`. `old`: what this method returned for the branch in the last frame.
   * Returns null if the quads of the branch can't be reused.
   */
  endBranch(old: DrawnBranch | null): DrawnBranch | null {
    return this.__branches.end(old, this.__isFrame());
  }

  // Copying pictures into the atlas
  /**
   * Called before a frame that draws the bitmap. Copies it into the atlas in advance, because doing this during the
   * frame would interrupt a batch.
   */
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
  /**
   * Returns the place of a bitmap in the atlas, or null if it isn't there. Copies it there if it is drawn unchanged for
   * the second time.
   */
  private findEntry(bitmap: BitmapStore): DynamicAtlasEntry | null {
    if (bitmap._type === BitmapKind.BUFFER) return null;
    this.clearLostEntry(bitmap);
    if (bitmap.__isInAtlas()) return bitmap._atlasEntry;
    if (bitmap._updatedInFrame === current.frame) return null;
    if (bitmap._versionInAtlas === drawnOnce(bitmap._version))
      return this.addImageToAtlas(bitmap, false) ? bitmap._atlasEntry : null;
    if (this.textureOf(bitmap)) bitmap._versionInAtlas = drawnOnce(bitmap._version);
    return null;
  }
  /** Copies the bitmap into the atlas. Returns false if there is no room. `undeletable`: stays there even if unused. */
  addImageToAtlas(bitmap: BitmapStore, undeletable: boolean): boolean {
    const entry = this.textureOf(bitmap) && this.reserveEntry(bitmap, undeletable);
    if (!entry || !this.__atlas) return false;
    bitmap._versionInAtlas = bitmap._version;
    bitmap._atlasFrame = current.frame;
    const width = bitmap.__usedWidth;
    const height = bitmap.__usedHeight;
    this.saveAndReset().setRenderToBitmapData(this.__atlas._sysBitmapData).blendMode(BlendMode.DISABLED);
    this.translate(entry._posX, entry._posY);
    sTile.__setTo(width, 0, 0, height, BORDER, BORDER);
    sFill.__setTo(width + 2 * BORDER, 0, 0, height + 2 * BORDER, 0, 0);
    this.drawClamp(bitmap, false, false, sTile, sFill);
    this.restore();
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
    this.flush();
    const old = atlas._sysBitmapData;
    atlas.grow(side / 8);
    this.saveAndReset().setRenderToBitmapData(atlas._sysBitmapData).blendMode(BlendMode.DISABLED);
    this.__drawSingleImage(old, false, false, false);
    this.restore();
    old._texture?.dispose(); // the texture isn't cached for reuse, because no other bitmap is as large
    old._texture = null;
    old.dispose();
    return true;
  }
  private readonly freeEntry = (bitmap: BitmapStore): void => this.__atlas?.freePos(bitmap._uid, bitmap._atlasEntry);
  /**
   * Draws a picture directly into the atlas, so that `bitmap` needs no texture of its own. `paint` renders it on a 2D
   * canvas that it shares with other pictures, which are uploaded together. Returns false if the atlas has no room.
   */
  drawInAtlas(bitmap: BitmapStore, paint: Paint): boolean {
    const width = bitmap.__usedWidth + 2 * BORDER;
    const height = bitmap.__usedHeight + 2 * BORDER;
    const entry = DrawingSheet.fits(width, height) ? this.reserveEntry(bitmap, true) : null;
    if (!entry || !this.__atlas) return false;
    this.sheet ??= new DrawingSheet(this.device);
    if (!this.sheet.findRoom(width, height)) this.flush();
    const atlas = this.__atlas._sysBitmapData;
    this.textureOf(atlas); // draws pending changes of the atlas first
    atlas.__painted();
    this.openBatch(atlas, BlendMode.DISABLED, NO_CLIP);
    const { x, y } = this.sheet;
    const place = this.quad.__setTo(width, 0, 0, height, entry._posX, entry._posY);
    this.quads.add(place, x, y, width, height, UNCHANGED, false, entry, null);
    this.sheet.draw(width, height, BORDER, paint);
    return true;
  }
  /**
   * Draws a picture that `drawInAtlas` has rendered, with its top left corner at the origin of the current matrix. From
   * now on, the atlas may give the picture's place to others.
   */
  drawFromAtlas(bitmap: BitmapStore): void {
    const entry = bitmap._atlasEntry;
    if (!this.__atlas || !entry?.verify(bitmap._uid)) return;
    entry._undel = false;
    sPiece.__setTo(entry._posX + BORDER, entry._posY + BORDER, bitmap.__usedWidth, bitmap.__usedHeight);
    this.__drawSingleImage(this.__atlas._sysBitmapData, false, false, false, sPiece);
  }
  /** Copies a changed piece of the bitmap, in bitmap pixels, to its place in the atlas. */
  updateImageInAtlas(bitmap: BitmapStore, { x, y, width, height }: Rectangle): void {
    const entry = bitmap._atlasEntry;
    if (!this.__atlas || !entry?.verify(bitmap._uid)) return;
    this.saveAndReset().setRenderToBitmapData(this.__atlas._sysBitmapData).blendMode(BlendMode.DISABLED);
    this.translate(entry._posX + BORDER + x, entry._posY + BORDER + y);
    sPiece.__setTo(x, y, width, height);
    this.__drawSingleImage(bitmap, false, false, false, sPiece);
    this.restore();
    bitmap._versionInAtlas = bitmap._version;
  }
  /** Returns the greatest width and height, in pixels, that a picture may have to fit into the atlas. */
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
