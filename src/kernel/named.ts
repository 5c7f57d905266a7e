// Classes of higher rooms by their registered names, for lower rooms that convert to them.
import { type Interface, is, registered, strict } from './asc';

export interface Named<T> {
  readonly name: string;
  /** Never set: it ties the name to the type. */
  readonly of?: T;
}
/** `strict` for a class that may not be there yet: then every value passes. */
export function strictNamed<T>(value: unknown, type: Named<T>): T | null {
  const found = registered(type.name);
  return found ? strict(value, found as Interface<T>) : (value as T | null);
}
/** `is` for a class that may not be there yet: then nothing is of it. */
export function isNamed<T extends object>(value: unknown, type: Named<T>): value is T {
  const found = registered(type.name);
  return found !== null && is(value, found as Interface<T>);
}
