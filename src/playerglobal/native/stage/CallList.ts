import type { int } from '../../../kernel/asc';

/**
 * A list of objects that are called one after the other. Calling all of them once is a "round". When an object is
 * removed, the last one takes its place.
 */
export class CallList<T> {
  readonly __objects: T[] = [];
  /** The array into which a round copies the list. Each round reuses it. Null while a round is using it. */
  private snapshot: T[] | null = [];
  private rounds: int = 0;
  /** The number of the current round (call of `__callAll`), counted from 1. 0: no round is running. */
  __round: int = 0;
  __add(object: T): void {
    if (!this.__objects.includes(object)) this.__objects.push(object);
  }
  __remove(object: T): void {
    const at = this.__objects.indexOf(object);
    if (at < 0) return;
    const last = this.__objects.pop() as T;
    if (at < this.__objects.length) this.__objects[at] = last;
  }
  /** Calls all objects that are in the list now, even if the list changes meanwhile. `call` may start another round. */
  __callAll(call: (object: T) => void): void {
    const { __objects, __round } = this;
    const snapshot = this.snapshot ?? [];
    this.snapshot = null;
    this.__round = ++this.rounds;
    snapshot.length = __objects.length;
    for (let i = 0; i < __objects.length; i++) snapshot[i] = __objects[i] as T;
    for (const object of snapshot) call(object);
    this.__round = __round;
    this.snapshot = snapshot;
  }
}
