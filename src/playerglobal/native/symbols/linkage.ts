// Which class stands for a character, and which character for a class.

import { type AnyClass, classMembers, className, iscl, logError, registered, type uint } from '../../../kernel/asc';
import { DisplayObject } from '../../display/DisplayObject';
import type { SymbolClass } from '../../display/sockets';
import { findLinkedTag, swf } from '../format/swf/registry';
import type { SWF } from '../format/swf/SWF';
import {
  type SWFTimelineContainer,
  SWFTimelineContainer as TimelineContainer,
} from '../format/swf/SWFTimelineContainer';
import type { IDefinitionTag } from '../format/swf/tags/ITag';
import { TagDefineBits } from '../format/swf/tags/TagDefineBits';
import { TagDefineBitsLossless } from '../format/swf/tags/TagDefineBitsLossless';
import { TagDefineButton2 } from '../format/swf/tags/TagDefineButton2';
import { TagDefineEditText } from '../format/swf/tags/TagDefineEditText';
import { TagDefineMorphShape } from '../format/swf/tags/TagDefineMorphShape';
import { TagDefineShape } from '../format/swf/tags/TagDefineShape';
import { TagDefineText } from '../format/swf/tags/TagDefineText';
import { TagDefineVideoStream } from '../format/swf/tags/TagDefineVideoStream';
import type { TagPlaceObject } from '../format/swf/tags/TagPlaceObject';
import type { FrameObject } from '../format/swf/timeline/FrameObject';
import { convertClassName, INSTANCES } from '../format/swf/utils/convertClassName';
import { isMemberName } from './names';

/** The runtime's own class for each kind of tag. */
const KINDS: readonly (readonly [tag: AnyClass, name: string])[] = [
  [TimelineContainer, 'MovieClip'],
  [TagDefineShape, 'Shape'],
  [TagDefineMorphShape, 'MorphShape'],
  [TagDefineBits, 'Bitmap'],
  [TagDefineBitsLossless, 'Bitmap'],
  [TagDefineButton2, 'SimpleButton'],
  [TagDefineEditText, 'DynamicText'],
  [TagDefineText, 'StaticText'],
  [TagDefineVideoStream, 'Video'],
];
const instanceClass = (name: string): SymbolClass | null => registered(INSTANCES + name) as SymbolClass | null;
const asClass = (name: string): AnyClass | null => {
  const found = registered(name);
  return found && 'prototype' in found ? found : null;
};

/** Of the class and its bases, up to the one that the runtime has for its kind of tag. */
function* symbolNames(c: object): Generator<string> {
  for (let k = c as AnyClass | null; k?.prototype; k = Object.getPrototypeOf(k)) {
    const name = className(k);
    if (!name || name.startsWith(INSTANCES)) return;
    yield name;
  }
}
/** Whether a class can stand for a symbol: its objects are made from the symbol's tag. */
export function isSymbolClass(c: object): boolean {
  for (let k = c as AnyClass | null; k?.prototype; k = Object.getPrototypeOf(k))
    if (className(k)?.startsWith(INSTANCES)) return true;
  return false;
}

/** The class for a tag's kind of symbol. Sounds and fonts have none. */
function classOfKind(tag: IDefinitionTag | SWF | null): SymbolClass | null {
  const name = KINDS.find(([kind]) => iscl(tag?.constructor, kind))?.[1];
  return name ? (instanceClass(name) ?? DisplayObject) : null;
}

/** Code may be registered for one film alone, under its key. */
export function findLinked(film: SWF, name: string): AnyClass | null {
  const qualified = name.replace(/\.(?=[^.]*$)/, '::');
  return asClass(`${film.hash}${qualified.includes('::') ? '.' : '::'}${qualified}`) ?? asClass(qualified);
}
/** The parent's declared type counts where the symbol's own class doesn't fit it. */
function findClass(film: SWF, characterId: uint, fieldType: string | null): SymbolClass | null {
  const byKind = classOfKind(film.getDefinitionTag(characterId));
  const name = (film.getSWFAsset(characterId) ?? film.getSWFSymbol(characterId))?.name;
  if (!name) return byKind;
  const linked = findLinked(film, name);
  if (linked && iscl(linked, DisplayObject) && !isSymbolClass(linked))
    logError(`Class ${name} can't show its symbol: it must extend a class of native/symbols`);
  const declared = fieldType === null ? null : asClass(fieldType);
  const wanted = declared && asClass(convertClassName(fieldType as string)); // where a sprite is declared, a clip fits
  if (wanted && iscl(declared, DisplayObject) && (linked ? !iscl(linked, wanted) : isSymbolClass(declared)))
    return declared as SymbolClass;
  if (linked && iscl(linked, DisplayObject)) return linked as SymbolClass;
  const bitmapData = asClass(`${INSTANCES}BitmapData`);
  if (linked && bitmapData && iscl(linked, bitmapData)) return instanceClass('Bitmap');
  logError(linked ? `Class ${name} is not a display object class` : `Class ${name} was not found`);
  return byKind;
}
const classes = new WeakMap<SWF, Map<string, SymbolClass | null>>();
/** By linkage name, else by the kind of tag. Null: there is nothing to show. */
export function getDisplayObjectConstructor(
  timeline: SWFTimelineContainer,
  characterId: uint,
  fieldType: string | null,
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

/** Looks up a symbol's class and its members before they are needed: the first time takes longest. */
export function prepareClass(timeline: SWFTimelineContainer, characterId: uint): void {
  const type = getDisplayObjectConstructor(timeline, characterId, null);
  if (type) classMembers(className(type) ?? '');
}
/** What the parent's class declares under the name of a child. */
export function getFieldType(
  parent: DisplayObject,
  { _tags }: SWFTimelineContainer,
  { n, p }: FrameObject,
): string | null {
  const name = ((_tags[n] ?? _tags[p]) as TagPlaceObject).instanceName;
  return name && isMemberName(name) ? (classMembers(className(parent) ?? '').get(name) ?? null) : null;
}

/** Classes that belong to one tag, whatever their name says. */
const tiedTags = new WeakMap<object, IDefinitionTag | SWF>();
const tiedClasses = new WeakMap<IDefinitionTag | SWF, SymbolClass>();

/** What a film in use defines for a class, or for the nearest base class that one defines. */
export function findTag(c: object): IDefinitionTag | SWF | null {
  let tag = tiedTags.get(c) ?? null;
  for (const name of symbolNames(c)) {
    if (tag) break;
    swf.iterate((film) => {
      tag ??= findLinkedTag(film, name);
    });
  }
  return tag;
}
/** A class whose objects show this tag: the class itself, if it finds it by its name. */
export function tieClass(type: SymbolClass, tag: IDefinitionTag | SWF): SymbolClass {
  if (findTag(type) === tag) return type;
  let tied = tiedClasses.get(tag);
  if (!tied) {
    tied = class extends (type as new () => DisplayObject) {};
    tiedClasses.set(tag, tied);
    tiedTags.set(tied, tag);
  }
  return tied;
}
