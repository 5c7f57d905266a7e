import type { BitmapFilter } from '../../filters/BitmapFilter';
import type { Rectangle } from '../../geom/Rectangle';

/** The filters of a display object. */
export class ObjectFilters {
  /** Clones of the filters that were set. Game code can get and change them. */
  readonly given: readonly BitmapFilter[];
  /**
   * The hash of each filter at the time it was set. `equals` compares these, because game code may have changed `given`
   * since then.
   */
  private readonly hashes: readonly (string | null)[];
  /** Copies of the filters that have an effect, with radii and distances in pixels of the canvas. */
  private readonly forCanvas: readonly BitmapFilter[];
  constructor(list: readonly BitmapFilter[]) {
    this.given = list.map((filter) => filter.clone() ?? filter);
    this.hashes = list.map((filter) => filter.__getHash());
    this.forCanvas = this.fit(globalThis.devicePixelRatio || 1);
  }
  get hasEffect(): boolean {
    return this.forCanvas.length > 0;
  }
  equals(list: readonly BitmapFilter[]): boolean {
    const isSame = (held: BitmapFilter, i: number) =>
      held.constructor === list[i]?.constructor && this.hashes[i] === list[i]?.__getHash();
    return this.given.length === list.length && this.given.every(isSame);
  }
  private fit(pixels: number): BitmapFilter[] {
    return this.given.filter((filter) => !filter.__isIdentical()).map((filter) => filter.__forDrawing(pixels));
  }
  /**
   * Returns the filters that have an effect, scaled for a bitmap with `pixels` pixels per point. Null: as many as on the
   * canvas. Unscaled glows would look smaller on phones, which have more pixels per point.
   */
  fitted(pixels: number | null): readonly BitmapFilter[] {
    return pixels === null ? this.forCanvas : this.fit(pixels);
  }
  /** Extends `rect`, the bounds of the object, by the space that the filters need around it. `pixels`: see `fitted`. */
  extend(rect: Rectangle, pixels: number | null): void {
    for (const filter of this.fitted(pixels)) filter.__boundsDraw(rect);
  }
}
