// Returns the names of classes, and lists of their members. The information comes from records that are registered with
// the classes.

import {
  as,
  type ClassRecord,
  className,
  defineFunctions,
  getClassInfo,
  isRegistered,
  type MemberRecord,
  type ParameterRecord,
  type TagRecord,
  type TraitsRecord,
  type uint,
} from '../../kernel/asc';
import { convertClassName } from '../native/utils/convertClassName';
import { ApplicationDomain } from '../system/ApplicationDomain';
import { getFilmHash } from '../system/catalogs';

// flags of `describeTypeJSON`, which select the contents of a description
export const HIDE_NSURI_METHODS = 1;
/**
 * Each flag is a single bit, so flags are combined with `|`. Sections of the traits that were not
 * asked for are null.
 */
export const INCLUDE_BASES = 2;
export const INCLUDE_INTERFACES = 4;
export const INCLUDE_VARIABLES = 8;
export const INCLUDE_ACCESSORS = 16;
export const INCLUDE_METHODS = 32;
export const INCLUDE_METADATA = 64;
export const INCLUDE_CONSTRUCTOR = 128;
export const INCLUDE_TRAITS = 256;
/** If the value is a class, lists the members of its objects instead of its static ones. */
export const USE_ITRAITS = 512;
/**
 * Ends the walk through the base classes at `Object`: its name is still listed as a base, but its
 * members are not. For a class, it also adds the accessor `prototype`.
 */
export const HIDE_OBJECT = 1024;
export const INCLUDE_PRIVATES = 2048;
/** All flags except `USE_ITRAITS` and `INCLUDE_PRIVATES`. */
export const FLASH10_FLAGS = 1535;

export interface ParameterDescription {
  type: string;
  optional: boolean;
}
/**
 * `content` is the metadata as one text, and `value` the same as pairs. For example, the text
 * name="broken" comes with the pair `name` and `broken`.
 */
export interface MetadataDescription {
  name: string;
  content: string;
  value: { key: string; value: string }[];
}
/**
 * `type` and `access` are set for variables and accessors, `returnType` and `parameters` for
 * methods.
 */
export interface MemberDescription {
  name: string;
  type?: string | null;
  access?: MemberRecord['a'];
  declaredBy: string;
  returnType?: string | null;
  parameters?: ParameterDescription[];
  metadata: MetadataDescription[];
  uri?: string | null;
}
/**
 * Null means that a section was not requested. `variables` and `methods` are also null if there
 * are none, while `accessors` is then an empty list.
 */
export interface TraitsDescription {
  bases: string[] | null;
  interfaces: string[] | null;
  /**
   * Only set for the public members of objects. Test it with `Array.isArray`: where it is absent,
   * reading it returns the inherited function `Object`.
   */
  constructor?: ParameterDescription[] | null;
  variables: MemberDescription[] | null;
  accessors: MemberDescription[] | null;
  methods: MemberDescription[] | null;
  metadata: MetadataDescription[] | null;
}
/** The description of a class. It is cached, so callers must not change it. */
export interface TypeDescription {
  name: string | null;
  isStatic: boolean;
  isFinal: boolean;
  isDynamic: boolean;
  traits?: TraitsDescription | null;
  privates?: TraitsDescription | null;
}

export function getQualifiedClassName(value: unknown): string | null {
  if (value === null) return 'null';
  if (value === undefined) return 'void';
  if (value === Math) return 'Math';
  // Primitive values are wrapped, so that their class can be found in the same way as that of
  // objects.
  const object = Object(value) as object;
  const name = className(object);
  // There is no separate class for integers at run time, so the value decides: 5 is an "int", 5.5
  // a "Number".
  if (name === 'Number' && typeof value === 'number' && (value | 0) === value) return 'int';
  if (name) return convertClassName(name);
  // A function that is not a registered class is called by its own name. Functions without one, or
  // with the name that the `Function` constructor gives, continue below and take the name of their
  // constructor.
  if (typeof value === 'function' && value.name && value.name !== 'anonymous') return value.name;
  // An object without a constructor, such as one created with a null prototype, has no name.
  return typeof object.constructor?.name === 'string' ? object.constructor.name || 'Object' : null;
}

