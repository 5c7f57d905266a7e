// What bitmaps change through their drawing context.

import type { int } from '../../kernel/asc';
import type { BitmapFilter } from '../filters/BitmapFilter';
import type { ColorTransform } from '../geom/ColorTransform';
import { Matrix } from '../geom/Matrix';
import type { Point } from '../geom/Point';
import { Rectangle } from '../geom/Rectangle';
import { landing, type Region } from '../native/bitmap/bitmapRegions';
import { DisplayObjectContainerInternal } from '../native/display/DisplayObjectContainerInternal';
import type { DisplayObjectInternal } from '../native/display/DisplayObjectInternal';
import { DisableDraw } from '../native/display/flags';
import { BlendMode } from '../native/format/swf/data/consts/BlendMode';
import { scope } from '../native/now';
import { bitmaps } from '../native/renderer/bitmaps';
import type { Context2D } from '../native/renderer/Context2D';
import type { BitmapData } from './BitmapData';
import { DisplayObject } from './DisplayObject';

/** A parent for objects that are drawn into a bitmap. */
let renderRoot: DisplayObject | null = null;

/** Runs with the bitmap as target, under a colour transform and a blend mode, and within a clip. */
export function drawInto(
  target: BitmapData,
  colorTransform: ColorTransform | null,
  blendMode: int,
  clipRect: Rectangle | null,
  draw: (ctx: Context2D) => void,
): void {
  const clip = new Rectangle(0, 0, target.__usedWidth, target.__usedHeight);
  if (clipRect) clip.__intersectInPlace(clipRect);
  if (clip.isEmpty()) return; // for the context that would be no clip at all
  target.__paint((ctx) => {
    ctx.clipRect(clip);
    if (colorTransform) ctx.colorTransform(colorTransform);
    if (blendMode > BlendMode.LAYER) ctx.blendMode(blendMode);
    draw(ctx);
  });
}

const isActiveMask = (object: DisplayObject | null): boolean =>
  object?.__internal.__maskingLayer === true && !object.__internal.__maskingLayerDisabled;

/** Puts it under a matrix in place of its own; `detach`: cut from its parents. The answer puts it back. */
function standUnder(matrix: Matrix, internal: DisplayObjectInternal, detach: boolean): () => void {
  const { __parent, __stageParent, __renderParent } = internal;
  const transform = internal.__transform ?? internal.__createTransform();
  const { _matrixOrig, _matrixAlone } = transform;
  const ownMatrix = transform._matrix.clone();
  transform._matrixOrig ??= ownMatrix;
  transform._matrix.__copyFrom(matrix);
  if (detach) {
    internal.__parent = null;
    internal.__stageParent = null;
    transform._matrixAlone = matrix;
  }
  internal.__setRenderParent(renderRoot);
  return () => {
    transform._matrixOrig = _matrixOrig;
    transform._matrixAlone = _matrixAlone;
    transform._matrix.__copyFrom(ownMatrix);
    internal.__parent = __parent;
    internal.__stageParent = __stageParent;
    internal.__setRenderParent(__renderParent);
  };
}

/** Where it stands on the stage, before its scroll rectangle moves what it holds. */
function standing(internal: DisplayObjectInternal): Matrix {
  internal.__settle();
  const place = internal.__getStageTransform().clone();
  const scroll = internal._scrollRect;
  return scroll ? place.__translateTransformed(scroll.x, scroll.y) : place;
}
/** Whether it is drawn with the object, or was taken along already. */
function isDrawnAlong(internal: DisplayObjectInternal): boolean {
  let top = internal;
  while (top.__renderParentInternal) top = top.__renderParentInternal;
  return top === renderRoot?.__internal;
}
/** Masks that stand outside of what is drawn go `way` with it, and so cover the same parts. */
function takeMasksAlong(internal: DisplayObjectInternal, way: Matrix, putBack: (() => void)[]): void {
  const mask = internal.__mask?.__internal;
  if (mask && !isDrawnAlong(mask)) {
    putBack.push(standUnder(standing(mask).__concat(way), mask, true));
    takeMasksAlong(mask, way, putBack);
  }
  if (internal instanceof DisplayObjectContainerInternal)
    for (const child of internal._children) takeMasksAlong(child, way, putBack);
}

/** In a bitmap a point is a pixel, or what a larger matrix makes of it, as for the screen of a phone, where it is several. */
function fitFilters(internal: DisplayObjectInternal, pixels: number, putBack: (() => void)[]): void {
  if (internal.__filtersPure?.length) {
    internal.__fitFilters(pixels);
    putBack.push(() => internal.__fitFilters(globalThis.devicePixelRatio));
  }
  if (internal instanceof DisplayObjectContainerInternal)
    for (const child of internal._children) fitFilters(child, pixels, putBack);
}

