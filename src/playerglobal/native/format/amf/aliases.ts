// Class aliases, which identify the classes of typed objects in AMF data.
import type { AnyClass } from '../../../../kernel/asc';

/** The alias of each class that has one. */
export const classMap = new Map<unknown, string | null>();
/** Classes by alias. Also holds earlier aliases of a class, so that old data stays readable. */
export const nameMap = new Map<string | null, AnyClass>();
