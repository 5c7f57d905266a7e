// ActionScript's type tests and conversions. A type is given as its class. `int`, `uint`, `Class` and JavaScript's own
// types have special rules.
import { type AnyClass, className, equality__F, type Interface, isRegistered, registered } from './classes';
import { ASError, ASTypeError } from './errors';
import { settings } from './settings';

/**
 * 32-bit integers. For TypeScript they are plain numbers, but reflection reports them as "int" and "uint". The
 * functions `int` and `uint` below convert a value or, with `new`, wrap it in an object.
 */
export type int = number;
export type uint = number;

interface Boxed {
  valueOf(): number;
  toString(radix?: number): string;
  toFixed(digits?: number): string;
  toExponential(digits?: number): string;
  toPrecision(digits?: number): string;
}
interface WholeNumberType {
  (value?: unknown): number;
  new (value?: unknown): Boxed;
  readonly MIN_VALUE: number;
  readonly MAX_VALUE: number;
}
function wholeNumberType(name: string, convert: (v: unknown) => number, min: number, max: number): WholeNumberType {
  // short, so that the browser inlines it: public methods convert most of their arguments with it
  const type = function (this: unknown, value?: unknown) {
    return new.target ? box(this as Boxed, convert(value)) : convert(value);
  };
  Object.defineProperties(type, {
    name: { value: name },
    MIN_VALUE: { value: min, enumerable: true },
    MAX_VALUE: { value: max, enumerable: true },
  });
  return type as unknown as WholeNumberType;
}
function box(self: Boxed, number: number): Boxed {
  const forward = (member: 'toString' | 'toFixed' | 'toExponential' | 'toPrecision') => ({
    value: (argument?: number) => number[member](argument),
  });
  return Object.defineProperties(self, {
    valueOf: { value: () => number },
    toString: forward('toString'),
    toFixed: forward('toFixed'),
    toExponential: forward('toExponential'),
    toPrecision: forward('toPrecision'),
  });
}
export const int = wholeNumberType('int', (v) => toNumber(v) | 0, -2147483648, 2147483647);
export const uint = wholeNumberType('uint', (v) => toNumber(v) >>> 0, 0, 4294967295);

/** The type of all classes. Calling it with a value throws an error. */
export const Class = ((value?: unknown): void => {
  if (value !== undefined && value !== null) throw new ASTypeError('Class$ is not a constructor', 1115);
}) as unknown as { new (): never; (value?: unknown): void };

type Type = AnyClass | Interface<never> | ((...args: never[]) => unknown);

const HEXADECIMAL = /^0[xX][0-9a-fA-F]+$/;
const DECIMAL = /^[+-]?(Infinity|(\d+\.?\d*|\.\d+)([eE][+-]?\d+)?)$/;

/**
 * Converts to a number, as JavaScript does, except that text with a binary or octal number gives NaN. Short, so that
 * the browser inlines it.
 */
export const toNumber = (value: unknown): number => (typeof value === 'number' ? value : convertToNumber(value));
function convertToNumber(value: unknown): number {
  if (value === null || value === false) return 0;
  if (value === true) return 1;
  if (value === undefined) return Number.NaN;
  if (typeof value === 'string') {
    const text = value.trim();
    if (!text) return 0;
    return DECIMAL.test(text) || HEXADECIMAL.test(text) ? Number(text) : Number.NaN;
  }
  const inner = value.valueOf();
  return toNumber(typeof inner === 'object' || typeof inner === 'function' ? String(value) : inner);
}

export function is(value: unknown, type: Type): boolean {
  if (value === undefined || value === null) return false;
  switch (type) {
    case int:
      return typeof value === 'number' ? (value | 0) === value : value instanceof int;
    case uint:
      return typeof value === 'number' ? value >>> 0 === value : value instanceof uint;
    case Number:
      return typeof value === 'number' || value instanceof Number;
    case Boolean:
      return typeof value === 'boolean' || value instanceof Boolean;
    case String:
      return typeof value === 'string' || value instanceof String;
    case Object:
      return true;
    case Function:
      return typeof value === 'function' && value !== Function && !isRegistered(value);
    case Class:
      return typeof value === 'function' && (value === Function || isRegistered(value));
  }
  if ('__interfaceName' in type) return typeof value === 'object' && type.__interfaceName in value;
  return typeof type === 'function' && value instanceof type;
}

interface As {
  (value: unknown, type: typeof String): string | null;
  (value: unknown, type: typeof Boolean): boolean;
  (value: unknown, type: typeof Number | typeof int | typeof uint): number;
  <T>(value: unknown, type: Interface<T> | (abstract new (...args: never[]) => T)): T | null;
}
export const as = ((value: unknown, type: Type): unknown => {
  switch (type) {
    case int:
      return toNumber(value) | 0;
    case uint:
      return toNumber(value) >>> 0;
    case Number:
      return toNumber(value);
    case Boolean:
      return Boolean(value);
    case String:
      return typeof value === 'string' ? value : value === undefined || value === null ? null : String(value);
  }
  return is(value, type) ? value : null;
}) as As;

/** Converts explicitly, as `String(x)` and `XML(x)` do. */
export function to(value: unknown, type: Type): unknown {
  if (type === String) return String(value);
  const name = typeof type === 'function' ? className(type) : undefined;
  if ((name === 'XML' || name === 'XMLList') && !is(value, type))
    return new (type as new (v: unknown) => object)(value);
  return as(value, type as typeof Object);
}

/**
 * Checks a value that is assigned to a variable of this type, and throws an error if it doesn't fit. Release builds
 * skip the check.
 */
export function strict<T>(value: unknown, type: Interface<T> | (abstract new (...args: never[]) => T)): T | null {
  if (settings.release) return value as T;
  if (value === undefined || value === null) return null;
  if (is(value, type)) return value as T;
  const name = isRegistered(type) ? className(type) : (type as AnyClass).name;
  throw new ASTypeError(`Type Coercion failed: cannot convert ${value} to ${name}`, 1034);
}

/** Converts any thrown value to an ActionScript error. Error events are returned unchanged. */
export function e2e(value: unknown): ASError {
  if (value === undefined || value === null) return new ASError();
  const event = registered('flash.events::ErrorEvent');
  if (value instanceof ASError || (event && is(value, event))) return value as ASError;
  if (typeof value === 'string') return new ASError(value);
  const { name, message, stack } = value as { name?: unknown; message?: unknown; stack?: string };
  const named = typeof name === 'string' ? registered(name) : null;
  const type =
    named && 'prototype' in named && named.prototype instanceof ASError ? (named as typeof ASError) : ASError;
  const error = new type(message);
  if (stack !== undefined) error.stack = stack;
  return error;
}

/** Compares with `==`. If one value is an `XMLList`, returns whether that is empty, whatever the other value is. */
export function equality__V(a: unknown, b: unknown): boolean {
  const list = registered('XMLList');
  if (list) for (const side of [a, b]) if (is(side, list)) return (side as { length(): number }).length() === 0;
  return equality__F(a, b);
}
