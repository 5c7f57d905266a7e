// Draws the rasters of vector drawings. A raster is drawn again when its scale or rotation no longer suits the object.
// How drawings share their rasters, and how long these live, is in `RasterHolder.ts`.

import { RenderingMode } from '../../display/enumerations';
import type { Graphics } from '../../display/Graphics';
import { Matrix, type ReadonlyMatrix } from '../../geom/Matrix';
import { Rectangle } from '../../geom/Rectangle';
import { type BitmapStore, reuseBitmap } from '../bitmap/BitmapStore';
import { current, debugFlags } from '../now';
import type { Drawing } from '../renderer/Drawing';
import type { BitmapPart } from '../renderer/raster/BitmapPart';
import { isSeen, Raster } from '../renderer/raster/Raster';
import { getStretch } from '../renderer/raster/SlicedBitmapPart';
import { SlicedRaster } from '../renderer/raster/SlicedRaster';
import { simplify } from '../renderer/raster/simplify';
import { addDebugMarkers, MARKS_OF_DRAWING } from './cacheMarkers';
import { isTooLarge, revealClearFills, TOO_LARGE_TINT } from './costlyDrawings';
import type { DisplayObjectInternal } from './DisplayObjectInternal';
import { addCachedObject } from './idleCaches';
import { keepEarly, reserveEarly } from './RasterHolder';

/**
 * The width of the margin around the visible part of a drawing that a clipped raster also contains, in pixels. Without
 * it, each movement of the object would require a new raster.
 */
const CLIP_MARGIN = 32;
/**
 * Drawings whose area is less than this share of the canvas aren't clipped. They may soon be completely visible, for
 * example while a panel slides in.
 */
const UNCLIPPED_SHARE = 0.5;
/**
 * A raster is clipped only if its area, the visible part with its margin, is at most this share of the drawing's area.
 */
const CLIPPED_SHARE = 0.8;
/**
 * In the areas that `clip` returns, edges on sides without clipping are this far from the origin, in pixels.
 */
const FAR = 1e9;

const linear = new Matrix();
const box = new Rectangle();

/**
 * Returns the resolution of the raster that the drawing needs under this matrix, as a share of that of the canvas, or 0
 * if the drawing is too small to be seen. `stretch`: the result of `getStretch`.
 */
function getQuality(drawing: Drawing, world: Matrix, stretch: ReadonlyMatrix | null): number {
  const { width, height } = drawing.getBounds(box.__identity(), linear.__copyFrom(world, false));
  if (!isSeen(box)) return 0;
  const quality = Raster.calcQualityScale(width, height);
  if (!stretch) return quality;
  const { a, d } = stretch;
  return quality * Math.max(world.__getAbsoluteScaleX() / Math.abs(a), world.__getAbsoluteScaleY() / Math.abs(d));
}

/**
 * Returns the raster of `g` if it can still be used under this matrix, else null. Never draws a new one. `view`: see
 * `getRaster`.
 */
export function getDrawnRaster(
  g: Graphics,
  object: DisplayObjectInternal,
  world: Matrix,
  view: Rectangle,
): Raster | null {
  const holder = g.__holder;
  const { raster } = holder;
  if (!raster || holder.isMask || holder.isStale || world.__isSingular()) return null;
  if (!raster.__differs(world)) return raster.contains(view, world) ? raster : null;
  const stretch = getStretch(object);
  const quality = getQuality(g.__drawing, world, stretch);
  return quality !== 0 && holder.fits(world, quality, stretch !== null, view) ? raster : null;
}
/**
 * Returns a raster of the drawing that suits the object and its matrix `world`: the present one, one of another
 * instance of the shape, or a new one. Returns null if the drawing can't be seen. `view`: the area that must be in the
 * raster, in canvas pixels, or null for the whole drawing. `asMask`: whether the raster is used as a mask, or undefined
 * if both kinds will do.
 */
export function getRaster(
  g: Graphics,
  object: DisplayObjectInternal,
  world: Matrix,
  view: Rectangle | null,
  asMask?: boolean,
): Raster | null {
  const { __drawing: drawing, __holder: holder } = g;
  drawing.parse();
  // Nothing is visible of an object without width or height. Its raster is kept, because it will soon be visible again
  // if this is an animation, such as a card that turns over.
  if (world.__isSingular()) return null;
  const stretch = getStretch(object);
  const quality = getQuality(drawing, world, stretch);
  if (quality === 0) {
    holder.setAside();
    return null;
  }
  if (asMask !== undefined && asMask !== holder.isMask) {
    holder.release();
    holder.isMask = asMask;
  }

  const held = holder.raster;
  const isSliced = stretch !== null;
  if (held && holder.fits(world, quality, isSliced, view)) return held.__use();
  if (held?.__end && !holder.isStale && !held.__differs(world)) holder.needsWhole = true;
  const shared = holder.share(world, quality, isSliced, view);
  if (shared) {
    addCachedObject(object);
    return shared.__use();
  }
  const old = holder.recycle();
  const { isMask } = holder;
  let raster = isSliced || g._renderingMode === RenderingMode.QUALITY ? null : simplify(drawing, quality, isMask);
  if (raster) old?.dispose();
  else {
    // in a scrolling area, other parts of the drawing soon appear
    const isWhole = isSliced || isMask || holder.needsWhole || object.__isScrolled();
    raster = rasterise(drawing, world, quality, { isSliced, isMask, old, view: isWhole ? null : view });
    addCachedObject(object);
  }
  holder.take(raster);
  return raster.__use();
}

