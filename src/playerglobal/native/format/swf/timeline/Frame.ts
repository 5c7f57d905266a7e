import { PlaceFlag } from '../../../../../contracts/film';
import { define, type int, type uint } from '../../../../../kernel/asc';
import type { TagStartSound, TagStartSound2 } from '../tags/media';
import type { TagPlaceObject } from '../tags/TagPlaceObject';
import type { TagRemoveObject } from '../tags/TagRemoveObject';
import { newLine } from '../text';
import { FrameObject } from './FrameObject';

/** What stands at each depth. Frames share it until one of them changes it. */
interface DepthList {
  readonly sorted: FrameObject[];
  byDepth: ReadonlyMap<uint, FrameObject> | null;
}
const NO_OBJECTS: readonly FrameObject[] = [];

/** Where a depth stands, or would stand, in a sorted list. */
function indexOfDepth(objects: readonly FrameObject[], depth: uint): int {
  let from = 0;
  let to = objects.length;
  while (from < to) {
    const middle = (from + to) >> 1;
    if ((objects[middle] as FrameObject).depth < depth) from = middle + 1;
    else to = middle;
  }
  return from;
}

/** One frame of a timeline: everything it shows, not only what changed. Finished frames are never written again. */
export class Frame {
  tagIndexEnd: uint = 0;
  /** Labels of the last labelled frame up to here. */
  currentLabel: readonly string[] | null = null;
  /** Labels of this very frame. */
  currentFrameLabel: readonly string[] | null = null;
  /** Ids of the characters defined in this frame. */
  characters: uint[] | null = null;
  sounds: TagStartSound[] | null = null;
  soundClasses: TagStartSound2[] | null = null;
  _objects: DepthList | null = null;
  /** The objects belong to an earlier frame. */
  _isShared = false;
  constructor(
    public frameNumber: uint = 0,
    public tagIndexStart: uint = 0,
  ) {}

  /** By depth. */
  getObjects(): ReadonlyMap<uint, FrameObject> | null {
    const objects = this._objects;
    if (!objects) return null;
    objects.byDepth ??= new Map(objects.sorted.map((o) => [o.depth, o]));
    return objects.byDepth;
  }
  getObjectsSortedByDepth(): readonly FrameObject[] {
    return this._objects?.sorted ?? NO_OBJECTS;
  }

  /** Returns what then stands at the depth. */
  placeObject(tagIndex: int, tag: TagPlaceObject): FrameObject {
    const objects = this.__beforeWrite();
    const at = indexOfDepth(objects, tag.depth);
    const old = objects[at];
    if (old?.depth !== tag.depth) {
      const object = new FrameObject(tagIndex, tag);
      object.k = 1;
      objects.splice(at, 0, object);
      return object;
    }
    const object = old.clone(); // earlier frames show the old one
    object.replaced = old.replaced && old.p >= this.tagIndexStart;
    objects[at] = object;
    const { characterId } = tag;
    const isSame = characterId === old.characterId;
    if (characterId && !isSame) {
      object.p = tagIndex;
      object.characterId = characterId;
    }
    object.k = characterId ? 1 : 0;
    if ((characterId && isSame) || tag.flags1 & PlaceFlag.MOVE) object.update(tagIndex, tag);
    else object.set(tagIndex, tag);
    return object;
  }
  /** Returns what stood at the depth. */
  removeObject({ depth }: TagRemoveObject): FrameObject | null {
    const objects = this.__beforeWrite();
    const at = indexOfDepth(objects, depth);
    return objects[at]?.depth === depth ? (objects.splice(at, 1)[0] as FrameObject) : null;
  }
  /** Makes the list of objects this frame's own. Unmarked objects stay shared: a change replaces them. */
  __beforeWrite(): FrameObject[] {
    if (!this._objects || this._isShared) {
      const shared = this.getObjectsSortedByDepth();
      this._objects = { sorted: shared.map((o) => (o.k || o.replaced ? o.clone() : o)), byDepth: null };
      this._isShared = false;
    }
    this._objects.byDepth = null;
    return this._objects.sorted;
  }
  /** The next frame, as long as nothing changes. */
  clone(): Frame {
    const next = new Frame();
    next._objects = this._objects;
    next._isShared = true;
    return next;
  }

  toString(indent: uint = 0): string {
    const { frameNumber, tagIndexStart, tagIndexEnd, currentLabel, currentFrameLabel, characters } = this;
    let text = `${' '.repeat(indent)}[${frameNumber}] Start: ${tagIndexStart}, Length: ${tagIndexEnd - tagIndexStart + 1}`;
    if (currentLabel) text += `, currentLabel: ${currentLabel}`;
    if (currentFrameLabel) text += `, currentFrameLabel: ${currentFrameLabel}`;
    if (characters) text += `${newLine(indent + 2)}Defined CharacterIDs: ${characters.join(', ')}`;
    return (
      text +
      this.getObjectsSortedByDepth()
        .map((o) => o.toString(indent + 2))
        .join('')
    );
  }
  static {
    define(this, 'flash.__native.format.swf.timeline::Frame', { plain: true });
  }
}
