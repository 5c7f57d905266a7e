// The names under which classes stand in written objects.
import type { AnyClass } from '../../../../kernel/asc';

export const classMap = new Map<unknown, string | null>();
/** Keeps every alias that a class ever had. */
export const nameMap = new Map<string | null, AnyClass>();
