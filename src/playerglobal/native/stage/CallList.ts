import type { int } from '../../../kernel/asc';

/** Objects that are called one after the other, in the order in which they joined; the last one takes the place of one that leaves. */
export class CallList<T> {
  readonly __objects: T[] = [];
  /** Filled for each round; null: one is under way. */
  private present: T[] | null = [];
  private rounds: int = 0;
  /** The round that is under way; 0: none. Later ones have larger numbers. */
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
  /** Calls who is in it now, whoever joins or leaves meanwhile. Who is called may begin a round of its own. */
  __callAll(call: (object: T) => void): void {
    const { __objects, __round } = this;
    const present = this.present ?? [];
    this.present = null;
    this.__round = ++this.rounds;
    present.length = __objects.length;
    for (let i = 0; i < __objects.length; i++) present[i] = __objects[i] as T;
    for (const object of present) call(object);
    this.__round = __round;
    this.present = present;
  }
}
