// The reach of an object is the greatest distance of its content from its origin, along either axis. With it, objects
// outside the canvas can be skipped, whatever moves inside them.

import type { int } from '../../../kernel/asc';
import { Matrix } from '../../geom/Matrix';
import type { Rectangle } from '../../geom/Rectangle';
import type { Context2D } from '../renderer/Context2D';
import type { DisplayObjectContainerInternal } from './DisplayObjectContainerInternal';
import type { DisplayObjectInternal } from './DisplayObjectInternal';
import { Drawable } from './flags';
import { concatenate } from './OtherMatrices';

/** The reach of an object whose content may be at any distance from its origin. */
export const ENDLESS = 1 << 29;
/**
 * When a child moves further from its container's origin than `reach`, `reach` is set to this multiple of the new
 * distance, because the child will probably move on.
 */
const GROWTH = 2;

/** Returns the greatest distance of any point of the rectangle from the origin, along either axis. */
export const reachOf = ({ x, y, width, height }: Rectangle): int =>
  Math.ceil(Math.max(-x, -y, x + width, y + height, 0));
/** Returns the greatest distance of the object's content from the origin of its parent, along either axis. */
function reachInParent(o: DisplayObjectInternal): int {
  const reach = o.__measureReach();
  const matrix = o.__transform?._matrix;
  if (!matrix) return reach;
  const { a, b, c, d, tx, ty } = matrix;
  const own = Math.max(Math.abs(a) + Math.abs(c), Math.abs(b) + Math.abs(d)) * reach;
  return Math.min(Math.ceil(own + Math.max(Math.abs(tx), Math.abs(ty))), ENDLESS);
}
/**
 * Returns how many pixels an object is outside the canvas at least, or 0 if it may be on the canvas. `reach`: how far
 * its content extends from its origin at most, in its own units.
 */
function distanceTo(canvas: Rectangle, { a, b, c, d, tx, ty }: Matrix, reach: int): int {
  if (!reach) return ENDLESS;
  const x = (Math.abs(a) + Math.abs(c)) * reach;
  const y = (Math.abs(b) + Math.abs(d)) * reach;
  const distance = Math.max(-tx - x, tx - x - canvas.width, -ty - y, ty - y - canvas.height);
  return Math.max(Math.floor(Math.min(distance, ENDLESS)), 0);
}

const place = new Matrix();
/** The canvas size at the last predraw of the stage. `version` increases when it changes. */
const canvas = { width: 0, height: 0, version: 0 };
export function noteCanvasSize({ contextScope: { width, height } }: Context2D): void {
  if (width === canvas.width && height === canvas.height) return;
  canvas.version++;
  canvas.width = width;
  canvas.height = height;
}

/** The base of `LastPicture`: tracks how far a container extends, and which of its children are outside the canvas. */
export abstract class Reach {
  /** The children extend at most this far from the container's origin, in its own units. -1: not measured. */
  protected reach: int = -1;
  /** The `canvas.version` at the last call of `hasCanvasChanged`. */
  private knownCanvas: int = 0;
  constructor(protected readonly container: DisplayObjectContainerInternal) {}

  measureReach(): int {
    if (this.reach < 0) {
      let reach = 0;
      for (const child of this.container._children) reach = Math.max(reach, reachInParent(child));
      this.reach = reach;
    }
    return this.reach;
  }
  /**
   * Called after the predraw of the container. If it is outside the canvas and has several children, measures how
   * far they extend (`reach`). If it draws on the canvas, forgets that measure.
   */
  protected updateReach({ contextScope }: Context2D): void {
    const { container } = this;
    if (container.__drawable !== Drawable.VISITED) this.reach = -1;
    else if (this.reach < 0 && container._children.length > 1) {
      const { tx, ty } = container.__getWorldTransform();
      if (!contextScope.__contains(tx, ty)) container.__measureReach();
    }
  }
  /** Increases the reach if a child that moved or changed now extends further. Called only while the reach is known. */
  protected growReach(child: DisplayObjectInternal): void {
    const reach = reachInParent(child);
    if (reach <= this.reach) return;
    this.forgetReach();
    this.reach = Math.min(GROWTH * reach, ENDLESS);
  }
  /**
   * Forgets how far the children of the container and its ancestors extend (`reach`). Also marks these containers as
   * changed, so that the next predraw visits them even if the last one skipped them as off-screen.
   */
  protected forgetReach(): void {
    if (this.reach < 0) return;
    this.reach = -1;
    const above = this.container.__renderParentInternal;
    if (!above) return;
    const around = above.__lastPicture;
    around?.note(this.container, 0);
    if (around && around.reach >= 0) around.forgetReach();
    else if (!above.__dirtyBelow) above.__invalidate();
  }

  /** Returns the child's world matrix. The next call reuses the returned object. */
  protected worldMatrixOf({ __transform }: DisplayObjectInternal): Matrix {
    return concatenate(__transform?._matrix, this.container.__getWorldTransform(), place);
  }
  /** Measures the child's distance from the canvas. Returns true if the child is completely outside. */
  protected isOffscreen(child: DisplayObjectInternal, { contextScope }: Context2D): boolean {
    child.__distance = distanceTo(contextScope, this.worldMatrixOf(child), child.__measureReach());
    return child.__distance > 0;
  }
  /** Returns true if the canvas size changed since the last call. */
  protected hasCanvasChanged(): boolean {
    const isNew = this.knownCanvas !== canvas.version;
    this.knownCanvas = canvas.version;
    return isNew;
  }
  /**
   * Like `isOffscreen`, after the container moved by `moved` pixels. Measures the child only if that may have brought
   * it into view.
   */
  protected staysOffscreen(child: DisplayObjectInternal, ctx: Context2D, moved: int): boolean {
    child.__distance = Math.max(child.__distance - moved, 0);
    return child.__distance > 0 || this.isOffscreen(child, ctx);
  }
}
