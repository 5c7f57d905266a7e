import { define, type int, type uint } from '../../../../../kernel/asc';
import type { Timeline } from '../Timeline';
import type { TagStartSound, TagStartSound2 } from '../tags/media';
import { PlaceFlag } from '../tags/PlaceFlag';
import { TagPlaceObject } from '../tags/TagPlaceObject';
import { TagRemoveObject } from '../tags/TagRemoveObject';
import { newLine } from '../text';
import { FrameObject } from './FrameObject';
import { findChanges, type ObjectChange } from './frameChanges';

/** The objects of a frame by ascending depth. A frame without changes shares the list of the previous frame. */
type Objects = readonly FrameObject[];
const NO_OBJECTS: Objects = [];
const maps = new WeakMap<Objects, ReadonlyMap<uint, FrameObject>>();

/** A frame of a timeline. Its objects are computed on demand, from its tags and the previous frames. */
export class Frame {
  tagIndexEnd: uint = 0;
  /** The labels of this frame or, if it has none, those of the nearest labelled frame before it. */
  currentLabel: readonly string[] | null = null;
  /** The labels that this frame itself has, or null if it has none. */
  currentFrameLabel: readonly string[] | null = null;
  /** The ids of the characters that are defined in this frame. */
  characters: uint[] | null = null;
  sounds: TagStartSound[] | null = null;
  soundClasses: TagStartSound2[] | null = null;
  private objects: Objects | null = null;
  /** The cached result of `getChangesFrom`. undefined: not computed yet. */
  private changes: readonly ObjectChange[] | null | undefined = undefined;
  constructor(
    private readonly timeline: Timeline,
    readonly frameNumber: uint,
    readonly tagIndexStart: uint,
  ) {}

  /** Returns the objects of this frame by ascending depth. All calls return the same array. */
  getObjectsSortedByDepth(): Objects {
    return this.objects ?? this.findObjects();
  }
  /**
   * Returns the changes from the previous frame. Returns null if `shown` isn't the previous frame's list, or if the
   * changes need more than updating existing objects.
   */
  getChangesFrom(shown: Objects | null): readonly ObjectChange[] | null {
    const before = this.timeline._frames[this.frameNumber - 1]?.objects;
    if (!before || shown !== before) return null;
    if (this.changes === undefined) this.changes = findChanges(this.timeline, before, this.getObjectsSortedByDepth());
    return this.changes;
  }
  /** Returns the objects of this frame by depth. */
  getObjects(): ReadonlyMap<uint, FrameObject> {
    const objects = this.getObjectsSortedByDepth();
    let map = maps.get(objects);
    if (!map) {
      map = new Map(objects.map((object) => [object.depth, object]));
      maps.set(objects, map);
    }
    return map;
  }
  /** Computes the objects of this frame, starting from the nearest previous frame whose objects are known. */
  private findObjects(): Objects {
    const { _frames } = this.timeline;
    let known = this.frameNumber - 1;
    while (known >= 0 && !_frames[known]?.objects) known--;
    let objects = _frames[known]?.objects ?? NO_OBJECTS;
    for (const frame of _frames.slice(known + 1, this.frameNumber + 1)) {
      objects = frame.applyTags(objects);
      frame.objects = objects;
    }
    return objects;
  }
  private applyTags(before: Objects): Objects {
    const { _tags } = this.timeline;
    let objects: FrameObject[] | null = null;
    const removed = new Map<uint, uint>();
    for (let i = this.tagIndexStart; i < this.tagIndexEnd; i++) {
      const tag = _tags[i];
      if (tag instanceof TagPlaceObject) {
        objects ??= before.map(withoutReplaced);
        const object = place(objects, tag, this.frameNumber);
        if (removed.get(tag.depth) === object.characterId) object.replaced = true;
      } else if (tag instanceof TagRemoveObject) {
        objects ??= before.map(withoutReplaced);
        const at = indexOfDepth(objects, tag.depth);
        const object = objects[at];
        if (object?.depth !== tag.depth) continue;
        removed.set(tag.depth, object.characterId);
        objects.splice(at, 1);
      }
    }
    return objects ?? before;
  }

  toString(indent: uint = 0): string {
    const { frameNumber, tagIndexStart: start, tagIndexEnd, currentLabel, currentFrameLabel, characters } = this;
    let text = `${' '.repeat(indent)}[${frameNumber}] Start: ${start}, Length: ${tagIndexEnd - start + 1}`;
    if (currentLabel) text += `, currentLabel: ${currentLabel}`;
    if (currentFrameLabel) text += `, currentFrameLabel: ${currentFrameLabel}`;
    if (characters) text += `${newLine(indent + 2)}Defined CharacterIDs: ${characters.join(', ')}`;
    for (const object of this.getObjectsSortedByDepth())
      text +=
        object.toString(indent + 2, this.timeline._tags) + (object.keyframe === frameNumber ? ', IsKeyframe' : '');
    return text;
  }
  static {
    define(this, 'flash.__native.format.swf.timeline::Frame', { plain: true });
  }
}

const withoutReplaced = (object: FrameObject): FrameObject => (object.replaced ? object.clone() : object);

/** Returns the index of the object at a depth, or the index at which to insert one. */
function indexOfDepth(objects: Objects, depth: uint): int {
  let from = 0;
  let to = objects.length;
  while (from < to) {
    const middle = (from + to) >> 1;
    if (objects[middle]!.depth < depth) from = middle + 1;
    else to = middle;
  }
  return from;
}

/**
 * Applies a tag to the object at its depth, or adds a new object, and returns it. An existing object is copied first,
 * because previous frames share it.
 */
function place(objects: FrameObject[], tag: TagPlaceObject, frameNumber: uint): FrameObject {
  const { depth, characterId } = tag;
  const at = indexOfDepth(objects, depth);
  const old = objects[at];
  if (old?.depth !== depth) {
    const object = new FrameObject(tag, frameNumber);
    objects.splice(at, 0, object);
    return object;
  }
  const object = old.clone();
  object.replaced = old.replaced;
  objects[at] = object;
  const isSame = characterId === old.characterId;
  if (characterId) object.keyframe = frameNumber;
  if (characterId && !isSame) {
    object.placingTag = tag;
    object.characterId = characterId;
  }
  if (!isSame && !(tag.flags1 & PlaceFlag.MOVE)) object.reset();
  object.update(tag);
  return object;
}
