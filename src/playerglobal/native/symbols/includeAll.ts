import type { AnyClass } from '../../../kernel/asc';

const isInstance = Function.prototype[Symbol.hasInstance];

/**
 * Makes `x instanceof symbolClass` true for all objects of `publicClass`, which `symbolClass` extends. Games know only
 * the symbol class, such as the `Sprite` of this folder. But a clip extends only the public `Sprite`, and must count as
 * a sprite, too.
 */
export function includeAll(symbolClass: AnyClass, publicClass: AnyClass): void {
  Object.defineProperty(symbolClass, Symbol.hasInstance, {
    value(this: unknown, value: unknown): boolean {
      return isInstance.call(this === symbolClass ? (publicClass as never) : (this as never), value);
    },
  });
}
