import type { int, uint } from '../../../kernel/asc';
import type { DisplayObjectInternal } from '../display/DisplayObjectInternal';
import { maskByLayer, setMaskingLayer } from '../display/masks';
import { Placement } from '../display/Placement';
import type { IDefinitionTag } from '../format/swf/tags/ITag';
import type { Frame } from '../format/swf/timeline/Frame';
import type { FrameObject } from '../format/swf/timeline/FrameObject';
import type { ObjectChange } from '../format/swf/timeline/frameChanges';
import { getDisplayObjectConstructor, getFieldType } from './linkage';
import { addWithEvents, isInside, makeSymbol, renewObject } from './makeSymbol';
import { forgetName, setName } from './names';
import { moveObject, placeObject } from './placeObject';
import type { TimelineInternal } from './TimelineInternal';

type Objects = readonly FrameObject[];
/** A display object that a timeline has placed. */
interface Child extends DisplayObjectInternal {
  readonly __placement: Placement & { frameObject: FrameObject };
}

/**
 * The children that the timeline of a clip has placed. For each frame, `update` removes those that the frame doesn't
 * contain and stores them for reuse, changes those that stay, and adds the missing ones, reused or new. Children that
 * game code has added keep their indexes.
 *
 * An update runs constructors and listeners, which may move the clip to another frame and so start a newer update. The
 * older one then stops: its steps return false.
 */
export class TimelineChildren {
  /** The children of the current frame, by ascending depth. Game code may have moved some of them to other parents. */
  private readonly active: Child[] = [];
  /** Removed children, by character id. They are reused. */
  private removed: Map<uint, Child[]> | null = null;
  /** The objects of the film's frame that `active` matches. null: the next update must check all children. */
  private shown: Objects | null = null;
  /** The number of the last update that was started. */
  private updates: int = 0;
  /** True while an update runs, and after one that has failed. Some children may be missing or outdated then. */
  private isIncomplete = false;
  constructor(private readonly clip: TimelineInternal) {}

  /** Must be called when other code has changed the clip's children. The next update then checks all of them. */
  markChanged(): void {
    this.shown = null;
  }
  /**
   * Matches the children to a frame. Returns false if a newer update has taken over. `isBackwards`: true for the first
   * update and when the clip has moved back. Settings of children that the frame doesn't give are then reset.
   */
  update(frame: Frame, isBackwards: boolean): boolean {
    if (this.isIncomplete) this.shown = null;
    this.isIncomplete = true;
    const update = ++this.updates;
    const objects = frame.getObjectsSortedByDepth();
    if (objects !== this.shown || (isBackwards && this.hasLostChild())) {
      const areAllThere = this.active.length === objects.length;
      const changes = areAllThere && !isBackwards ? frame.getChangesFrom(this.shown) : null;
      if (!changes && !this.removeMissing(objects, isBackwards, update)) return false;
      this.shown = objects;
      if (!(changes ? this.applyChanges(changes, update) : this.placeAll(objects, isBackwards, update))) return false;
    }
    this.isIncomplete = false;
    return true;
  }
  /** Called before the clip is reused. Unloads children that game code had removed from it before it was unloaded. */
  renew(): void {
    this.markChanged();
    for (const o of this.active)
      if (!o.__placement.isUnloaded && !this.hasOtherParent(o)) o.__stopAllMovieClips(true, -1);
  }
  /** Forgets all children, because their film is unloaded. `swfUID`: the `uid` of the film. */
  release(swfUID: int): void {
    for (const children of this.removed?.values() ?? []) for (const o of children) o.__stopAllMovieClips(true, swfUID);
    this.removed = null;
    this.active.length = 0;
  }

  /** Updates children without adding or removing any. */
  private applyChanges(changes: readonly ObjectChange[], update: int): boolean {
    for (const { index, frameObject, matrix } of changes) {
      const o = this.active[index]!;
      o.__placement.frameObject = frameObject;
      if (matrix) moveObject(o, matrix);
      else placeObject(this.clip, o.__external, frameObject, false);
      if (this.updates !== update) return false;
    }
    return true;
  }

  private hasOtherParent({ __parentInternal }: DisplayObjectInternal): boolean {
    return __parentInternal !== null && __parentInternal !== this.clip;
  }
  /** Returns whether game code has moved a child of the timeline to another parent. */
  private hasLostChild(): boolean {
    for (const o of this.active) if (this.hasOtherParent(o)) return true;
    return false;
  }

  /** Removes the children that the frame doesn't contain. */
  private removeMissing(objects: Objects, isBackwards: boolean, update: int): boolean {
    const { active } = this;
    let at = 0;
    for (let i = 0; i < active.length; ) {
      const o = active[i]!;
      const { depth, characterId } = o.__placement.frameObject;
      while (at < objects.length && objects[at]!.depth < depth) at++;
      const next = objects[at];
      const isSame = next?.depth === depth && next.characterId === characterId;
      if (isSame && !(isBackwards && this.hasOtherParent(o))) {
        i++;
        continue;
      }
      active.splice(i, 1);
      this.remove(o, characterId);
      if (this.updates !== update) return false;
    }
    return true;
  }
  /** Removes a child and stores it for reuse. Children that game code has moved to another parent stay there. */
  private remove(o: Child, characterId: uint): void {
    const { __external } = o;
    const parent = this.clip.__external;
    const isHere = o.__parentInternal === this.clip;
    if (isHere) parent.__removeChildAt(parent.__indexOf(__external));
    // cleared only after "removed" was dispatched, because its listeners may use the property
    forgetName(parent, __external);
    if (!isHere || o.__parentInternal) return;
    setMaskingLayer(o, false); // otherwise children that game code has added would stay masked
    o.__stopAllMovieClips(true, -1);
    this.removed ??= new Map();
    const children = this.removed.get(characterId);
    if (children) children.push(o);
    else this.removed.set(characterId, [o]);
  }

