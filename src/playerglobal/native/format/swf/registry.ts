// The films in use, each under a number and under its key: "__" and 32 hexadecimal digits.
import { md5 } from '@noble/hashes/legacy.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';
import type { SwfRegistry } from '../../../../contracts/binding';
import { builtIn } from '../../../../contracts/ports';
import { builtInFilms, type int, trace } from '../../../../kernel/asc';
import type { ByteArray } from '../../../utils/ByteArray';
import type { SWF } from './SWF';
import type { IDefinitionTag } from './tags/ITag';

const KEY = /^__.{32}$/s;
const EDGE = 256;

const keys = new Map<int, string | null>();
const films = new Map<string, SWF>();
let next: int = 0;
let unregistered = 0;

const log = (what: string, key: string | null, uid: int): void =>
  trace(`[swf] ${what} with hash: ${key}, uid: ${uid} (total registered: ${keys.size})`);

export const swf = {
  get __instancesUids(): int[] {
    return [...keys.keys()];
  },
  /** Returns its number, never used twice. Without a film: a number for whoever shows what is from none. */
  register(film: SWF | null = null): int {
    const key = film?.getHash() ?? null;
    let uid = film?.uid ?? -1;
    if (uid < 0) {
      uid = next++;
      keys.set(uid, key);
      log('register', key, uid);
    }
    if (film && key && !films.has(key)) films.set(key, film);
    return uid;
  },
  unregister(film: SWF): void {
    const key = film.getHash();
    if (keys.delete(film.uid)) {
      unregistered++;
      log('unregister', key, film.uid);
    }
    if (key && films.get(key) === film) films.delete(key);
  },
  /** How many were, since the start. */
  get unregistered(): int {
    return unregistered;
  },
  isInstance: (uid: int): boolean => keys.has(uid),
  isRegistered: (key: string): boolean => [...keys.values()].includes(key),
  iterate(routine: (film: SWF) => void): void {
    for (const film of films.values()) if (keys.has(film.uid)) routine(film);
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
    return `__${bytesToHex(md5(utf8ToBytes([content.length, ...head, ...tail].join(''))))}`;
  },
  url: (contentKey: string): string | null => builtIn.urlOf(contentKey),
  /** What a film defines under the name of a class, in either spelling. */
  tag(key: string, name: string): IDefinitionTag | SWF | null {
    const film = films.get(key);
    const id = film?.getSWFAsset(name)?.characterId ?? film?.getSWFSymbol(name)?.tagId;
    return film && id !== undefined ? film.getDefinitionTag(id) : null;
  },
} satisfies SwfRegistry & Record<string, unknown>;
builtInFilms.isRegistered = swf.isRegistered;
