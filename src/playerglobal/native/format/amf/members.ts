// Finds the members of an object that are written to AMF data: first those that its class declares, then those that
// were added to the object itself.
import { classMembers, int, registered, uint } from '../../../../kernel/asc';
import {
  describeTypeJSON,
  getQualifiedClassName,
  HIDE_OBJECT,
  INCLUDE_ACCESSORS,
  INCLUDE_BASES,
  INCLUDE_TRAITS,
  INCLUDE_VARIABLES,
  USE_ITRAITS,
} from '../../../utils/reflection';
import { Vector$any } from '../../../vec/Vector';

export type Members = Record<string, unknown>;
/** The members of a class. */
export interface Traits {
  readonly type: object | null;
  /** True if members can be added to objects of this class. */
  readonly isDynamic: boolean;
  /** The names of the declared members that are written: those that can be both read and set. */
  readonly sealed: readonly string[];
  /** The types of all members that the class declares, by name. Any other member was added to the object itself. */
  readonly declared: ReadonlyMap<string, unknown>;
}

const FLAGS = INCLUDE_BASES | INCLUDE_VARIABLES | INCLUDE_ACCESSORS | INCLUDE_TRAITS | USE_ITRAITS | HIDE_OBJECT;

const PLAIN: Traits = { type: Object, isDynamic: true, sealed: [], declared: new Map() };
/**
 * Traits of plain objects that have a member named "". An empty name ends the list of added members, so this member is
 * written as a declared one.
 */
const PLAIN_WITH_EMPTY_NAME: Traits = { ...PLAIN, sealed: [''], declared: new Map([['', '*']]) };
const byPrototype = new WeakMap<object, Traits>();

export function isPlain(object: object): boolean {
  const prototype = Object.getPrototypeOf(object);
  return (prototype === Object.prototype || prototype === null) && !('' in object);
}
/** Returns the declared members of an object's class. Objects of unregistered classes count as plain objects. */
export function traitsOf(object: object): Traits {
  if (isPlain(object)) return PLAIN;
  const prototype = Object.getPrototypeOf(object);
  const known = byPrototype.get(prototype);
  if (known) return known;
  const description = prototype === Object.prototype ? null : describeTypeJSON(object, FLAGS);
  if (!description) return '' in object ? PLAIN_WITH_EMPTY_NAME : PLAIN;
  const name = getQualifiedClassName(object)!;
  const { variables, accessors } = description.traits!;
  const writable = [...(variables ?? []), ...(accessors ?? [])].filter((m) => m.access === 'readwrite');
  const traits = {
    type: registered(name),
    isDynamic: description.isDynamic,
    sealed: [...new Set(writable.map((m) => m.name))],
    declared: classMembers(name),
  };
  byPrototype.set(prototype, traits);
  return traits;
}

export const addedNames = (object: object, traits: Traits): string[] =>
  traits === PLAIN ? Object.keys(object) : Object.keys(object).filter((name) => !traits.declared.has(name));

/**
 * Converts a Vector to an array, including the default values of elements that were never set. Returns arrays as they
 * are.
 */
export function elementsOf(array: unknown[]): unknown[] {
  if (!(array instanceof Vector$any)) return array;
  const elements: unknown[] = Object.assign([], array);
  for (let i = 0; i < array.length; i++) elements[i] = array.__get(i);
  return elements;
}

/**
 * Sets a member that was read from a file. "__proto__" must not change the prototype, nor "length" the length of an
 * array.
 */
export function setMember(object: object, name: string, value: unknown): void {
  if (name === 'length' && Array.isArray(object)) return;
  if (name === '__proto__')
    Object.defineProperty(object, name, { value, writable: true, enumerable: true, configurable: true });
  else (object as Members)[name] = value;
}

const boxes = [Number, Boolean, String, int, uint];
export const isBoxed = (value: object): boolean => boxes.some((type) => value instanceof type);

/**
 * The deepest nesting that can be read or written. Both are recursive, so deeper values could overflow the call stack.
 */
export const MAX_DEPTH = 1000;
export const TOO_DEEP = 'AMF nesting is too deep';