  /** Updates or adds a child for each object of the frame. */
  private placeAll(objects: Objects, isBackwards: boolean, update: int): boolean {
    const { active } = this;
    const others = this.indexesOfOthers();
    let mask: Child | null = null;
    let childIndex = 0;
    let nextOther = 0;
    let activeIndex = 0;
    for (const frameObject of objects) {
      while (others && others[nextOther] === childIndex) {
        childIndex++;
        nextOther++;
      }
      let o: Child | null | undefined = active[activeIndex];
      if (o?.__placement.frameObject.depth !== frameObject.depth) o = this.add(frameObject, activeIndex, childIndex);
      else this.change(o, frameObject, childIndex, isBackwards);
      if (this.updates !== update) return false;
      if (!o) continue;
      if (mask && !covers(mask, frameObject.depth)) mask = this.findMask(activeIndex, frameObject.depth);
      activeIndex++;
      maskByLayer(o, mask);
      setMaskingLayer(o, frameObject.clipDepth > 0);
      if (frameObject.clipDepth) mask = o;
      if (!this.hasOtherParent(o)) childIndex++;
    }
    return true;
  }
  /** Returns the mask for objects at `depth`: the last one before `activeIndex` whose clip depth is `depth` or more. */
  private findMask(activeIndex: int, depth: uint): Child | null {
    for (let i = activeIndex - 1; i >= 0; i--) {
      const o = this.active[i]!;
      if (covers(o, depth)) return o;
    }
    return null;
  }
  /** Returns the indexes of the children that game code has added, or null if there are none. */
  private indexesOfOthers(): int[] | null {
    const { _children } = this.clip;
    let indexes: int[] | null = null;
    for (let i = 0; i < _children.length; i++) {
      if (_children[i]?.__placement) continue;
      indexes ??= [];
      indexes.push(i);
    }
    return indexes;
  }

  private change(o: Child, frameObject: FrameObject, childIndex: int, isBackwards: boolean): void {
    const { clip } = this;
    const { __external, __placement } = o;
    const { frameObject: before } = __placement;
    __placement.frameObject = frameObject;
    if (__placement.isUnloaded) {
      renewObject(__external);
      this.addToClip(o, frameObject, childIndex);
      return;
    }
    // True if the film has placed the child anew since the last update, even in a frame that the clip has skipped.
    const isAnew = before.placingTag !== frameObject.placingTag;
    if (before !== frameObject) placeObject(clip, __external, frameObject, isBackwards || isAnew);
    // The clip's property for this child may hold another child of the same name, so it is set again.
    else if (__external.__name) setName(clip.__external, __external, __external.__name);
    if (clip._children[childIndex] !== o && !this.hasOtherParent(o))
      clip.__external.__addChildAt(__external, childIndex, 'timeline');
  }
  /**
   * Adds a reused or new child. `activeIndex` is its index in `active`, `childIndex` among all children of the clip.
   * Returns null if its character can't be displayed.
   */
  private add(frameObject: FrameObject, activeIndex: int, childIndex: int): Child | null {
    const o = this.reuse(frameObject) ?? this.create(frameObject);
    if (!o) return null;
    this.active.splice(activeIndex, 0, o);
    this.addToClip(o, frameObject, childIndex);
    return o;
  }
  /**
   * Returns a child that was stored for reuse, preferably one that the same tag has placed. Returns null if there is
   * none.
   */
  private reuse(frameObject: FrameObject): Child | null {
    const { characterId, placingTag } = frameObject;
    const children = this.removed?.get(characterId);
    if (!children?.length) return null;
    const same = children.findIndex((o) => o.__placement.frameObject.placingTag === placingTag);
    const [o] = children.splice(same, 1) as [Child]; // if `same` is -1, this takes the last child
    renewObject(o.__external);
    o.__placement.frameObject = frameObject;
    return o;
  }
  private create(frameObject: FrameObject): Child | null {
    const { characterId } = frameObject;
    const { __data, __external } = this.clip;
    // a `characterId` of 0 means that the film changes an object, but there is none at this depth
    const tag = characterId ? __data?.getDefinitionTag(characterId) : null;
    if (!__data || !tag || isInside(__external, tag as IDefinitionTag)) return null;
    const type = getDisplayObjectConstructor(__data, characterId, getFieldType(__external, frameObject));
    if (!type) return null;
    const o = makeSymbol(type, tag).__internal;
    o.__placement = new Placement(frameObject);
    return o as Child;
  }
  private addToClip(o: Child, frameObject: FrameObject, childIndex: int): void {
    const { clip } = this;
    placeObject(clip, o.__external, frameObject, true);
    addWithEvents(o.__external, clip.__external, childIndex);
  }
}

const covers = (mask: Child, depth: uint): boolean => mask.__placement.frameObject.clipDepth >= depth;