/** Draws the object under a matrix in place of its own, cut from its parents. Afterwards all is as it was, also when the draw failed. */
export function drawObject(ctx: Context2D, object: DisplayObject, matrix: Matrix | null, detach: boolean): void {
  const { __internal: internal } = object;
  if (detach && isActiveMask(object) && !('_children' in internal)) return;
  const { __mask, __disableDraw } = internal;
  const place = new Matrix();
  if (matrix) place.__copyFrom(matrix).__validate();
  const publicScope = scope.__setPublicScope(false);
  const putBack: (() => void)[] = [];
  renderRoot ??= new DisplayObject();
  try {
    internal.__disableDraw = DisableDraw.DRAWN; // else what it holds would not be prepared while it is hidden
    if (detach && isActiveMask(__mask)) internal.__setMaskInternal(null);
    const way = detach ? standing(internal) : null;
    putBack.push(standUnder(place, internal, detach));
    if (way && !way.__isSingular()) {
      way.invert();
      takeMasksAlong(internal, way.__concat(place), putBack);
    }
    const pixels = Math.max(1, place.__getAbsoluteScaleX());
    if (detach && pixels < globalThis.devicePixelRatio) fitFilters(internal, pixels, putBack);
    internal.__mask?.__internal.__predraw__mask(ctx, 0);
    internal.__predraw(ctx, 0, false);
    internal.__updateContextTransformation(ctx);
    internal.__draw(ctx, false);
    internal.__setDirty0();
  } finally {
    for (const put of putBack) put();
    if (internal.__mask !== __mask) internal.__setMaskInternal(__mask);
    internal.__disableDraw = __disableDraw;
    scope.__setPublicScope(publicScope);
  }
}

const areaOf = ({ x, y, width, height }: Region): Rectangle => new Rectangle(x, y, width, height);

/** Replaces the pixels where the region lands, or blends with them. */
export function copyRegion(
  target: BitmapData,
  source: BitmapData,
  region: Region,
  isBlended: boolean,
  colorTransform: ColorTransform | null = null,
): void {
  target.__paint((ctx) => {
    ctx.setTransform(1, 0, 0, 1, region.x + region.dx, region.y + region.dy);
    if (colorTransform) ctx.colorTransform(colorTransform);
    if (!isBlended) ctx.blendMode(BlendMode.DISABLED);
    ctx.drawImage(source, false, false, false, areaOf(region));
  });
}

/** The same with each pixel as opaque as the one of another bitmap at that place, counted from a point there. */
export function copyThrough(
  target: BitmapData,
  source: BitmapData,
  region: Region,
  isBlended: boolean,
  alpha: BitmapData,
  alphaPoint: Point | null,
): void {
  const { x, y, width, height, dx, dy } = region;
  const shift = { dx: -Math.trunc(alphaPoint?.x ?? 0), dy: -Math.trunc(alphaPoint?.y ?? 0) };
  const covered = landing({ x: 0, y: 0, width: alpha._width, height: alpha._height, ...shift }, region);
  if (!covered) return;
  const buffer = bitmaps.popBuffer(width, height, true, false);
  copyRegion(buffer, source, { ...region, dx: -x, dy: -y }, false);
  buffer.__paint((ctx) => {
    ctx.setTransform(1, 0, 0, 1, covered.x + covered.dx, covered.y + covered.dy).blendMode(BlendMode.ALPHA);
    ctx.drawImage(alpha, false, false, false, areaOf(covered));
  });
  const masked = { x: covered.x + covered.dx, y: covered.y + covered.dy, width: covered.width, height: covered.height };
  copyRegion(target, buffer, { ...masked, dx: x + dx, dy: y + dy }, isBlended);
  buffer.dispose();
}

/** The filter gets the pixels with as much empty room around them as it draws in. What its result doesn't cover stays. */
export function applyFilter(target: BitmapData, source: BitmapData, region: Region, filter: BitmapFilter): void {
  const { x, y, width, height, dx, dy } = region;
  const bounds = filter.__boundsDraw(new Rectangle(0, 0, width, height)).__toPixels();
  const buffer = bitmaps.popBuffer(bounds.width, bounds.height, true);
  copyRegion(buffer, source, { ...region, dx: -x - bounds.x, dy: -y - bounds.y }, false);
  const covered = filter.__bounds(new Rectangle(0, 0, width, height)).__toPixels();
  covered.__offset(x + dx, y + dy);
  bounds.__offset(x + dx, y + dy);
  drawInto(target, null, BlendMode.NORMAL_1, covered, (ctx) => {
    const result = filter.__apply(ctx, buffer, true);
    ctx.fill(target.__ownColor(0)).setTransform(1, 0, 0, 1, bounds.x, bounds.y);
    ctx.drawImage(result, false, false, false);
    result.dispose();
  });
  buffer.dispose();
}
