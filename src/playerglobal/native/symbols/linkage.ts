// Finds the class for a character of a film, and the character for a class.

import { type AnyClass, classMembers, className, iscl, logError, registered, type uint } from '../../../kernel/asc';
import { BitmapData } from '../../display/BitmapData';
import { DisplayObject } from '../../display/DisplayObject';
import { qualify } from '../../system/catalogs';
import { findLinkedTag, swf } from '../format/swf/registry';
import type { SWF } from '../format/swf/SWF';
import type { SWFTimelineContainer } from '../format/swf/SWFTimelineContainer';
import type { IDefinitionTag } from '../format/swf/tags/ITag';
import type { FrameObject } from '../format/swf/timeline/FrameObject';
import { INSTANCES } from '../utils/convertClassName';
import type { SymbolClass } from './makeSymbol';
import { isMemberName } from './names';

type TagClass = abstract new (...args: never[]) => object;
/** For each type of tag, the class whose objects show characters to which the film links no class. */
const defaultClasses = new Map<TagClass, SymbolClass>();
/** Makes `type` the default class for characters of the given types. */
export function showByDefault(type: SymbolClass, ...tags: TagClass[]): void {
  for (const tag of tags) defaultClasses.set(tag, type);
}
const asClass = (name: string): AnyClass | null => {
  const found = registered(name);
  return found && 'prototype' in found ? found : null;
};

/**
 * Yields the names of a class and its base classes. Stops before the first class of `native/symbols/`, because films
 * link their symbols only to classes of games.
 */
function* symbolNames(c: object): Generator<string> {
  for (let k = c as AnyClass | null; k?.prototype; k = Object.getPrototypeOf(k)) {
    const name = className(k);
    if (!name || name.startsWith(INSTANCES)) return;
    yield name;
  }
}
/** Returns whether a class extends a class of `native/symbols/`. Only such classes can show a symbol of a film. */
export function isSymbolClass(c: object): boolean {
  for (let k = c as AnyClass | null; k?.prototype; k = Object.getPrototypeOf(k))
    if (className(k)?.startsWith(INSTANCES)) return true;
  return false;
}

/** Returns null for characters that can't be displayed, such as sounds and fonts. */
function getDefaultClass(tag: object | null): SymbolClass | null {
  for (const [kind, type] of defaultClasses) if (tag instanceof kind) return type;
  return null;
}

/**
 * Finds a class by name. A class that is registered for this film only, with the film's hash in its name, takes
 * precedence.
 */
export function findLinked(film: SWF, name: string): AnyClass | null {
  const qualified = qualify(name);
  return asClass(`${film.hash}${qualified.includes('::') ? '.' : '::'}${qualified}`) ?? asClass(qualified);
}
const isDisplayClass = (c: AnyClass | null): c is SymbolClass => c !== null && iscl(c, DisplayObject);
/**
 * Returns the type that a clip declares for the field of a child, if the child must be of that type: because the class
 * that the film links to it doesn't extend the type, so that code which uses the field would fail, or because there is
 * no such class (`linked` is null). Otherwise returns null.
 */
function getRequiredClass(fieldType: string, linked: AnyClass | null): SymbolClass | null {
  const declared = asClass(fieldType);
  if (!isDisplayClass(declared)) return null;
  if (!linked) return isSymbolClass(declared) ? declared : null;
  // uses `instanceof`, for which every clip is a `FilmSprite` (see `includeAll`)
  return linked === declared || linked.prototype instanceof declared ? null : declared;
}
function findClass(film: SWF, characterId: uint, fieldType: string | null): SymbolClass | null {
  const byDefault = getDefaultClass(film.getDefinitionTag(characterId));
  const name = (film.getSWFAsset(characterId) ?? film.getSWFSymbol(characterId))?.name;
  if (!name) return byDefault;
  const linked = findLinked(film, name);
  const required = fieldType === null ? null : getRequiredClass(fieldType, linked);
  if (required) {
    const fault = linked ? "doesn't extend the type of its field" : 'was not found';
    logError(`Class ${name} ${fault}. The symbol is shown by an object of that type, ${fieldType}`);
    return required;
  }
  if (isDisplayClass(linked)) {
    if (!isSymbolClass(linked))
      logError(`Class ${name} can't show its symbol: it must extend a class of native/symbols`);
    return linked;
  }
  if (!linked) logError(`Class ${name} was not found`);
  else if (!iscl(linked, BitmapData)) logError(`Class ${name} is not a display object class`);
  return byDefault;
}
const classes = new WeakMap<SWF, Map<string, SymbolClass | null>>();
/**
 * Returns the class that the film links to a character, or else the default class for its type of tag. null: the
 * character can't be displayed. `fieldType`: the type that a clip declares for this child. If the linked class doesn't
 * extend it, the declared type is returned instead.
 */
export function getDisplayObjectConstructor(
  timeline: SWFTimelineContainer,
  characterId: uint,
  fieldType: string | null = null,
): SymbolClass | null {
  const film = timeline.rootTimelineContainer;
  let known = classes.get(film);
  if (!known) {
    known = new Map();
    classes.set(film, known);
  }
  const key = fieldType === null ? String(characterId) : `${characterId} ${fieldType}`;
  let found = known.get(key);
  if (found === undefined) {
    found = findClass(film, characterId, fieldType);
    known.set(key, found);
  }
  return found;
}

/** Looks up a character's class and the members of that class in advance, because the first look-up is slow. */
export function prepareClass(timeline: SWFTimelineContainer, characterId: uint): void {
  const type = getDisplayObjectConstructor(timeline, characterId);
  if (type) classMembers(className(type) ?? '');
}
/** Returns the type that the parent's class declares for a property with the child's name, or null. */
export function getFieldType(parent: DisplayObject, { nameTag }: FrameObject): string | null {
  const name = nameTag?.instanceName;
  return name && isMemberName(name) ? (classMembers(className(parent) ?? '').get(name) ?? null) : null;
}

/** The tag for each class that `bindClass` has created. */
const boundTags = new WeakMap<object, IDefinitionTag | SWF>();
const boundClasses = new WeakMap<IDefinitionTag | SWF, SymbolClass>();

/**
 * Returns the tag that a registered film links to a class. If there is none, returns the one for the nearest base
 * class.
 */
export function findTag(c: object): IDefinitionTag | SWF | null {
  let tag = boundTags.get(c) ?? null;
  for (const name of symbolNames(c)) {
    if (tag) break;
    swf.iterate((film) => {
      tag ??= findLinkedTag(film, name);
    });
  }
  return tag;
}
/** Returns a class whose objects show `tag`: `type` itself if it is linked to this tag, or else a subclass. */
export function bindClass(type: SymbolClass, tag: IDefinitionTag | SWF): SymbolClass {
  if (findTag(type) === tag) return type;
  let bound = boundClasses.get(tag);
  if (!bound) {
    bound = class extends (type as new () => DisplayObject) {};
    boundClasses.set(tag, bound);
    boundTags.set(bound, tag);
  }
  return bound;
}
