// Updates the children of a clip for a frame. Children that stay are kept, removed ones are stored for reuse, and
// missing ones are reused or created.

import type { int, uint } from '../../../kernel/asc';
import type { DisplayObjectContainer } from '../../display/DisplayObjectContainer';
import type { DisplayObjectInternal, Writable } from '../display/DisplayObjectInternal';
import { maskByLayer, setMaskingLayer } from '../display/masks';
import type { IDefinitionTag } from '../format/swf/tags/ITag';
import { TagDefineSound } from '../format/swf/tags/TagDefineSound';
import type { ObjectChange } from '../format/swf/timeline/changes';
import type { Frame } from '../format/swf/timeline/Frame';
import type { FrameObject } from '../format/swf/timeline/FrameObject';
import { playFilmSound } from '../sound/SWFSoundEngine';
import { addWithEvents, isInside, makeSymbol, renewObject } from './construction';
import { getDisplayObjectConstructor, getFieldType } from './linkage';
import { forgetName, setName } from './names';
import { moveObject, placeObject } from './placeObject';
import type { TimelineInternal } from './TimelineInternal';

type Objects = readonly FrameObject[];
type Child = Writable<'__frameObject'>;

export function renderFrame(clip: TimelineInternal, frame: Frame, isBackwards: boolean): void {
  // If the previous update was interrupted, some children may be missing or outdated, so all of them are checked.
  if (clip.__built !== clip.__builds) clip.__shown = null;
  const build = ++clip.__builds;
  const objects = frame.getObjectsSortedByDepth();
  if (objects !== clip.__shown || (isBackwards && hasLostChild(clip))) {
    const areAllThere = clip._activeObjects.length === objects.length;
    const changes = areAllThere && !isBackwards ? frame.getChangesFrom(clip.__shown) : null;
    if (!changes && !removeMissing(clip, objects, isBackwards, build)) return;
    clip.__shown = objects;
    if (!(changes ? applyChanges(clip, changes, build) : placeAll(clip, objects, isBackwards, build))) return;
  }
  clip.__built = build;
  if (frame.sounds) startSounds(clip, frame);
}

/** Updates children without adding or removing any. Returns false if a listener has moved the clip to another frame. */
function applyChanges(clip: TimelineInternal, changes: readonly ObjectChange[], build: int): boolean {
  for (const { index, frameObject, matrix } of changes) {
    const o = clip._activeObjects[index] as Child;
    o.__frameObject = frameObject;
    if (matrix) moveObject(o, matrix);
    else placeObject(clip, o.__external, frameObject, false);
    if (clip.__builds !== build) return false;
  }
  return true;
}

const hasOtherParent = (clip: TimelineInternal, { __parentInternal }: DisplayObjectInternal): boolean =>
  __parentInternal !== null && __parentInternal !== clip;
/** Returns whether game code has moved a child of the timeline to another parent. */
function hasLostChild(clip: TimelineInternal): boolean {
  for (const o of clip._activeObjects) if (hasOtherParent(clip, o)) return true;
  return false;
}

/**
 * Removes the children that the frame doesn't contain. Returns false if a listener has moved the clip to another frame.
 */
function removeMissing(clip: TimelineInternal, objects: Objects, isBackwards: boolean, build: int): boolean {
  const active = clip._activeObjects;
  let at = 0;
  for (let i = 0; i < active.length; ) {
    const o = active[i] as DisplayObjectInternal;
    const { depth, characterId } = o.__frameObject as FrameObject;
    while (at < objects.length && (objects[at] as FrameObject).depth < depth) at++;
    const next = objects[at];
    const isSame = next?.depth === depth && next.characterId === characterId;
    if (isSame && !(isBackwards && hasOtherParent(clip, o))) {
      i++;
      continue;
    }
    active.splice(i, 1);
    remove(clip, o, characterId);
    if (clip.__builds !== build) return false;
  }
  return true;
}
/** Removes a child and stores it for reuse. Children that game code has moved to another parent stay there. */
function remove(clip: TimelineInternal, o: DisplayObjectInternal, characterId: uint): void {
  const { __external } = o;
  const parent = clip.__external as DisplayObjectContainer;
  const isHere = o.__parentInternal === clip;
  if (isHere) parent.__removeChildAt(parent.__indexOf(__external));
  // cleared only after "removed" was dispatched, because its listeners may use the property
  forgetName(parent, __external);
  if (!isHere || o.__parentInternal) return;
  setMaskingLayer(o, false); // otherwise children that game code has added would stay masked
  __external.__stopAllMovieClips(true, -1);
  clip._objectPool ??= new Map();
  const pool = clip._objectPool.get(characterId);
  if (pool) pool.push(o);
  else clip._objectPool.set(characterId, [o]);
}

/**
 * Places all objects of the frame. Children that game code has added keep their indexes. Returns false if a listener
 * has moved the clip to another frame.
 */
