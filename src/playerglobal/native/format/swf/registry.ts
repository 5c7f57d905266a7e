// Lists the films that are in use. Each has a number (uid), which is never reused, and a hash, which is the same each
// time the same file is loaded: "__" and 32 hexadecimal digits.

import SparkMD5 from 'spark-md5';
import { type int, trace, type uint } from '../../../../kernel/asc';
import type { ByteArray } from '../../../utils/ByteArray';
import type { SWF } from './SWF';
import type { IDefinitionTag } from './tags/ITag';

const HASH = /^__.{32}$/s;
/** How many bytes at the start and at the end of a file determine its hash. */
const EDGE = 256;

/**
 * The films that are part of the app. Their hash is made from their path, so that it stays the same when their content
 * changes. `contentHash` is made from their content. `start/builtin.ts` adds them at startup.
 */
export const ownFilms: { readonly path: string; readonly hash: string; readonly contentHash: string }[] = [];

/** Registered films by uid. `film` is null for the application itself, which isn't made from a film. */
const inUse = new Map<int, { readonly film: SWF | null; readonly hash: string | null }>();
let next: int = 0;
let unregistered = 0;

const log = (what: string, hash: string | null, uid: int): void =>
  trace(`[swf] ${what} with hash: ${hash}, uid: ${uid} (total registered: ${inUse.size})`);

/**
 * Films that will be unregistered as soon as nothing on the stage uses them. Loading the same file again removes its
 * film from this set.
 */
export const leavingFilms = new Set<SWF>();

/** Returns the id of the character that is linked to a class name. Accepts "a.b" and "a::b". */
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
  /** Returns the film's uid. Uids are never reused. Without a film, reserves a uid for the application itself. */
  register(film: SWF | null = null): int {
    if (film && film.uid >= 0) return film.uid;
    const hash = film?.getHash() ?? null;
    const uid = next++;
    inUse.set(uid, { film, hash });
    log('register', hash, uid);
    return uid;
  },
  unregister({ uid }: SWF): void {
    const entry = inUse.get(uid);
    if (!entry) return;
    inUse.delete(uid);
    unregistered++;
    log('unregister', entry.hash, uid);
  },
  /** The number of films unregistered since the start. */
  get unregistered(): int {
    return unregistered;
  },
  isInstance: (uid: int): boolean => inUse.has(uid),
  isRegistered: (hash: string): boolean => [...inUse.values()].some((entry) => entry.hash === hash),
  get: (uid: int): SWF | null => inUse.get(uid)?.film ?? null,
  iterate(routine: (film: SWF) => void): void {
    for (const { film } of inUse.values()) if (film) routine(film);
  },
  /**
   * Returns the hash of a file: that of the film in `ownFilms` with this URL, or else one that is made from the file's
   * length, start and end.
   */
  hash(bytes: ByteArray, url: string | null = null): string {
    const address = typeof url === 'string' ? url.replace(/\\/g, '/') : null;
    if (address !== null && HASH.test(address)) return address;
    const known = ownFilms.find(({ path }) => path === address);
    if (known) return known.hash;
    const content = bytes.__bytes;
    const head = [...content.subarray(0, EDGE)];
    const tail = [...content.subarray(Math.max(content.length - EDGE, 0) + 1)].reverse();
    return `__${SparkMD5.hash([content.length, ...head, ...tail].join(''))}`;
  },
  /** Returns the URL of the film in `ownFilms` with this content, or null. */
  url: (contentHash: string): string | null => ownFilms.find((film) => film.contentHash === contentHash)?.path ?? null,
  /**
   * Returns the tag that is linked to a class name in the film with this hash, or the film itself if the class belongs
   * to its main timeline. Returns null if there is no such film or link.
   */
  tag(hash: string, name: string): IDefinitionTag | SWF | null {
    const entry = [...inUse.values()].find(({ film, hash: known }) => film && known === hash);
    return entry?.film ? findLinkedTag(entry.film, name) : null;
  },
};
