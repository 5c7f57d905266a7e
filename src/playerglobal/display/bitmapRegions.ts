// Which pixels an operation between two bitmaps takes, and where they land.
import type { int } from '../../kernel/asc';
import type { Point } from '../geom/Point';
import type { Rectangle } from '../geom/Rectangle';

interface Size {
  readonly width: int;
  readonly height: int;
}
/** Pixels of the source, each landing (dx, dy) further on in the target. */
export interface Region extends Size {
  readonly x: int;
  readonly y: int;
  readonly dx: int;
  readonly dy: int;
}

/** The part of a rectangle that the source has; null when there is none. What sticks out on the left or top moves the target point. */
export function sourceRegion(source: Size, rect: Rectangle, point: Point): Region | null {
  const left = Math.max(rect.x, 0);
  const top = Math.max(rect.y, 0);
  const x = Math.trunc(left);
  const y = Math.trunc(top);
  const right = rect.x + rect.width;
  const bottom = rect.y + rect.height;
  const width = right > source.width ? source.width - x : Math.trunc(right - left);
  const height = bottom > source.height ? source.height - y : Math.trunc(bottom - top);
  if (!(width > 0 && height > 0)) return null;
  const dx = Math.trunc(Math.trunc(point.x) + left - rect.x) - x;
  const dy = Math.trunc(Math.trunc(point.y) + top - rect.y) - y;
  return { x, y, width, height, dx, dy };
}

/** The part of a region that lands on the target; null when there is none. */
export function landing(region: Region | null, target: Size): Region | null {
  if (!region) return null;
  const { dx, dy } = region;
  const x = Math.max(region.x, -dx);
  const y = Math.max(region.y, -dy);
  const width = Math.min(region.x + region.width, target.width - dx) - x;
  const height = Math.min(region.y + region.height, target.height - dy) - y;
  return width > 0 && height > 0 ? { x, y, width, height, dx, dy } : null;
}
