import { catalogInfo, className, type int } from '../../../kernel/asc';
import type { SymbolClass, SymbolFactory } from '../../display/sockets';
import { symbols } from '../../display/sockets';
import { symbolClasses } from '../../utils/symbolClasses';
import { findLinkedTag, swf } from '../format/swf/registry';
import { addWithEvents, makeSymbol, runConstructor } from './construction';
import { bindClass, getDisplayObjectConstructor, isSymbolClass } from './linkage';

let roots: int = 0;

export const symbolFactory: SymbolFactory = {
  createRoot(type, film, parent, index, info) {
    const object = makeSymbol(type, film);
    object.__root = true;
    object.__name = `root${++roots}`;
    object.__internal._loaderInfo = info;
    info._content = object;
    if (parent) addWithEvents(object, parent, index);
    else runConstructor(object);
    return object;
  },
  createSymbol(timeline, name) {
    const id = timeline.getSWFSymbol(name)?.tagId;
    const tag = id === undefined ? null : timeline.getDefinitionTag(id);
    const type = tag && getDisplayObjectConstructor(timeline, id as int, null);
    if (!type) return null;
    const object = makeSymbol(type, tag);
    runConstructor(object);
    return object;
  },
  getDisplayObjectConstructor,
  getDisplayObjectConstructorPublicAPI(timeline, characterId, fieldType) {
    const type = getDisplayObjectConstructor(timeline, characterId, fieldType);
    const tag = timeline.getDefinitionTag(characterId);
    return type && tag && bindClass(type, tag);
  },
  getOwnSymbolNames: (timeline) => [...(catalogInfo.get(timeline.getHash() ?? '') ?? [])],
};
symbols.factory = symbolFactory;

/**
 * Called when game code looks up a definition in the application domain of a film. Several films can link
 * symbols of their own to the same class. So if the definition is such a class, this returns a version of it whose
 * objects show the symbol of this film. Other definitions are returned unchanged.
 */
symbolClasses.proxyDefinition = (uid, definition) => {
  const name = typeof definition === 'function' && isSymbolClass(definition) && className(definition);
  const film = swf.get(uid);
  const tag = name && film && findLinkedTag(film, name);
  return tag ? bindClass(definition as SymbolClass, tag) : definition;
};
