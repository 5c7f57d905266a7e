// The films in use, each under a number and under its key: "__" and 32 hexadecimal digits.

import SparkMD5 from 'spark-md5';
import { builtInFilms, type int, trace, type uint } from '../../../../kernel/asc';
import type { ByteArray } from '../../../utils/ByteArray';
import type { SWF } from './SWF';
import { builtIn } from './sockets';
import type { IDefinitionTag } from './tags/ITag';

const KEY = /^__.{32}$/s;
const EDGE = 256;

/** By their number. Without a film: what is shown from none. */
const inUse = new Map<int, { readonly film: SWF | null; readonly key: string | null }>();
let next: int = 0;
let unregistered = 0;

const log = (what: string, key: string | null, uid: int): void =>
  trace(`[swf] ${what} with hash: ${key}, uid: ${uid} (total registered: ${inUse.size})`);

/** On their way out: they are unregistered once nothing on the stage uses them, or taken back when the same file is loaded again. */
export const leavingFilms = new Set<SWF>();

/** The character behind the name of a class, in either spelling. */
export const findLinkedId = (film: SWF, name: string): uint | undefined =>
  film.getSWFAsset(name)?.characterId ?? film.getSWFSymbol(name)?.tagId;
export function findLinkedTag(film: SWF, name: string): IDefinitionTag | SWF | null {
  const id = findLinkedId(film, name);
  return id === undefined ? null : film.getDefinitionTag(id);
}

export const swf = {
  get __instancesUids(): int[] {
    return [...inUse.keys()];
  },
  /** Returns its number, never used twice. Without a film: a number for whoever shows what is from none. */
  register(film: SWF | null = null): int {
    if (film && film.uid >= 0) return film.uid;
    const key = film?.getHash() ?? null;
    const uid = next++;
    inUse.set(uid, { film, key });
    log('register', key, uid);
    return uid;
  },
  unregister({ uid }: SWF): void {
    const entry = inUse.get(uid);
    if (!entry) return;
    inUse.delete(uid);
    unregistered++;
    log('unregister', entry.key, uid);
  },
  /** How many were, since the start. */
  get unregistered(): int {
    return unregistered;
  },
  isInstance: (uid: int): boolean => inUse.has(uid),
  isRegistered: (key: string): boolean => [...inUse.values()].some((entry) => entry.key === key),
  get: (uid: int): SWF | null => inUse.get(uid)?.film ?? null,
  iterate(routine: (film: SWF) => void): void {
    for (const { film } of inUse.values()) if (film) routine(film);
  },
  /** The key of a built-in file belongs to its address; any other comes from the length and both ends of the content. */
  hash(bytes: ByteArray, url: string | null = null): string {
    const address = typeof url === 'string' ? url.replace(/\\/g, '/') : null;
    if (address !== null && KEY.test(address)) return address;
    const known = address === null ? null : builtIn.keyOf(address);
    if (known !== null) return known;
    const content = bytes.__bytes;
    const head = [...content.subarray(0, EDGE)];
    const tail = [...content.subarray(Math.max(content.length - EDGE, 0) + 1)].reverse();
    return `__${SparkMD5.hash([content.length, ...head, ...tail].join(''))}`;
  },
  url: (contentKey: string): string | null => builtIn.urlOf(contentKey),
  /** What a film defines under the name of a class. */
  tag(key: string, name: string): IDefinitionTag | SWF | null {
    const entry = [...inUse.values()].find(({ film, key: known }) => film && known === key);
    return entry?.film ? findLinkedTag(entry.film, name) : null;
  },
};
builtInFilms.isRegistered = swf.isRegistered;
