import { as, type Interface } from '../../../kernel/asc';
import type { DisplayObject } from '../../display/DisplayObject';
import { setFilm } from '../display/filmUse';
import type { IDefinitionTag } from '../format/swf/tags/ITag';
import { findTag } from './linkage';

/**
 * Finds the tag that defines the content of a display object, and links the two: the first tag of type `kind` in
 * `args`, or else the one in `object.__tag`, or else the one that a film links to the object's class. Returns null if
 * there is none, or if the object was linked before. A linked object keeps its film loaded while it is on the stage.
 */
export function bindTag<T extends IDefinitionTag>(
  object: DisplayObject,
  args: readonly unknown[],
  kind: Interface<T> | (abstract new (...args: never[]) => T),
): T | null {
  const o = object.__internal;
  if (o.__swfUID > -1) return null;
  let tag: T | null = null;
  for (const arg of args) tag ??= as(arg, kind);
  tag ??= as(object.__tag, kind) ?? as(findTag(object.constructor), kind);
  if (!tag) return null;
  object.__tag = tag;
  o.__staticContent = true;
  setFilm(o, tag.root.uid, tag.characterId);
  return tag;
}
