import type { IDefinitionTag } from '../../../contracts/film';
import { as, type Interface, type uint } from '../../../kernel/asc';
import type { DisplayObject } from '../../display/DisplayObject';
import { findTag } from './linkage';

type Kind<T> = Interface<T> | (abstract new (...args: never[]) => T);

/** An object of a class for one kind of tag. */
export interface TaggedSymbol<T> {
  /** Set ahead of the constructor when a timeline makes the object. */
  __tag: T | null;
  /** It shows its tag. */
  __constructed: boolean;
}

/** The first tag of that kind among the arguments, else the one that was set before, else that of the class. Null: none, or it has one already. */
export function bindTag<T extends IDefinitionTag>(
  object: TaggedSymbol<T>,
  args: readonly unknown[],
  kind: Kind<T>,
): T | null {
  if (object.__constructed) return null;
  let tag: T | null = null;
  for (const arg of args) tag ??= as(arg, kind);
  tag ??= object.__tag ?? as(findTag(object.constructor), kind);
  if (!tag) return null;
  object.__tag = tag;
  object.__constructed = true;
  return tag;
}
export function bindDisplayTag<T extends IDefinitionTag>(
  object: TaggedSymbol<T> & DisplayObject,
  args: readonly unknown[],
  kind: Kind<T>,
): T | null {
  const tag = bindTag(object, args, kind);
  if (tag) countFor(object, tag.root.uid, tag.characterId);
  return tag;
}
/** The film stays in use as long as the object is on the stage. */
function countFor({ __internal }: DisplayObject, uid: number, characterId: uint): void {
  __internal.__swfUID = uid;
  __internal.__swfTagUID = characterId;
  __internal.__updateReferenceCount();
}
