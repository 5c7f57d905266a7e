// How far objects reach from their origin, at most: what can't be on the canvas is known without a look at what moves inside.

import type { int } from '../../../kernel/asc';
import { Matrix } from '../../geom/Matrix';
import type { Rectangle } from '../../geom/Rectangle';
import type { Context2D } from '../renderer/Context2D';
import { concatenate, type DisplayChanges } from './DisplayChanges';
import type { DisplayObjectContainerInternal } from './DisplayObjectContainerInternal';
import { Drawable } from './flags';

/** It may be anywhere. */
export const ENDLESS = 1 << 29;
/** What grows mostly goes on: so much more is assumed at once, and the next steps change nothing. */
const SPARE = 2;

/** Along either axis, as all reaches. */
export const reachOf = ({ x, y, width, height }: Rectangle): int =>
  Math.ceil(Math.max(-x, -y, x + width, y + height, 0));
/** Of an object in the space of its parent. */
function reachInParent(o: DisplayChanges): int {
  const reach = o.__measureReach();
  const matrix = o.__transform?._matrix;
  if (!matrix) return reach;
  const { a, b, c, d, tx, ty } = matrix;
  const own = Math.max(Math.abs(a) + Math.abs(c), Math.abs(b) + Math.abs(d)) * reach;
  return Math.min(Math.ceil(own + Math.max(Math.abs(tx), Math.abs(ty))), ENDLESS);
}
/** Pixels between the canvas and what reaches so far under a matrix; 0: it may be there. What has no extent is nowhere. */
function distanceTo(canvas: Rectangle, { a, b, c, d, tx, ty }: Matrix, reach: int): int {
  if (!reach) return ENDLESS;
  const x = (Math.abs(a) + Math.abs(c)) * reach;
  const y = (Math.abs(b) + Math.abs(d)) * reach;
  const distance = Math.max(-tx - x, tx - x - canvas.width, -ty - y, ty - y - canvas.height);
  return Math.max(Math.floor(Math.min(distance, ENDLESS)), 0);
}

const IDENTITY = new Matrix();
const place = new Matrix();
/** As the last plan of the stage found it. `version` counts its sizes. */
const canvas = { width: 0, height: 0, version: 0 };
export function noteCanvas({ contextScope: { width, height } }: Context2D): void {
  if (width === canvas.width && height === canvas.height) return;
  canvas.version++;
  canvas.width = width;
  canvas.height = height;
}

/** What a container knows of how far its children reach, and whether they are near the canvas. `LastPicture` builds on it. */
export abstract class Reach {
  /** Nothing in the container lies farther from its origin, along either axis. Below 0: not known, so it is asked in each frame. */
  protected reach: int = -1;
  /** The version of the canvas from which the children's distances were measured. */
  private measuredFrom: int = 0;
  constructor(protected readonly container: DisplayObjectContainerInternal) {}

  measureReach(): int {
    if (this.reach < 0) {
      let reach = 0;
      for (const child of this.container._children) reach = Math.max(reach, reachInParent(child));
      this.reach = reach;
    }
    return this.reach;
  }
  /** After its predraw: off the canvas it is worth to know. Not for a single picture. */
  protected updateReach({ contextScope }: Context2D): void {
    const { container } = this;
    if (container.__drawable !== Drawable.VISITED) this.reach = -1;
    else if (this.reach < 0 && container._children.length > 1) {
      const { tx, ty } = container.__getWorldTransform();
      if (!contextScope.__contains(tx, ty)) container.__measureReach();
    }
  }
  /** A child moved or grew, while the reach is known. */
  protected reachOut(child: DisplayChanges): void {
    const reach = reachInParent(child);
    if (reach <= this.reach) return;
    this.forgetReach();
    this.reach = Math.min(SPARE * reach, ENDLESS);
  }
  /** Nobody may have asked the container for long, nor what holds it: the next predraw comes by again. */
  protected forgetReach(): void {
    if (this.reach < 0) return;
    this.reach = -1;
    const above = this.container.__renderParentInternal;
    if (!above) return;
    const around = above.__lastPicture;
    around?.note(this.container, 0);
    if (around && around.reach >= 0) around.forgetReach();
    else if (!above.__dirtyBelow) above.__markBranch();
  }

  /** On the canvas; good until the next call. */
  protected placeOf({ __transform }: DisplayChanges): Matrix {
    return concatenate(__transform?._matrix ?? IDENTITY, this.container.__getWorldTransform(), place);
  }
  /** Nothing of the child can be on the canvas. */
  protected isAway(child: DisplayChanges, { contextScope }: Context2D): boolean {
    child.__distance = distanceTo(contextScope, this.placeOf(child), child.__measureReach());
    return child.__distance > 0;
  }
  /** The canvas has another size than when this was asked last. */
  protected isCanvasNew(): boolean {
    const isNew = this.measuredFrom !== canvas.version;
    this.measuredFrom = canvas.version;
    return isNew;
  }
  /** The same after the container moved `way` pixels: the child can't have come nearer by more, and is measured anew when that may be enough. */
  protected staysAway(child: DisplayChanges, ctx: Context2D, way: int): boolean {
    child.__distance = Math.max(child.__distance - way, 0);
    return child.__distance > 0 || this.isAway(child, ctx);
  }
}
