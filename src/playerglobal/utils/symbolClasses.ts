import type { uint } from '../../kernel/asc';

/** What reflection and domains say of classes that stand for symbols; filled by the film room and the symbols. */
export const symbolClasses: {
  publicName: (name: string) => string; // the public class behind a symbol class of the runtime's own
  proxyDefinition: (swfInstanceUID: uint, definition: unknown) => unknown; // a class tied to that film
} = {
  publicName: (name) => name,
  proxyDefinition: (_uid, definition) => definition,
};
