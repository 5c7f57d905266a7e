import { as, type Interface } from '../../../kernel/asc';
import type { DisplayObject } from '../../display/DisplayObject';
import type { IDefinitionTag } from '../format/swf/tags/ITag';
import { findTag } from './linkage';

/** An object of a class for one kind of tag. */
interface TaggedObject<T> extends DisplayObject {
  /** Set ahead of the constructor when a timeline makes the object. */
  __tag: T | null;
}

/**
 * The first tag of that kind among the arguments, else the one that was set before, else that of the class. Null: there is none, or
 * the object shows one already. The film stays in use as long as the object is on the stage.
 */
export function bindTag<T extends IDefinitionTag>(
  object: TaggedObject<T>,
  args: readonly unknown[],
  kind: Interface<T> | (abstract new (...args: never[]) => T),
): T | null {
  const o = object.__internal;
  if (o.__swfUID > -1) return null;
  let tag: T | null = null;
  for (const arg of args) tag ??= as(arg, kind);
  tag ??= object.__tag ?? as(findTag(object.constructor), kind);
  if (!tag) return null;
  object.__tag = tag;
  o.__swfUID = tag.root.uid;
  o.__swfTagUID = tag.characterId;
  o.__updateReferenceCount();
  return tag;
}
