// Makes the children of a clip agree with a frame: what stays is kept, what leaves waits to be used again, what is missing comes from there or is made.

import type { int, uint } from '../../../kernel/asc';
import type { DisplayObjectContainer } from '../../display/DisplayObjectContainer';
import type { DisplayObjectInternal } from '../display/DisplayObjectInternal';
import type { IDefinitionTag } from '../format/swf/tags/ITag';
import { TagDefineSound } from '../format/swf/tags/TagDefineSound';
import type { Frame } from '../format/swf/timeline/Frame';
import type { FrameObject } from '../format/swf/timeline/FrameObject';
import type { Step } from '../format/swf/timeline/steps';
import { introduce, isInside, makeSymbol } from './construction';
import { getDisplayObjectConstructor, getFieldType } from './linkage';
import { forgetName, setName } from './names';
import { moveObject, placeObject } from './placeObject';
import { renewObject } from './renewObject';
import type { TimelineInternal } from './TimelineInternal';

type Objects = readonly FrameObject[];

export function renderFrame(clip: TimelineInternal, frame: Frame, isBackwards: boolean): void {
  if (clip.__built !== clip.__builds) clip.__shown = null; // called in the middle of another frame
  const build = ++clip.__builds;
  const objects = frame.getObjectsSortedByDepth();
  if (objects !== clip.__shown || (isBackwards && hasLost(clip))) {
    const areAllThere = clip._activeObjects.length === objects.length;
    const steps = areAllThere && !isBackwards ? frame.getStepsFrom(clip.__shown) : null;
    if (!steps && !removeOthers(clip, objects, isBackwards, build)) return;
    clip.__shown = objects;
    if (!(steps ? takeSteps(clip, steps, build) : placeAll(clip, objects, isBackwards, build))) return;
  }
  clip.__built = build;
  if (frame.sounds) startSounds(clip, frame);
}

/** All stay where they are in the list. False: a listener brought the clip to another frame meanwhile. */
function takeSteps(clip: TimelineInternal, steps: readonly Step[], build: int): boolean {
  for (const { index, frameObject, matrix } of steps) {
    const o = clip._activeObjects[index] as DisplayObjectInternal;
    o.__frameObject = frameObject;
    if (matrix) moveObject(o, matrix);
    else placeObject(clip, o.__external, frameObject, false);
    if (clip.__builds !== build) return false;
  }
  return true;
}

const isElsewhere = (clip: TimelineInternal, { __parentInternal }: DisplayObjectInternal): boolean =>
  __parentInternal !== null && __parentInternal !== clip;
/** Whether code took one of the timeline's children to another parent. */
function hasLost(clip: TimelineInternal): boolean {
  for (const o of clip._activeObjects) if (isElsewhere(clip, o)) return true;
  return false;
}

/** False: a listener brought the clip to another frame meanwhile. */
function removeOthers(clip: TimelineInternal, objects: Objects, isBackwards: boolean, build: int): boolean {
  const active = clip._activeObjects;
  let at = 0;
  for (let i = 0; i < active.length; ) {
    const o = active[i] as DisplayObjectInternal;
    const { depth, characterId } = o.__frameObject as FrameObject;
    while (at < objects.length && (objects[at] as FrameObject).depth < depth) at++;
    const next = objects[at];
    const isSame = next?.depth === depth && next.characterId === characterId;
    if (isSame && !(isBackwards && isElsewhere(clip, o))) {
      i++;
      continue;
    }
    active.splice(i, 1);
    retire(clip, o, characterId);
    if (clip.__builds !== build) return false;
  }
  return true;
}
/** What code took to another parent stays there. */
function retire(clip: TimelineInternal, o: DisplayObjectInternal, characterId: uint): void {
  const { __external } = o;
  const parent = clip.__external as DisplayObjectContainer;
  const isHere = o.__parentInternal === clip;
  if (isHere) parent.__removeChildAt(parent.__indexOf(__external));
  forgetName(parent, __external); // listeners of "removed" still find it
  if (!isHere || o.__parentInternal) return;
  if (o.__maskingLayer) o.__setEmptyMaskingLayer(); // it may mask what code added
  __external.__stopAllMovieClips(true, -1);
  clip._objectPool ??= new Map();
  const pool = clip._objectPool.get(characterId);
  if (pool) pool.push(o);
  else clip._objectPool.set(characterId, [o]);
}