function placeAll(clip: TimelineInternal, objects: Objects, isBackwards: boolean, build: int): boolean {
  const active = clip._activeObjects;
  const others = indexesOfOthers(clip);
  let mask: DisplayObjectInternal | null = null;
  let childIndex = 0;
  let nextOther = 0;
  let activeIndex = 0;
  for (const frameObject of objects) {
    while (others && others[nextOther] === childIndex) {
      childIndex++;
      nextOther++;
    }
    let o: DisplayObjectInternal | null | undefined = active[activeIndex];
    if (o?.__frameObject?.depth !== frameObject.depth) o = addChild(clip, frameObject, activeIndex, childIndex);
    else update(clip, o, frameObject, childIndex, isBackwards);
    if (clip.__builds !== build) return false;
    if (!o) continue;
    if (mask && !covers(mask, frameObject.depth)) mask = findMask(active, activeIndex, frameObject.depth);
    activeIndex++;
    maskByLayer(o, mask);
    setMaskingLayer(o, frameObject.clipDepth > 0);
    if (frameObject.clipDepth) mask = o;
    if (!hasOtherParent(clip, o)) childIndex++;
  }
  return true;
}
const covers = (mask: DisplayObjectInternal, depth: uint): boolean =>
  (mask.__frameObject as FrameObject).clipDepth >= depth;
/** Returns the mask for objects at `depth`: the last one before `activeIndex` whose clip depth is `depth` or more. */
function findMask(
  active: readonly DisplayObjectInternal[],
  activeIndex: int,
  depth: uint,
): DisplayObjectInternal | null {
  for (let i = activeIndex - 1; i >= 0; i--) {
    const o = active[i] as DisplayObjectInternal;
    if (covers(o, depth)) return o;
  }
  return null;
}
/** Returns the indexes of the children that game code has added, or null if there are none. */
function indexesOfOthers(clip: TimelineInternal): int[] | null {
  let indexes: int[] | null = null;
  for (let i = 0; i < clip._children.length; i++) {
    if (clip._children[i]?._createdByTimeline) continue;
    indexes ??= [];
    indexes.push(i);
  }
  return indexes;
}

function update(
  clip: TimelineInternal,
  o: Child,
  frameObject: FrameObject,
  childIndex: int,
  isBackwards: boolean,
): void {
  const { __external, __frameObject: before } = o;
  o.__frameObject = frameObject;
  if (o.__unloaded) {
    renewObject(__external);
    addToParent(clip, o, frameObject, childIndex);
    return;
  }
  // True if the film has placed the child anew since the last update, even in a frame that the clip has skipped.
  const isAnew = before?.placingTag !== frameObject.placingTag;
  if (before !== frameObject) placeObject(clip, __external, frameObject, isBackwards || isAnew);
  // The clip's property for this child may hold another child of the same name, so it is set again.
  else if (__external.__name) setName(clip.__external, __external, __external.__name);
  if (clip._children[childIndex] !== o && !hasOtherParent(clip, o))
    (clip.__external as DisplayObjectContainer).__addChildAt(__external, childIndex, false, false);
}
/**
 * Adds a new or reused child. `activeIndex` is its index among the children of the timeline, `childIndex` among all
 * children of the clip. Returns null if its character can't be displayed.
 */
function addChild(
  clip: TimelineInternal,
  frameObject: FrameObject,
  activeIndex: int,
  childIndex: int,
): DisplayObjectInternal | null {
  const o: Child | null = reuse(clip, frameObject) ?? create(clip, frameObject);
  if (!o) return null;
  o.__frameObject = frameObject;
  clip._activeObjects.splice(activeIndex, 0, o);
  addToParent(clip, o, frameObject, childIndex);
  return o;
}
/**
 * Returns a child that was stored for reuse, preferably one that the same tag has placed. Returns null if there is
 * none.
 */
function reuse(clip: TimelineInternal, frameObject: FrameObject): DisplayObjectInternal | null {
  const pool = clip._objectPool?.get(frameObject.characterId);
  if (!pool?.length) return null;
  const same = pool.findIndex((o) => o.__frameObject?.placingTag === frameObject.placingTag);
  const [o] = pool.splice(same, 1) as [DisplayObjectInternal]; // if `same` is -1, this takes the last child
  renewObject(o.__external);
  return o;
}
function create(clip: TimelineInternal, frameObject: FrameObject): DisplayObjectInternal | null {
  const { characterId } = frameObject;
  const { __data, __external } = clip;
  // a `characterId` of 0 means that the film changes an object, but there is none at this depth
  const tag = characterId ? __data?.getDefinitionTag(characterId) : null;
  if (!__data || !tag || isInside(__external, tag as IDefinitionTag)) return null;
  const type = getDisplayObjectConstructor(__data, characterId, getFieldType(__external, frameObject));
  if (!type) return null;
  const o = makeSymbol(type, tag).__internal;
  o._createdByTimeline = true;
  return o;
}
function addToParent(
  clip: TimelineInternal,
  o: DisplayObjectInternal,
  frameObject: FrameObject,
  childIndex: int,
): void {
  placeObject(clip, o.__external, frameObject, true);
  o.__external.__concatTotalFrames(clip._concatenatedTotalFrames);
  addWithEvents(o.__external, clip.__external as DisplayObjectContainer, childIndex);
}

function startSounds(clip: TimelineInternal, { sounds }: Frame): void {
  for (const { soundId, soundInfo } of sounds ?? []) {
    const tag = clip.__data?.getDefinitionTag(soundId);
    if (tag instanceof TagDefineSound) playFilmSound(clip.__external, tag, soundInfo);
  }
}