export function getQualifiedSuperclassName(value: unknown): string | null {
  if (value === null || value === undefined) return null;
  // For a registered class, the search starts at its prototype, so that a class and its objects
  // give the same result.
  const own = typeof value === 'function' && isRegistered(value) ? value.prototype : Object.getPrototypeOf(value);
  const publicName = (of: object) => convertClassName(className(of) ?? '');
  // Public names are compared, because an internal class and its base class can share one. Such a
  // base must not be returned as its own base class, so the loop goes on until the name differs.
  const ownName = own && publicName(own);
  for (let base = own; base; base = Object.getPrototypeOf(base)) {
    const name = publicName(base);
    if (name && name !== ownName) return name;
  }
  // The chain contained no other name. Anything but `Object` itself then still has `Object` as its
  // base class.
  return getQualifiedClassName(value) === 'Object' ? null : 'Object';
}

export const getDefinitionByName = (name: string): unknown =>
  ApplicationDomain.currentDomain.getDefinition(as(name, String)!);

/** Returns the name of a class without the hash of its film. */
export function pureClassName(name: unknown): string | null {
  const text = as(name, String);
  const hash = text && getFilmHash(text);
  // After the hash, one separator is removed, together with the part `__internal` if it follows.
  // What is left of ".com.x::Button" is "com.x::Button", and of "::transitioner" just
  // "transitioner". Null and names without a hash are returned as they are.
  return hash ? text.slice(hash.length).replace(/^(?:::|\.(?:__internal(?:\.|::))?)/, '') : text;
}

/**
 * Entries are kept for good, so the record of a class must be complete before the class is first
 * described.
 */
const descriptions = new Map<string, TypeDescription>();

export function describeTypeJSON(value: unknown, flags: uint): TypeDescription | null {
  const wanted = flags >>> 0;
  const wantsInstances = (wanted & USE_ITRAITS) !== 0;
  if (value === null || value === undefined) return wantsInstances ? null : createNullOrUndefinedDescription(wanted);
  const name = getQualifiedClassName(value) ?? '';
  const { currentDomain } = ApplicationDomain;
  // The class must be known to the current domain and also have a record. Otherwise the result is
  // null, which is not cached, so a later call can succeed.
  const record = currentDomain.hasDefinition(name) ? getClassInfo(name) : undefined;
  if (!record) return null;
  // Objects are never static, so `USE_ITRAITS` makes no difference for their members. For a class,
  // it selects those of its objects.
  const isStatic = typeof value === 'function' && !wantsInstances;
  // All that influences the result must be part of this key. A class and its objects share a name,
  // and only `isStatic` tells them apart.
  const key = `${name} ${wanted} ${isStatic}`;
  const known = descriptions.get(key);
  if (known) return known;
  const description: TypeDescription = {
    name: pureClassName(record.n),
    isStatic,
    isFinal: isStatic || record.if === 1,
    isDynamic: isStatic || record.id === 1,
  };
  // Public and private members are collected in separate walks with the same flags, and either
  // part can be requested without the other.
  if (wanted & INCLUDE_TRAITS) description.traits = addTraits(record, wanted, isStatic, true);
  if (wanted & INCLUDE_PRIVATES) description.privates = addTraits(record, wanted, isStatic, false);
  descriptions.set(key, description);
  return description;
}

/**
 * Requested sections for metadata, interfaces and bases are empty lists here, the others are null
 * regardless of the flags.
 */
function createNullOrUndefinedDescription(flags: uint): TypeDescription {
  const listFor = (flag: number) => (flags & flag ? [] : null);
  const traits = {
    variables: null,
    accessors: null,
    methods: null,
    constructor: null,
    metadata: listFor(INCLUDE_METADATA),
    interfaces: listFor(INCLUDE_INTERFACES),
    bases: listFor(INCLUDE_BASES),
  };
  return {
    name: 'null',
    isStatic: false,
    isFinal: true,
    isDynamic: false,
    traits: flags & INCLUDE_TRAITS ? traits : null,
  };
}

/**
 * Returns the public name of a type. For example, the internal class from which films create their clips has the public
 * name "flash.display::MovieClip".
 */
const typeName = (name: string | undefined) => pureClassName(name && convertClassName(name));
const describeParameters = (list: ParameterRecord[]): ParameterDescription[] =>
  list.map(({ t, o }) => ({ type: convertClassName(t), optional: o === 1 }));
/**
 * Records leave out empty parts, which are filled in here, so that callers can loop over the lists
 * without checks.
 */
const describeTags = (list: TagRecord[] | undefined): MetadataDescription[] =>
  (list ?? []).map(({ n, c = '', v = [] }) => ({
    name: n,
    content: c,
    value: v.map((pair) => ({ key: pair.k, value: pair.v })),
  }));

