// Makes the children of a clip agree with a frame: what stays is kept, what leaves waits to be used again, what is missing comes from there or is made.

import type { int } from '../../../kernel/asc';
import type { DisplayObject } from '../../display/DisplayObject';
import type { DisplayObjectContainer } from '../../display/DisplayObjectContainer';
import { Dirty } from '../display/flags';
import type { IDefinitionTag } from '../format/swf/tags/ITag';
import { TagDefineSound } from '../format/swf/tags/TagDefineSound';
import type { Frame } from '../format/swf/timeline/Frame';
import type { FrameObject } from '../format/swf/timeline/FrameObject';
import type { Step } from '../format/swf/timeline/steps';
import { introduce, isInside, makeSymbol } from './construction';
import { getDisplayObjectConstructor, getFieldType } from './linkage';
import { forgetName } from './names';
import { moveObject, placeObject } from './placeObject';
import { renewObject } from './renewObject';
import type { ActiveEntry, TimelineInternal } from './TimelineInternal';

type Objects = readonly FrameObject[];

export function renderFrame(clip: TimelineInternal, frame: Frame, isBackwards: boolean): void {
  const build = ++clip.__builds;
  const objects = frame.getObjectsSortedByDepth();
  const steps = isBackwards || objects === clip.__shown ? null : frame.getStepsFrom(clip.__shown);
  if (steps && clip._activeObjects.length === objects.length) {
    clip.__shown = objects;
    if (!takeSteps(clip, steps, build)) return;
  } else if (objects !== clip.__shown) {
    if (!removeOthers(clip, objects, isBackwards, build)) return;
    clip.__shown = objects;
    if (!placeAll(clip, objects, isBackwards, build)) return;
  }
  if (frame.sounds) startSounds(clip, frame);
}

/** All stay where they are in the list. False: a listener brought the clip to another frame meanwhile. */
function takeSteps(clip: TimelineInternal, steps: readonly Step[], build: int): boolean {
  for (const { index, frameObject, matrix } of steps) {
    const entry = clip._activeObjects[index] as ActiveEntry;
    entry.frameObject = frameObject;
    if (matrix) moveObject(entry.object.__internal, matrix);
    else placeObject(clip, entry.object, frameObject, false);
    if (clip.__builds !== build) return false;
  }
  return true;
}

const isElsewhere = (clip: TimelineInternal, { __internal }: DisplayObject): boolean =>
  __internal.__parentInternal !== null && __internal.__parentInternal !== clip;

/** False: a listener brought the clip to another frame meanwhile. */
function removeOthers(clip: TimelineInternal, objects: Objects, isBackwards: boolean, build: int): boolean {
  const active = clip._activeObjects;
  let at = 0;
  for (let i = 0; i < active.length; ) {
    const entry = active[i] as ActiveEntry;
    const { depth, characterId } = entry.frameObject;
    while (at < objects.length && (objects[at] as FrameObject).depth < depth) at++;
    const next = objects[at];
    const isSame = next?.depth === depth && next.characterId === characterId;
    if (isSame && !(isBackwards && isElsewhere(clip, entry.object))) {
      i++;
      continue;
    }
    active.splice(i, 1);
    retire(clip, entry);
    if (clip.__builds !== build) return false;
  }
  return true;
}
/** What code took to another parent stays there. */
function retire(clip: TimelineInternal, entry: ActiveEntry): void {
  const { object } = entry;
  forgetName(clip.__external, object);
  if (object.__internal.__parentInternal !== clip) return;
  const parent = clip.__external as DisplayObjectContainer;
  parent.__removeChildAt(parent.__indexOf(object));
  if (object.__internal.__parentInternal) return;
  object.__stopAllMovieClips(true, -1);
  const { characterId } = entry.frameObject;
  clip._objectPool ??= new Map();
  const pool = clip._objectPool.get(characterId);
  if (pool) pool.push(entry);
  else clip._objectPool.set(characterId, [entry]);
}