/** Draws a raster of a film's shape that is never released. All instances of the shape use it, at any scale. */
export function rasterisePermanently({ __drawing: drawing, __holder: holder }: Graphics, scale: number): void {
  drawing.parse();
  const raster = rasterise(drawing, new Matrix(scale, 0, 0, scale), 1);
  raster.__general = true;
  // gives the raster a texture of its own; in the atlas, it would occupy space long before it is first shown
  raster.bitmap?.__getTexture();
  holder.take(raster);
}

/**
 * Draws the raster of a film's shape in small steps, one in each step of the generator. Called before an instance of
 * the shape appears with this matrix.
 */
export function* drawEarly(drawing: Drawing, world: Matrix): Generator<void> {
  const view = current.ctx?.contextScope;
  if (!view || world.__isSingular()) return;
  const quality = getQuality(drawing, world, null);
  if (quality === 0) return;
  if (!drawing.getBounds(box.__identity(), world).__intersects(view) || simplify(drawing, quality, false)) return;
  if (reserveEarly(drawing, world, quality, view)) return;
  const raster = createEmptyRaster(drawing, world, quality, { view });
  if (!paintInAtlas(drawing, raster, false)) {
    const { bitmap, drawMatrix } = raster._parts[0] as BitmapPart;
    let isWhole = false;
    try {
      yield* bitmap?.__fromGraphicsInPieces(drawing, drawMatrix) ?? [];
      isWhole = true;
    } finally {
      if (!isWhole) raster.dispose(false);
    }
  }
  keepEarly(drawing, raster);
}

/**
 * Clips `bounds`, in pixels of the raster, to the visible part if the drawing extends far beyond the view. Returns
 * the area that the raster covers, in canvas pixels from the object's origin, or null if nothing was clipped. On sides
 * where nothing was clipped, the edge of this area is `FAR` away.
 */
function clip(bounds: Rectangle, { width, height }: Rectangle, world: Matrix, quality: number): Rectangle | null {
  if (bounds.width * bounds.height < UNCLIPPED_SHARE * width * height) return null;
  const part = new Rectangle(-world.tx * quality, -world.ty * quality, width * quality, height * quality);
  part.__inflateCeil(CLIP_MARGIN, CLIP_MARGIN).__intersectInPlace(bounds);
  if (part.isEmpty() || part.width * part.height > CLIPPED_SHARE * bounds.width * bounds.height) return null;
  const left = part.x > bounds.x ? part.x : -FAR;
  const top = part.y > bounds.y ? part.y : -FAR;
  const right = part.x + part.width < bounds.x + bounds.width ? part.x + part.width : FAR;
  const bottom = part.y + part.height < bounds.y + bounds.height ? part.y + part.height : FAR;
  bounds.__copyFrom(part);
  return part.__setTo(left / quality, top / quality, (right - left) / quality, (bottom - top) / quality);
}

interface RasterOptions {
  readonly isSliced?: boolean;
  readonly isMask?: boolean;
  /** A bitmap to reuse if it fits. */
  readonly old?: BitmapStore | null;
  /** If the drawing extends far beyond this area, in canvas pixels, only the part inside is rasterised. */
  readonly view?: Rectangle | null;
}
function rasterise(drawing: Drawing, world: Matrix, quality: number, options: RasterOptions = {}): Raster {
  const { isMask = false } = options;
  const raster = createEmptyRaster(drawing, world, quality, options);
  const { bitmap, drawMatrix } = raster._parts[0] as BitmapPart;
  const revealed = debugFlags.magicDebug ? revealClearFills(drawing) : null;
  const shown = revealed ?? drawing;
  if (!paintInAtlas(shown, raster, isMask)) bitmap?.__fromGraphics(shown, drawMatrix, isMask, true);
  if (debugFlags.graphicsDebug && !revealed && bitmap) addDebugMarkers(MARKS_OF_DRAWING, bitmap);
  return raster;
}
/**
 * Draws the raster directly into the texture atlas. Returns false if it is nine-sliced, clipped or contains bitmaps, or
 * if the atlas has no room for it.
 */
function paintInAtlas(drawing: Drawing, raster: Raster, asMask: boolean): boolean {
  const { bitmap, drawMatrix } = raster._parts[0] as BitmapPart;
  if (raster.isSliced || raster.__end || drawing.hasBitmaps) return false;
  return bitmap?.__fromGraphicsInAtlas(drawing, drawMatrix, asMask) ?? false;
}
/** Creates a raster with the right size and matrix, but with an empty bitmap. */
function createEmptyRaster(
  drawing: Drawing,
  world: Matrix,
  quality: number,
  { isSliced, old = null, view }: RasterOptions,
): Raster {
  const matrix = new Matrix();
  if (!isSliced) matrix.__copyFrom(world, false);
  matrix.__scale(quality, quality);
  const bounds = drawing.getBounds(new Rectangle(), matrix);
  if (!isSliced) {
    const { boundsTolerance: tolerance } = drawing;
    bounds.__inflateCeil(
      Math.max(1, tolerance * matrix.__getAbsoluteScaleX()),
      Math.max(1, tolerance * matrix.__getAbsoluteScaleY()),
    );
  }
  const end = view ? clip(bounds, view, world, quality) : null;
  matrix.__translate(-bounds.x, -bounds.y);
  const bitmap = reuseBitmap(old, Math.ceil(bounds.width), Math.ceil(bounds.height));
  const raster = isSliced ? new SlicedRaster(world, quality) : new Raster(world, quality);
  const fill = raster.addBitmap(bitmap, matrix);
  raster.__end = end;
  fill.toRaster.__translate(bounds.x, bounds.y).__scale(1 / quality, 1 / quality);
  if (quality < 1) fill.smoothing = true; // hides the lower resolution
  if (debugFlags.magicDebug && isTooLarge(bitmap)) fill.colorTransform = TOO_LARGE_TINT;
  return raster;
}
