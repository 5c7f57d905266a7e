// Creates objects for whole films, and for symbols that game code asks for.

import { className, type int, type uint } from '../../../kernel/asc';
import type { DisplayObject } from '../../display/DisplayObject';
import type { DisplayObjectContainer } from '../../display/DisplayObjectContainer';
import type { LoaderInfo } from '../../display/LoaderInfo';
import { catalogInfo } from '../../system/catalogs';
import { findLinkedTag, swf } from '../format/swf/registry';
import type { SWF } from '../format/swf/SWF';
import { bindClass, getDisplayObjectConstructor, isSymbolClass } from './linkage';
import { addWithEvents, makeSymbol, runConstructor, type SymbolClass } from './makeSymbol';

let roots: int = 0;

/**
 * Creates the root object of a film, or of the application if `film` is null. Its name ("root1", "root2" …),
 * `LoaderInfo` and parent are set before its constructor runs. "added" and "addedToStage" are dispatched afterwards.
 */
export function createRoot(
  type: SymbolClass,
  film: SWF | null,
  parent: DisplayObjectContainer,
  index: int,
  info: LoaderInfo,
): DisplayObject {
  const object = makeSymbol(type, film);
  object.__rootInfo = info;
  object.__name = `root${++roots}`;
  info._content = object;
  addWithEvents(object, parent, index);
  return object;
}
/** Creates an object that shows the symbol which the film exports by this name. Returns null if there is none. */
export function createSymbol(film: SWF, name: string): DisplayObject | null {
  const id = film.getSWFSymbol(name)?.tagId;
  const tag = id === undefined ? null : film.getDefinitionTag(id);
  const type = tag && getDisplayObjectConstructor(film, id!);
  if (!type) return null;
  const object = makeSymbol(type, tag);
  runConstructor(object);
  return object;
}
/**
 * Like `getDisplayObjectConstructor`, but for programs that create the objects with `new`. As several symbols can have
 * the same class, this returns a subclass whose objects always show the given symbol.
 */
export function getDisplayObjectConstructorPublicAPI(film: SWF, characterId: uint): SymbolClass | null {
  const type = getDisplayObjectConstructor(film, characterId);
  const tag = film.getDefinitionTag(characterId);
  return type && tag && bindClass(type, tag);
}
/** Returns the names of the classes that the application provides for a film's symbols. */
export const getOwnSymbolNames = (film: SWF): string[] => [...(catalogInfo.get(film.getHash() ?? '') ?? [])];

/**
 * Called when game code looks up a definition in the application domain of a film. Several films can link
 * symbols of their own to the same class. So if the definition is such a class, this returns a version of it whose
 * objects show the symbol of this film. Other definitions are returned unchanged.
 */
export function proxyDefinition(uid: uint, definition: unknown): unknown {
  const name = typeof definition === 'function' && isSymbolClass(definition) && className(definition);
  const film = swf.get(uid);
  const tag = name && film && findLinkedTag(film, name);
  return tag ? bindClass(definition as SymbolClass, tag) : definition;
}
