import type { AnyClass } from '../../../kernel/asc';

const isInstance = Function.prototype[Symbol.hasInstance];

/** Games import the symbol class in place of the public one, so it counts all objects of that: a clip is a `Sprite`, the content of a `Loader` a `Bitmap`. */
export function includeAll(symbolClass: AnyClass, publicClass: AnyClass): void {
  Object.defineProperty(symbolClass, Symbol.hasInstance, {
    value(this: unknown, value: unknown): boolean {
      return isInstance.call(this === symbolClass ? (publicClass as never) : (this as never), value);
    },
  });
}
