import { type int, trace } from '../../../kernel/asc';
import { ColorTransform } from '../../geom/ColorTransform';
import { Matrix } from '../../geom/Matrix';
import { Rectangle } from '../../geom/Rectangle';
import { BitmapStore } from '../bitmap/BitmapStore';
import { current } from '../now';
import type { WContext3D } from '../renderer3D/WContext3D';
import type { DynamicAtlasEntry } from './atlas/DynamicAtlasEntry';
import { DynamicAtlasFloatScheme } from './atlas/DynamicAtlasFloatScheme';
import { BlendMode } from './BlendMode';
import { DrawingSheet, type Paint } from './DrawingSheet';
import { NO_CLIP } from './placement';
import type { QuadBatch } from './QuadBatch';
import type { WebGLContext2D } from './WebGLContext2D';

/** Width in pixels of the border around each picture in the atlas. It repeats the edge pixels of the picture. */
const BORDER = 3;
/** The width and height of the atlas, as a fraction of the largest possible texture. The index is `PictureAtlas.level`. */
const ATLAS_PARTS = [0, 1 / 4, 1 / 2, 1, 1];
/** The default level. */
const HIGH_LEVEL = 3;
/** The largest width and height of the atlas at the level `HIGH_LEVEL`, in pixels. Level 4 has no such limit. */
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

const UNCHANGED = new ColorTransform();
const piece = new Rectangle();
const tile = new Matrix();
const fill = new Matrix();

/**
 * A large bitmap with copies of all pictures that are drawn repeatedly, so that many of them can be drawn with one
 * call.
 */
export class PictureAtlas {
  /** The size of the atlas: 1 (a quarter of the largest texture width) to 4 (all of it). 0: no atlas, no batches. */
  level: int = HIGH_LEVEL;
  /** The bitmap that contains the pictures. Null until the first one is copied. */
  bitmap: BitmapStore | null = null;
  private places: DynamicAtlasFloatScheme | null = null;
  private sheet: DrawingSheet | null = null;
  constructor(
    private readonly device: WContext3D,
    private readonly batch: QuadBatch,
  ) {}

  /**
   * Returns the place of a bitmap in the atlas, or null if it isn't there. Copies it there if it is drawn unchanged for
   * the second time.
   */
  find(bitmap: BitmapStore): DynamicAtlasEntry | null {
    clearLostEntry(bitmap);
    const copy = bitmap.__atlasCopy;
    if (bitmap.__isInAtlas()) return copy.entry;
    if (bitmap._updatedInFrame === current.frame) return null;
    if (copy.drawnVersion === bitmap._version) return this.add(bitmap, false) ? copy.entry : null;
    if (bitmap.__getTexture()) copy.drawnVersion = bitmap._version;
    return null;
  }
  /** Moves an area of a bitmap from the coordinates of the bitmap to those of the atlas. */
  static locate(area: Rectangle, { _posX, _posY }: DynamicAtlasEntry): Rectangle {
    return area.__offset(_posX + BORDER, _posY + BORDER);
  }
  /**
   * Called before a frame that draws the bitmap. Copies it into the atlas in advance, because doing this during the
   * frame would interrupt a batch.
   */
  prepare(bitmap: BitmapStore): void {
    if (!bitmap.__getTexture()) return;
    clearLostEntry(bitmap);
    const { drawnVersion, frame } = bitmap.__atlasCopy;
    const isUnchanged = drawnVersion < 0 ? current.frame - frame > 1 : drawnVersion === bitmap._version;
    if (isUnchanged && !bitmap.__isInAtlas()) this.add(bitmap, false);
  }
  /** Copies the bitmap into the atlas. Returns false if there is no room. `undeletable`: stays there even if unused. */
  add(bitmap: BitmapStore, undeletable: boolean): boolean {
    const entry = bitmap.__getTexture() && this.reserve(bitmap, undeletable);
    if (!entry) return false;
    const copy = bitmap.__atlasCopy;
    copy.version = bitmap._version;
    copy.drawnVersion = -1;
    copy.frame = current.frame;
    this.copy(bitmap, entry, NO_CLIP);
    return true;
  }
  /** Copies a changed piece of the bitmap, in bitmap pixels, to its place in the atlas. */
  update(bitmap: BitmapStore, changed: Rectangle): void {
    const { entry } = bitmap.__atlasCopy;
    if (!entry?.verify(bitmap._uid)) return;
    this.copy(bitmap, entry, PictureAtlas.locate(piece.__copyFrom(changed), entry));
    bitmap.__atlasCopy.version = bitmap._version;
  }
  private copy(bitmap: BitmapStore, entry: DynamicAtlasEntry, clip: Rectangle): void {
    const { _width: width, _height: height } = bitmap;
    tile.__setTo(width, 0, 0, height, BORDER, BORDER);
    fill.__setTo(width + 2 * BORDER, 0, 0, height + 2 * BORDER, 0, 0);
    this.bitmap?.__paint((ctx) => {
      ctx.blendMode(BlendMode.DISABLED).clipRect(clip).translate(entry._posX, entry._posY);
      ctx.drawClamp(bitmap, false, tile, fill);
    });
  }
  /** Reserves a place for a bitmap and its border. Returns null if there is no room. */
  private reserve(bitmap: BitmapStore, undeletable: boolean): DynamicAtlasEntry | null {
    this.places ??= this.create();
    const { places } = this;
    const width = bitmap._width + 2 * BORDER;
    const height = bitmap._height + 2 * BORDER;
    if (!places) return null;
    let entry = places.selectPos(width, height, bitmap._uid, bitmap.__atlasCopy.entry);
    if (!entry && this.grow(places, width, height)) entry = places.selectPos(width, height, bitmap._uid, null);
    if (!entry) return null;
    entry._undel = undeletable;
    bitmap.__atlasCopy.entry = entry;
    return entry;
  }
  /** Frees the place of a bitmap that is disposed of. */
  free(bitmap: BitmapStore): void {
    this.places?.freePos(bitmap._uid, bitmap.__atlasCopy.entry);
  }

