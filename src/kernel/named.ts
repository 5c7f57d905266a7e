// Type checks against classes that this layer can't import: they are looked up by their registered names.
import { type Interface, is, registered, strict } from './asc';

export interface Named<T> {
  readonly name: string;
  /** Never set. It only makes TypeScript infer `T`. */
  readonly of?: T;
}
/** Like `strict`, but accepts every value while no class has this name. */
export function strictNamed<T>(value: unknown, type: Named<T>): T | null {
  const found = registered(type.name);
  return found ? strict(value, found as Interface<T>) : (value as T | null);
}
/** Like `is`, but returns false while no class has this name. */
export function isNamed<T extends object>(value: unknown, type: Named<T>): value is T {
  const found = registered(type.name);
  return found !== null && is(value, found as Interface<T>);
}
