// How many objects on the stage come from each film: one that nobody uses may go.
import { className, FILM_KEY_LENGTH, type int } from '../../../kernel/asc';
import { swf } from '../format/swf/registry';
import type { DisplayBelonging } from './DisplayBelonging';

/** By the film's number. */
export const sSWFUidUsage = new Map<int, int>();

/** 1 adds a use, -1 takes one away, 0 forgets all. */
function change(uid: int, delta: int): void {
  const count = sSWFUidUsage.get(uid) ?? 0;
  if (delta > 0) sSWFUidUsage.set(uid, count + 1);
  else if (count > 0) sSWFUidUsage.set(uid, delta ? count - 1 : 0);
}

/** Keeps the count in step with whether the object is on the stage. */
export function countUse(o: DisplayBelonging): void {
  const isUsed = !!o._stage && o.__swfUID > -1;
  if (isUsed === o.__swfUIDUsed > -1) return;
  change(isUsed ? o.__swfUID : o.__swfUIDUsed, isUsed ? 1 : -1);
  o.__swfUIDUsed = isUsed ? o.__swfUID : -1;
}

export function setReferenceCountByClass(type: object, delta: int): void {
  const name = className(type) ?? '';
  const end = name.includes('.') ? name.indexOf('.') : name.indexOf('::');
  if (!name.startsWith('__') || end !== FILM_KEY_LENGTH) return;
  let uid = -1;
  swf.iterate((film) => {
    if (uid < 0 && film.getHash() === name.slice(0, FILM_KEY_LENGTH)) uid = film.uid;
  });
  if (uid > -1) change(uid, delta);
}

/** What a loader shows, what a domain belongs to, the timeline that an object plays. */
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
