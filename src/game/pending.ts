// Parts of the app that are still being built, reached by name. Each goes from here when its class is there.
import { registered } from '../kernel/asc';

const find = <T>(name: string): T | null => registered(name) as unknown as T | null;

/** Bytes that the page's scripts hold; 0 where nobody tells. */
export const totalMemory = (): number => find<{ totalMemory: number }>('flash.system::System')?.totalMemory ?? 0;
