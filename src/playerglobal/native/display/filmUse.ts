// Counts the objects on the stage by their film. A film can be unloaded when its count is 0.
import { className, type int } from '../../../kernel/asc';
import { getFilmHash } from '../../system/catalogs';
import { swf } from '../format/swf/registry';
import type { DisplayObjectInternal, Writable } from './DisplayObjectInternal';

/**
 * How often each film is used, by the film's `uid`: the number of its objects on the stage, plus the uses that code
 * reports with `Loader.incrementReferenceCount`.
 */
export const sSWFUidUsage = new Map<int, int>();

/** Changes the count of a film in `sSWFUidUsage`. `delta`: 1 or -1 is added to the count, 0 resets the count to 0. */
function change(uid: int, delta: int): void {
  const count = sSWFUidUsage.get(uid) ?? 0;
  if (delta > 0) sSWFUidUsage.set(uid, count + 1);
  else if (count > 0) sSWFUidUsage.set(uid, delta ? count - 1 : 0);
}

/** Links an object to the film and the symbol that define it. -1: to none. */
export function setFilm(o: Writable<'__swfUID' | '__swfTagUID'>, uid: int, symbol: int): void {
  if (o._stage) countUse(o, -1);
  o.__swfUID = uid;
  o.__swfTagUID = symbol;
  if (o._stage) countUse(o, 1);
}
/** Called when the object joins the stage (`delta`: 1) or leaves it (-1). It is a use of its film while it is there. */
export function countUse({ __swfUID }: DisplayObjectInternal, delta: 1 | -1): void {
  if (__swfUID > -1) change(__swfUID, delta);
}

/** Changes the count of the film to which the class belongs. */
export function setReferenceCountByClass(type: object, delta: int): void {
  const hash = getFilmHash(className(type) ?? '');
  if (!hash) return;
  let uid = -1;
  swf.iterate((film) => {
    if (uid < 0 && film.getHash() === hash) uid = film.uid;
  });
  if (uid > -1) change(uid, delta);
}

/**
 * Objects that refer to a film: loaders (`_swf`), application domains (`__swfInstanceUID`), and objects with a
 * timeline (`__data`).
 */
interface FilmOwner {
  _swf?: { uid: int } | null;
  __swfInstanceUID?: int;
  __data?: { uid?: int } | null;
}
export function setReferenceCountByInstance(object: object, delta: int): void {
  const { _swf, __swfInstanceUID, __data } = object as FilmOwner;
  const uid = _swf?.uid ?? __swfInstanceUID ?? __data?.uid ?? -1;
  if (uid > -1) change(uid, delta);
  else setReferenceCountByClass(object, delta);
}