/** Children that code added keep their indexes; the timeline's go around them. */
function placeAll(clip: TimelineInternal, objects: Objects, isBackwards: boolean, build: int): boolean {
  const active = clip._activeObjects;
  const others = indexesOfOthers(clip);
  let mask: DisplayObjectInternal | null = null;
  let index = 0;
  let nextOther = 0;
  let at = 0;
  for (const frameObject of objects) {
    while (others && others[nextOther] === index) {
      index++;
      nextOther++;
    }
    let o: DisplayObjectInternal | null | undefined = active[at];
    if (o?.__frameObject?.depth !== frameObject.depth) o = add(clip, frameObject, at, index);
    else keep(clip, o, frameObject, index, isBackwards);
    if (clip.__builds !== build) return false;
    if (!o) continue;
    if (mask && !reaches(mask, frameObject.depth)) mask = findMask(active, at, frameObject.depth);
    at++;
    applyMask(o, frameObject.clipDepth > 0, mask);
    if (frameObject.clipDepth) mask = o;
    if (!isElsewhere(clip, o)) index++;
  }
  return true;
}
const reaches = (mask: DisplayObjectInternal, depth: uint): boolean =>
  (mask.__frameObject as FrameObject).clipDepth >= depth;
/** Within one mask others may begin and end. Of those below `at` the uppermost counts. */
function findMask(active: readonly DisplayObjectInternal[], at: int, depth: uint): DisplayObjectInternal | null {
  for (let i = at - 1; i >= 0; i--) {
    const o = active[i] as DisplayObjectInternal;
    if (reaches(o, depth)) return o;
  }
  return null;
}
/** Where the children stand that game code added; null if there are none. */
function indexesOfOthers(clip: TimelineInternal): int[] | null {
  let indexes: int[] | null = null;
  for (let i = 0; i < clip._children.length; i++) {
    if (clip._children[i]?._createdByTimeline) continue;
    indexes ??= [];
    indexes.push(i);
  }
  return indexes;
}

function keep(
  clip: TimelineInternal,
  o: DisplayObjectInternal,
  frameObject: FrameObject,
  index: int,
  isBackwards: boolean,
): void {
  const { __external, __frameObject: before } = o;
  o.__frameObject = frameObject;
  if (o.__unloaded) {
    renewObject(__external);
    enter(clip, o, frameObject, index);
    return;
  }
  const isAnew = before?.p !== frameObject.p; // also where the clip jumped over the frame that placed it
  if (before !== frameObject) placeObject(clip, __external, frameObject, isBackwards || isAnew);
  else if (__external.__name) setName(clip.__external, __external, __external.__name); // another may have had it
  if (clip._children[index] !== o && !isElsewhere(clip, o))
    (clip.__external as DisplayObjectContainer).__addChildAt(__external, index, false, false);
}
/** Null: there is nothing to show of this character. */
function add(clip: TimelineInternal, frameObject: FrameObject, at: int, index: int): DisplayObjectInternal | null {
  const o = reuse(clip, frameObject) ?? make(clip, frameObject);
  if (!o) return null;
  o.__frameObject = frameObject;
  clip._activeObjects.splice(at, 0, o);
  enter(clip, o, frameObject, index);
  return o;
}
/** Rather one that was placed by the same tag. */
function reuse(clip: TimelineInternal, frameObject: FrameObject): DisplayObjectInternal | null {
  const pool = clip._objectPool?.get(frameObject.characterId);
  if (!pool?.length) return null;
  const same = pool.findIndex((o) => o.__frameObject?.p === frameObject.p);
  const [o] = pool.splice(same, 1) as [DisplayObjectInternal]; // -1: the last one
  renewObject(o.__external);
  return o;
}
function make(clip: TimelineInternal, frameObject: FrameObject): DisplayObjectInternal | null {
  const { characterId } = frameObject;
  const { __data, __external } = clip;
  const tag = characterId ? __data?.getDefinitionTag(characterId) : null; // 0: a move where nothing stands
  if (!__data || !tag || isInside(__external, tag as IDefinitionTag)) return null;
  const type = getDisplayObjectConstructor(__data, characterId, getFieldType(__external, __data, frameObject));
  if (!type) return null;
  const o = makeSymbol(type, tag).__internal;
  o._createdByTimeline = true;
  return o;
}
function enter(clip: TimelineInternal, o: DisplayObjectInternal, frameObject: FrameObject, index: int): void {
  placeObject(clip, o.__external, frameObject, true);
  o.__external.__concatTotalFrames(clip._concatenatedTotalFrames);
  introduce(o.__external, clip.__external as DisplayObjectContainer, index);
}

function applyMask(o: DisplayObjectInternal, isMask: boolean, mask: DisplayObjectInternal | null): void {
  o.__setMaskInternal(mask?.__external ?? null);
  if (isMask) {
    if (o.__maskingLayer || o.__maskingLayerDisabled) return;
    o.__maskingLayer = true;
    o.__changeMasking();
  } else if (o.__maskingLayer) o.__setEmptyMaskingLayer();
}

function startSounds(clip: TimelineInternal, { sounds }: Frame): void {
  for (const { soundId, soundInfo } of sounds ?? []) {
    const tag = clip.__data?.getDefinitionTag(soundId);
    if (tag instanceof TagDefineSound) clip.__external.__getSoundEngine().process(tag, soundInfo);
  }
}
