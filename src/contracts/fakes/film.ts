// A film of two frames: a red square of 10 pixels, named "box", at (100, 50); in frame 2, labelled "end", twice as large.
import type * as F from '../film';
import { PlaceFlag } from '../film';
import { Matrix, Rectangle } from './geometry';

/**
 * `frame` spreads this first, so the values written after it win: `n` and `m` lose their -1, and
 * the other entries stay.
 */
const none = { n: -1, m: -1, c: -1, f: -1, r: -1, v: -1, b: -1, clipDepth: 0, className: null, replaced: false };

export class TwoFrameFilm implements F.SWF {
  readonly uid = 0;
  readonly version = 9;
  frameRate = 24;
  readonly frameSize = new Rectangle(0, 0, 640, 480);
  readonly rootTimelineContainer = this;
  readonly _scenes = [];
  readonly _assets = [];
  readonly _symbols = [
    { tagId: 0, name: 'film.Root' },
    { tagId: 1, name: 'film.Box' },
  ];
  /**
   * Counts frames from 1, so "end" is 2 here, although the same frame has `frameNumber` 1, counted
   * from 0.
   */
  readonly frameIndexes = new Map([['end', 2]]);
  /**
   * Must stay above `_tags`, whose initializer reads `this.box`, because fields are set in the
   * order in which they are written. `this.tag` can be called here because methods exist before
   * the fields do.
   */
  readonly box: F.ShapeTag = {
    ...this.tag(83, 'DefineShape4', 4),
    characterId: 1,
    exportBounds: (rect) => rect.__setTo(0, 0, 10, 10),
    exportShape(to) {
      to.beginShape();
      to.beginFill(0xff0000);
      to.moveTo(0, 0);
      to.lineTo(10, 0);
      to.lineTo(10, 10);
      to.lineTo(0, 10);
      to.lineTo(0, 0);
      to.endFill();
      to.endShape();
      to.free();
    },
  };
  /**
   * Both placements use depth 1. The second has `MOVE` instead of `CHARACTER` and `NAME`, so it
   * only gives the square a new matrix: 10 pixels times 2 now cover (100, 50) to (120, 70).
   */
  readonly _tags: readonly F.ITag[] = [
    this.box,
    this.place(PlaceFlag.CHARACTER | PlaceFlag.MATRIX | PlaceFlag.NAME, new Matrix(1, 0, 0, 1, 100, 50), 'box'),
    this.place(PlaceFlag.MOVE | PlaceFlag.MATRIX, new Matrix(2, 0, 0, 2, 100, 50), null),
  ];
  readonly _frames: readonly F.Frame[] = [this.frame(0, 1, null), this.frame(1, 2, ['end'])];

  private tag(type: number, name: string, level: number): F.ITag {
    return { type, name, level, root: this };
  }
  private place(flags1: number, matrix: Matrix, instanceName: string | null): F.TagPlaceObject {
    const rest = {
      colorTransform: null,
      ratio: 0,
      clipDepth: 0,
      className: null,
      filterList: null,
      blendMode: 0,
      visible: 1,
    };
    return {
      ...this.tag(26, 'PlaceObject2', 2),
      flags1,
      flags2: 0,
      depth: 1,
      characterId: 1,
      matrix,
      instanceName,
      ...rest,
    };
  }
  private frame(frameNumber: number, m: number, labels: string[] | null): F.Frame {
    const box: F.FrameObject = { ...none, depth: 1, characterId: 1, p: 1, n: 1, m };
    const sorted = [box];
    return {
      frameNumber,
      currentLabel: labels,
      currentFrameLabel: labels,
      sounds: null,
      // Each call builds a new map, but the `box` in it is shared with the sorted array, so a
      // change to that object shows up in both.
      getObjects: () => new Map([[1, box]]),
      getObjectsSortedByDepth: () => sorted,
    };
  }
  getDefinitionTag(id: number): F.IDefinitionTag | F.SWF | null {
    return id === 0 ? this : id === 1 ? this.box : null;
  }
  getSWFAsset(): null {
    return null;
  }
  getSWFSymbol(key: string | number): F.SWFSymbol | null {
    // The id is compared strictly, so the string "1" finds nothing. In a name, the first "::"
    // becomes a dot: "film::Box" finds "film.Box".
    return this._symbols.find((s) => s.tagId === key || s.name === String(key).replace('::', '.')) ?? null;
  }
  getScalingGrid(): null {
    return null;
  }
  getButtonSound(): null {
    return null;
  }
  getHash(): string {
    return `__${'0'.repeat(32)}`;
  }
  __hasBitmapData(): boolean {
    return false;
  }
  __addActiveBitmapData(): void {}
  __gc(): void {}
  register(): boolean {
    return true;
  }
  unregister(): void {}
}
