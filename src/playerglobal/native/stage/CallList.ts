import type { int } from '../../../kernel/asc';

/** Objects that are called one after the other, in the order in which they joined; the last one takes the place of one that leaves. */
export class CallList<T> {
  readonly __objects: T[] = [];
  private readonly present: T[] = [];
  /** Grows with each round of calls. */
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
  /** Who is in it now, whoever joins or leaves meanwhile. Good until the next call. */
  __getPresent(): readonly T[] {
    const { __objects, present } = this;
    this.__round++;
    present.length = __objects.length;
    for (let i = 0; i < __objects.length; i++) present[i] = __objects[i] as T;
    return present;
  }
}
