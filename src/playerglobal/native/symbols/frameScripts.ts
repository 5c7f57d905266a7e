// Finds the frame scripts of a class, which are methods that run when a clip reaches a frame. They are cached per class
// and called as methods, so clips need no closures.
import { frameScripts, type int } from '../../../kernel/asc';

export type FrameScript = (this: object) => void;
/** Frame scripts by frame, counted from 0. */
type Scripts = ReadonlyMap<int, readonly FrameScript[]>;
const tables = new WeakMap<object, Scripts | null>();

/** Returns a method from the prototype of a class. Reading it from an object would create a bound function. */
function findMethod(c: object, name: string): FrameScript {
  let owner: object | null = (c as { prototype: object }).prototype;
  while (owner && !Object.getOwnPropertyDescriptor(owner, name)) owner = Object.getPrototypeOf(owner);
  return (owner as Record<string, FrameScript>)[name]!;
}
function read(c: object): Scripts | null {
  const table = new Map<int, FrameScript[]>();
  for (const [frame, name] of frameScripts(c)) {
    const scripts = table.get(frame - 1) ?? [];
    scripts.push(findMethod(c, name));
    table.set(frame - 1, scripts);
  }
  return table.size ? table : null;
}
export function scriptsOfClass({ constructor: c }: object): Scripts | null {
  let table = tables.get(c);
  if (table === undefined) {
    table = read(c);
    tables.set(c, table);
  }
  return table;
}
