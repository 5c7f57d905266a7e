import type { uint } from '../../kernel/asc';

/**
 * Functions for the classes of symbols. A symbol is a picture, clip, sound or other asset of a film, and is created as
 * an object of its class.
 */
export const symbolClasses: {
  /**
   * Returns the public name of an internal class, such as "flash.display::MovieClip" for the class from which films
   * create their clips. Other names are returned unchanged. Set by `native/format/swf/utils/convertClassName.ts`.
   */
  publicName: (name: string) => string;
  /**
   * Several films can have a symbol for the same class. For the class of a symbol, this returns the class or a subclass
   * whose objects show the symbol of the given film. Other definitions are returned unchanged. Set by
   * `native/symbols/symbolFactory.ts`.
   */
  proxyDefinition: (swfInstanceUID: uint, definition: unknown) => unknown;
} = {
  publicName: (name) => name,
  proxyDefinition: (_uid, definition) => definition,
};
