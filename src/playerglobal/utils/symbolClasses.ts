import type { uint } from '../../kernel/asc';

/** How reflection and application domains treat classes that represent symbols of a film. Set by the modules for films and symbols. */
export const symbolClasses: {
  publicName: (name: string) => string; // returns the public class name for an internal symbol class
  proxyDefinition: (swfInstanceUID: uint, definition: unknown) => unknown; // returns a class that is bound to this film
} = {
  publicName: (name) => name,
  proxyDefinition: (_uid, definition) => definition,
};
