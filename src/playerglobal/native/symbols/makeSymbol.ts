// Creates display objects of films. They are placed and added to their parent before their constructor runs.

import { type int, logFailure } from '../../../kernel/asc';
import { DisplayObject } from '../../display/DisplayObject';
import type { DisplayObjectContainer } from '../../display/DisplayObjectContainer';
import { blank, construct, resetFields } from '../display/construct';
import type { DisplayObjectInternal } from '../display/DisplayObjectInternal';
import { setParent, setStage } from '../display/tree';
import type { SWF } from '../format/swf/SWF';
import type { IDefinitionTag } from '../format/swf/tags/ITag';

export type SymbolClass = new (...args: never[]) => DisplayObject;

/**
 * Returns true if the object or one of its ancestors already shows this character. Placing the character there again
 * would cause an endless recursion.
 */
export function isInside(object: DisplayObject, tag: IDefinitionTag): boolean {
  for (let o: DisplayObjectInternal | null = object.__internal; o; o = o.__renderParentInternal)
    if (o.__external.__tag === tag) return true;
  return false;
}
/** Creates an object without running its constructor. */
export function makeSymbol(type: SymbolClass, tag: IDefinitionTag | SWF | null): DisplayObject {
  const object = blank(type as new () => DisplayObject, DisplayObject);
  if (tag) object.presetTag(tag);
  return object;
}
/** The fields of display objects that keep their values. All others return to their defaults, or are deleted. */
const KEPT: ReadonlySet<string> = new Set([
  '__internal',
  '__tag',
  '_eventListeners', // they were removed together with the object
  '__weakStorageToken',
]);
/** Resets an object to its state before the constructor ran, so that a timeline can use it again. */
export function renewObject(object: DisplayObject): void {
  resetFields(object, (name) => KEPT.has(name));
  object.__internal.__renew();
}
/** Runs the constructor of an object. If it throws, the error is logged and the object is kept. */
export function runConstructor(object: DisplayObject): void {
  try {
    construct(object);
  } catch (e) {
    logFailure(e);
  }
}
/** Adds an object to its parent without dispatching events, then runs its constructor. */
export function addWithoutEvents(object: DisplayObject, parent: DisplayObjectContainer, index: int): void {
  parent.__addChildAt(object, index, 'makeSymbol');
  runConstructor(object);
}
/**
 * Adds an object and runs its constructor. Then dispatches "added" and "addedToStage", unless the object has been
 * removed.
 */
export function addWithEvents(object: DisplayObject, parent: DisplayObjectContainer, index: int): void {
  addWithoutEvents(object, parent, index);
  const o = object.__internal;
  if (o.__parent !== parent) return;
  setParent(o, parent);
  if (o.__parent === parent) setStage(o, parent.__internal._stage, parent.__internal.__stageInternal);
}
