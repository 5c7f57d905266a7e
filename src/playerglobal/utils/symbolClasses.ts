import type { uint } from '../../kernel/asc';

/** Functions for classes that represent symbols of films. Assigned by the modules for films and symbols. */
export const symbolClasses: {
  publicName: (name: string) => string; // returns the public name of an internal class
  proxyDefinition: (swfInstanceUID: uint, definition: unknown) => unknown; // returns a version of the class that creates the symbols of this film
} = {
  publicName: (name) => name,
  proxyDefinition: (_uid, definition) => definition,
};
