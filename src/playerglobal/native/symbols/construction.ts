// Symbols come to life in an order of their own: made, placed and added to their parent, and only then constructed and told about it.

import { blank, construct, type int, logFailure } from '../../../kernel/asc';
import { DisplayObject } from '../../display/DisplayObject';
import type { DisplayObjectContainer } from '../../display/DisplayObjectContainer';
import type { SymbolClass } from '../../display/sockets';
import type { SWF } from '../format/swf/SWF';
import type { IDefinitionTag } from '../format/swf/tags/ITag';
import { scope } from '../now';

/** Whether the object, or one around it, shows that character already: placed once more in itself it would never end. */
export function isInside(object: DisplayObject, tag: IDefinitionTag): boolean {
  for (let o: DisplayObject | null = object; o; o = o.__internal.__parent ?? o.__internal.__stageParent)
    if (o.__internal.__swfTagUID === tag.characterId && o.__internal.__swfUID === tag.root.uid) return true;
  return false;
}
/** It waits for its constructor. */
export function makeSymbol(type: SymbolClass, tag: IDefinitionTag | SWF | null): DisplayObject {
  const object = blank(type as new () => DisplayObject, DisplayObject);
  if (tag) object.presetTag(tag);
  return object;
}
/** What the constructor throws is logged; the object stays. */
export function runConstructor(object: DisplayObject): void {
  const before = scope.__setPublicScope(true);
  try {
    construct(object);
  } catch (e) {
    logFailure(e);
  } finally {
    scope.__setPublicScope(before);
  }
}
/** Adds an object that waits, and constructs it. Nobody is told. */
export function addSilently(object: DisplayObject, parent: DisplayObjectContainer, index: int): void {
  parent.__addChildAt(object, index, true, false);
  runConstructor(object);
}
/** The same, and then sends "added" and "addedToStage" if it is still there. */
export function introduce(object: DisplayObject, parent: DisplayObjectContainer, index: int): void {
  addSilently(object, parent, index);
  const o = object.__internal;
  if (o.__parent !== parent) return;
  object.__broadcastSetParent(parent);
  if (o.__parent === parent) object.__broadcastSetStage(parent.__internal._stage, parent.__internal.__stageInternal);
}