function describeMember(m: MemberRecord, isMethod: boolean, withTags: boolean): MemberDescription {
  const metadata = describeTags(withTags ? m.d : undefined);
  return isMethod
    ? {
        name: m.n,
        declaredBy: m.b,
        returnType: typeName(m.r),
        parameters: describeParameters(m.p ?? []),
        metadata,
      }
    : { name: m.n, declaredBy: m.b, type: typeName(m.t), access: m.a, metadata };
}

/** Lists the members of a class and its base classes. Overridden members are only listed once. */
function addTraits(record: ClassRecord, flags: uint, isStatic: boolean, isPublic: boolean): TraitsDescription {
  const has = (flag: number) => (flags & flag) !== 0;
  const isPublicInstance = isPublic && !isStatic;
  // The constructor and the metadata of the class are taken from its own record only. They are not
  // inherited, unlike the members collected below.
  const own = record.fa?.tr;
  const traits = {
    bases: has(INCLUDE_BASES) ? [] : null,
    interfaces: has(INCLUDE_INTERFACES) ? [] : null,
    variables: has(INCLUDE_VARIABLES) ? [] : null,
    accessors: has(INCLUDE_ACCESSORS) ? [] : null,
    methods: has(INCLUDE_METHODS) ? [] : null,
    metadata: describeTags(has(INCLUDE_METADATA) && isPublicInstance ? own?.d : undefined),
  } as TraitsDescription;
  if (has(INCLUDE_CONSTRUCTOR) && isPublicInstance) traits.constructor = own?.c ? describeParameters(own.c) : null;

  // The walk starts at the class itself, so the first entry with a name is the most derived one,
  // and later ones from base classes are ignored. Names are only compared within the same section.
  // Nothing happens if the section was not requested.
  const collect = (into: MemberDescription[] | null, from: MemberRecord[] | undefined, isMethod: boolean): void => {
    for (const m of from ?? [])
      if (into && !into.some((d) => d.name === m.n)) into.push(describeMember(m, isMethod, has(INCLUDE_METADATA)));
  };
  for (let current: ClassRecord | undefined = record; current; ) {
    // Leaves out the described class itself. For static members, the list is replaced after the
    // loop.
    if (current !== record && !isStatic) traits.bases?.push(pureClassName(current.n)!);
    // This must come after the line above, so that `Object` is still listed as a base.
    if (has(HIDE_OBJECT) && current.n === 'Object') break;
    // Static members are stored in the record itself, those of objects under `fa`. `tr` holds the
    // public ones and `pr` the private ones.
    const side: { tr?: TraitsRecord; pr?: TraitsRecord } | undefined = isStatic ? current : current.fa;
    const section = isPublic ? side?.tr : side?.pr;
    collect(traits.variables, section?.v, false);
    collect(traits.accessors, section?.a, false);
    collect(traits.methods, section?.m, true);
    if (isPublicInstance)
      for (const name of current.in ?? []) if (!traits.interfaces?.includes(name)) traits.interfaces?.unshift(name);
    // Only the first entry is followed, as the record of that class names its own base in turn.
    // The loop ends if there is no base or if no record is found for it.
    const [base]: string[] = current.bs ?? [];
    current = base === undefined ? undefined : getClassInfo(convertClassName(base));
  }
  // A class is itself an object of `Class`, whose accessor `prototype` is not in the records and
  // has to be added here.
  if (isStatic && isPublic) {
    if (has(HIDE_OBJECT))
      traits.accessors?.push({
        name: 'prototype',
        type: '*',
        access: 'readonly',
        declaredBy: 'Class',
        metadata: [],
        uri: null,
      });
    if (traits.bases) traits.bases = ['Class', 'Object'];
  }
  // Accessors are not treated this way: if requested, they remain a list even when it is empty.
  if (!traits.methods?.length) traits.methods = null;
  if (!traits.variables?.length) traits.variables = null;
  return traits;
}

defineFunctions('avmplus', {
  describeTypeJSON,
  getDefinitionByName,
  getQualifiedClassName,
  getQualifiedSuperclassName,
  HIDE_NSURI_METHODS,
  INCLUDE_BASES,
  INCLUDE_INTERFACES,
  INCLUDE_VARIABLES,
  INCLUDE_ACCESSORS,
  INCLUDE_METHODS,
  INCLUDE_METADATA,
  INCLUDE_CONSTRUCTOR,
  INCLUDE_TRAITS,
  USE_ITRAITS,
  HIDE_OBJECT,
  INCLUDE_PRIVATES,
  FLASH10_FLAGS,
});
// These three functions are available from both packages, the flags and `describeTypeJSON` only
// from `avmplus`.
defineFunctions('flash.utils', { getDefinitionByName, getQualifiedClassName, getQualifiedSuperclassName });
