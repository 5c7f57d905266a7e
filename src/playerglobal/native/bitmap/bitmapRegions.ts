// Computes which pixels an operation between two bitmaps reads, and where it writes them.
import type { int } from '../../../kernel/asc';
import type { Point } from '../../geom/Point';
import type { Rectangle } from '../../geom/Rectangle';

interface Size {
  readonly width: int;
  readonly height: int;
}
/** A rectangle of source pixels. In the target, each of them is written at its position plus (dx, dy). */
export interface Region extends Size {
  readonly x: int;
  readonly y: int;
  readonly dx: int;
  readonly dy: int;
}

/**
 * Clips a rectangle to the source. Returns null if nothing is left. If the rectangle is clipped on the left or at the
 * top, the target point moves by the same distance.
 */
export function sourceRegion(source: Size, rect: Rectangle, point: Point): Region | null {
  const cutLeft = Math.max(-rect.x, 0);
  const cutTop = Math.max(-rect.y, 0);
  const x = Math.max(Math.trunc(rect.x), 0);
  const y = Math.max(Math.trunc(rect.y), 0);
  const width = rect.x + rect.width > source.width ? source.width - x : Math.trunc(rect.width - cutLeft);
  const height = rect.y + rect.height > source.height ? source.height - y : Math.trunc(rect.height - cutTop);
  if (!(width > 0 && height > 0)) return null;
  const dx = Math.trunc(Math.trunc(point.x) + cutLeft) - x;
  const dy = Math.trunc(Math.trunc(point.y) + cutTop) - y;
  return { x, y, width, height, dx, dy };
}

/** Clips a region so that all its pixels are written inside the target. Returns null if nothing is left. */
export function landing(region: Region | null, target: Size): Region | null {
  if (!region) return null;
  const { dx, dy } = region;
  const x = Math.max(region.x, -dx);
  const y = Math.max(region.y, -dy);
  const width = Math.min(region.x + region.width, target.width - dx) - x;
  const height = Math.min(region.y + region.height, target.height - dy) - y;
  return width > 0 && height > 0 ? { x, y, width, height, dx, dy } : null;
}
