import { toNumber } from '../coercions';

/** Compares keys loosely, as ActionScript does: 1 and "1" are the same key. */
const equal = (a: unknown, b: unknown): boolean =>
  typeof a === 'number' && typeof b === 'string'
    ? a === toNumber(b)
    : typeof a === 'string' && typeof b === 'number'
      ? toNumber(a) === b
      : // biome-ignore lint/suspicious/noDoubleEquals: loose by purpose
        a == b;

/** A map that keeps the order of insertion, for programs that don't use the browser's `Map`. */
export class MapSimple<K, V> {
  readonly #keys: K[] = [];
  readonly #values: V[] = [];
  get keys(): K[] {
    return [...this.#keys];
  }
  get values(): V[] {
    return [...this.#values];
  }
  indexOf(key: K): number {
    return this.#keys.findIndex((k) => equal(k, key));
  }
  get(key: K): V | undefined {
    return this.#values[this.indexOf(key)];
  }
  has(key: K): boolean {
    return this.indexOf(key) >= 0;
  }
  set(key: K, value: V): V {
    const at = this.indexOf(key);
    if (at >= 0) this.#values[at] = value;
    else {
      this.#keys.push(key);
      this.#values.push(value);
    }
    return value;
  }
  delete(key: K): boolean {
    const at = this.indexOf(key);
    if (at < 0) return false;
    this.#keys.splice(at, 1);
    this.#values.splice(at, 1);
    return true;
  }
  clear(): void {
    this.#keys.length = this.#values.length = 0;
  }
}
