import { as, type Interface } from '../../../kernel/asc';
import type { DisplayObject } from '../../display/DisplayObject';
import { setFilm } from '../display/filmUse';
import type { SWF } from '../format/swf/SWF';
import type { IDefinitionTag } from '../format/swf/tags/ITag';
import { findTag } from './linkage';

/**
 * Finds the tag that defines the content of a display object, and stores it in `object.__tag`: the first tag of type
 * `kind` in `args`, or else the one that is in `object.__tag` already, or else the one that a film links to the object's
 * class. Returns null if there is none, or if the object was linked before. A linked object keeps its film loaded while
 * it is on the stage.
 */
export function bindTag<T extends object>(
  object: DisplayObject,
  args: readonly unknown[],
  kind: Interface<T> | (abstract new (...args: never[]) => T),
): T | null {
  const o = object.__internal;
  if (o.__swfUID > -1) return null;
  let found: T | null = null;
  for (const arg of args) found ??= as(arg, kind);
  found ??= as(object.__tag, kind) ?? as(findTag(object.constructor), kind);
  if (!found) return null;
  const tag = found as IDefinitionTag | SWF;
  object.__tag = tag;
  if ('characterId' in tag) setFilm(o, tag.root.uid, tag.characterId);
  else setFilm(o, tag.uid, 0);
  return found;
}
