import type { BitmapFilter } from '../../filters/BitmapFilter';
import type { Rectangle } from '../../geom/Rectangle';

/** The filters of a display object. */
export class ObjectFilters {
  /** Clones of the filters that were set. Game code can get and change them. */
  readonly given: readonly BitmapFilter[];
  /** The hashes of `given` when they were set. */
  private readonly hashes: readonly (string | null)[];
  /** Copies of the filters that have an effect, with radii and distances in pixels of the canvas or bitmap. */
  drawn: readonly BitmapFilter[] = [];
  constructor(list: readonly BitmapFilter[]) {
    this.given = list.map((filter) => filter.clone() ?? filter);
    this.hashes = list.map((filter) => filter.__getHash());
  }
  equals(list: readonly BitmapFilter[]): boolean {
    const isSame = (held: BitmapFilter, i: number) =>
      held.constructor === list[i]?.constructor && this.hashes[i] === list[i]?.__getHash();
    return this.given.length === list.length && this.given.every(isSame);
  }
  /**
   * Prepares the filters for a canvas or bitmap with `pixels` pixels per point. Without this, glows would be smaller on
   * phones.
   */
  fit(pixels: number): void {
    this.drawn = this.given.filter((filter) => !filter.__isIdentical()).map((filter) => filter.__forDrawing(pixels));
  }
  /** Extends `rect`, the bounds of the object, by the space that the filters need around it. */
  extend(rect: Rectangle): void {
    for (const filter of this.drawn) filter.__boundsDraw(rect);
  }
}
