import type { AnyClass } from '../../../kernel/asc';

const isInstance = Function.prototype[Symbol.hasInstance];

/**
 * Makes `x instanceof filmClass` true for all objects of the public class that `filmClass` extends. Games know only the
 * classes of this folder, and import `FilmSprite` as `Sprite`. But a clip extends only the public `Sprite`, and must
 * count as a sprite, too.
 */
export function includeAll(filmClass: AnyClass): void {
  const publicClass = Object.getPrototypeOf(filmClass);
  Object.defineProperty(filmClass, Symbol.hasInstance, {
    value(this: unknown, value: unknown): boolean {
      return isInstance.call(this === filmClass ? publicClass : (this as never), value);
    },
  });
}