  // drawings, which are rendered on 2D canvases
  /**
   * Draws a picture directly into the atlas, so that `bitmap` needs no texture of its own. `paint` renders it on a 2D
   * canvas that it shares with other pictures, which are uploaded together. Returns false if the atlas has no room.
   */
  rasterise(bitmap: BitmapStore, paint: Paint): boolean {
    const width = bitmap._width + 2 * BORDER;
    const height = bitmap._height + 2 * BORDER;
    const entry = DrawingSheet.fits(width, height) ? this.reserve(bitmap, true) : null;
    const atlas = this.bitmap;
    if (!entry || !atlas) return false;
    this.sheet ??= new DrawingSheet(this.device);
    const { sheet, batch } = this;
    if (!sheet.findRoom(width, height)) batch.flush();
    atlas.__getTexture(); // draws pending changes of the atlas first
    atlas.__painted();
    batch.open(sheet, atlas, BlendMode.DISABLED, NO_CLIP);
    fill.__setTo(width, 0, 0, height, entry._posX, entry._posY);
    batch.add(fill, piece.__setTo(sheet.x, sheet.y, width, height), UNCHANGED, false, entry, null);
    sheet.draw(width, height, BORDER, paint);
    bitmap.__atlasCopy.version = bitmap._version;
    return true;
  }
  /**
   * Draws a picture that `rasterise` has rendered, with its top left corner at the origin of the current matrix. From
   * now on, the atlas may give the picture's place to others.
   */
  drawRasterised(ctx: WebGLContext2D, bitmap: BitmapStore): void {
    const { entry } = bitmap.__atlasCopy;
    if (!this.bitmap || !entry?.verify(bitmap._uid)) return;
    entry._undel = false;
    piece.__setTo(0, 0, bitmap._width, bitmap._height);
    ctx.single.draw(this.bitmap, false, PictureAtlas.locate(piece, entry));
  }

  // the size
  /** Returns the greatest width and height, in pixels, that a picture may have to fit into the atlas. */
  getLargestPicture(): int {
    return Math.max((this.getLargestSide() / HIGH_LEVEL_SIDE) * LARGEST_PICTURE - 2 * BORDER, 0);
  }
  private getLargestSide(): int {
    const side = this.device.maxTextureWidth * (ATLAS_PARTS[this.level] ?? 1);
    return this.level === HIGH_LEVEL ? Math.min(side, HIGH_LEVEL_SIDE) : side;
  }
  private create(): DynamicAtlasFloatScheme | null {
    const side = this.getLargestSide();
    if (!side) return null;
    const largestPicture = this.getLargestPicture() + 2 * BORDER;
    const { maxTextureWidth } = this.device;
    trace(
      `[Render] maxWH: ${maxTextureWidth}, atlasWH: ${side}, fragmetMaxWH: ${largestPicture}, level: ${this.level}`,
    );
    const places = new DynamicAtlasFloatScheme(Math.min(side, FIRST_SIDE), largestPicture);
    this.bitmap = new BitmapStore(places._width, places._height);
    return places;
  }
  /** Makes the atlas higher. Returns false if it can't grow, or the picture is too large in any case. */
  private grow(places: DynamicAtlasFloatScheme, width: int, height: int): boolean {
    const side = this.getLargestSide();
    if (places._height >= side || Math.max(width, height) > places._maxFragmentWH) return false;
    this.batch.flush();
    places.grow(side / 8);
    const old = this.bitmap!;
    this.bitmap = new BitmapStore(places._width, places._height);
    this.bitmap.__paint((ctx) => ctx.blendMode(BlendMode.DISABLED).single.draw(old, false));
    old.__disposeWithTexture(); // the texture isn't cached for reuse, because no other bitmap is as large
    return true;
  }
}

/** Resets the atlas entry of a bitmap if the atlas has given that entry to another bitmap. */
function clearLostEntry(bitmap: BitmapStore): void {
  const copy = bitmap.__atlasCopy;
  if (!copy.entry || copy.entry.verify(bitmap._uid)) return;
  copy.entry = null;
  copy.version = copy.drawnVersion = -1;
}