/** Children that code added keep their indexes; the timeline's go around them. */
function placeAll(clip: TimelineInternal, objects: Objects, isBackwards: boolean, build: int): boolean {
  const active = clip._activeObjects;
  const others = indexesOfOthers(clip);
  let mask: ActiveEntry | null = null;
  let index = 0;
  let nextOther = 0;
  let at = 0;
  for (const frameObject of objects) {
    while (others && others[nextOther] === index) {
      index++;
      nextOther++;
    }
    let entry: ActiveEntry | null | undefined = active[at];
    if (entry?.frameObject.depth !== frameObject.depth) entry = add(clip, frameObject, at, index);
    else keep(clip, entry, frameObject, index, isBackwards);
    if (clip.__builds !== build) return false;
    if (!entry) continue;
    at++;
    if (mask && mask.frameObject.clipDepth < frameObject.depth) mask = null;
    applyMask(entry, mask);
    if (frameObject.clipDepth) mask = entry;
    if (!isElsewhere(clip, entry.object)) index++;
  }
  return true;
}
/** Null: there are none. */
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
  entry: ActiveEntry,
  frameObject: FrameObject,
  index: int,
  isBackwards: boolean,
): void {
  const { object, frameObject: before } = entry;
  entry.frameObject = frameObject;
  if (object.__internal.__unloaded) {
    renewObject(object);
    enter(clip, object, frameObject, index);
    return;
  }
  if (before !== frameObject) placeObject(clip, object, frameObject, isBackwards || frameObject.replaced);
  if (clip._children[index] !== object.__internal && !isElsewhere(clip, object))
    (clip.__external as DisplayObjectContainer).__addChildAt(object, index, false, false);
}
/** Null: there is nothing to show of this character. */
function add(clip: TimelineInternal, frameObject: FrameObject, at: int, index: int): ActiveEntry | null {
  const entry = reuse(clip, frameObject) ?? make(clip, frameObject);
  if (!entry) return null;
  clip._activeObjects.splice(at, 0, entry);
  enter(clip, entry.object, frameObject, index);
  return entry;
}
/** Rather one that was placed by the same tag. */
function reuse(clip: TimelineInternal, frameObject: FrameObject): ActiveEntry | null {
  const pool = clip._objectPool?.get(frameObject.characterId);
  if (!pool?.length) return null;
  const same = pool.findIndex((entry) => entry.frameObject.p === frameObject.p);
  const [entry] = pool.splice(same, 1) as [ActiveEntry]; // -1: the last one
  entry.frameObject = frameObject;
  renewObject(entry.object);
  return entry;
}
function make(clip: TimelineInternal, frameObject: FrameObject): ActiveEntry | null {
  const { characterId } = frameObject;
  const { __data, __external } = clip;
  const tag = characterId ? __data?.getDefinitionTag(characterId) : null; // 0: a move where nothing stands
  if (!__data || !tag || isInside(__external, tag as IDefinitionTag)) return null;
  const type = getDisplayObjectConstructor(__data, characterId, getFieldType(__external, __data, frameObject));
  if (!type) return null;
  const object = makeSymbol(type, tag);
  object.__internal._createdByTimeline = true;
  return { object, frameObject };
}
function enter(clip: TimelineInternal, object: DisplayObject, frameObject: FrameObject, index: int): void {
  placeObject(clip, object, frameObject, false);
  object.__concatTotalFrames(clip._concatenatedTotalFrames);
  introduce(object, clip.__external as DisplayObjectContainer, index);
}

function applyMask({ object, frameObject }: ActiveEntry, mask: ActiveEntry | null): void {
  const o = object.__internal;
  o.__setMaskInternal(mask?.object ?? null);
  if (frameObject.clipDepth) {
    if (o.__maskingLayer || o.__maskingLayerDisabled) return;
    o.__maskingLayer = true;
    o.__setDisableDraw();
    o.__setNeedCache();
    o.__setDirty(Dirty.CONTENT);
  } else if (o.__maskingLayer) o.__setEmptyMaskingLayer();
}

function startSounds(clip: TimelineInternal, { sounds }: Frame): void {
  for (const { soundId, soundInfo } of sounds ?? []) {
    const tag = clip.__data?.getDefinitionTag(soundId);
    if (tag instanceof TagDefineSound) clip.__external.__getSoundEngine().process(tag, soundInfo);
  }
}
