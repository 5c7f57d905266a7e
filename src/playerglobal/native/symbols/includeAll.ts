import type { AnyClass } from '../../../kernel/asc';

const isInstance = Function.prototype[Symbol.hasInstance];

/**
 * Makes `instanceof` accept all objects of the public class. Games import the symbol class in its place, but not all
 * objects extend that: a clip must count as a `Sprite`, and the content of a `Loader` as a `Bitmap`.
 */
export function includeAll(symbolClass: AnyClass, publicClass: AnyClass): void {
  Object.defineProperty(symbolClass, Symbol.hasInstance, {
    value(this: unknown, value: unknown): boolean {
      return isInstance.call(this === symbolClass ? (publicClass as never) : (this as never), value);
    },
  });
}
