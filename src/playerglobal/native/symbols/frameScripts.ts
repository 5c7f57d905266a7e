// Frame scripts of classes: found once, and called without making a function for each clip.
import { frameScripts, type int } from '../../../kernel/asc';

export type FrameScript = (this: object) => void;
/** By frame, from 0. */
type Scripts = ReadonlyMap<int, readonly FrameScript[]>;
const tables = new WeakMap<object, Scripts | null>();

/** The method itself: an object would give a function that is bound to it. */
function findMethod(c: object, name: string): FrameScript {
  let owner: object | null = (c as { prototype: object }).prototype;
  while (owner && !Object.getOwnPropertyDescriptor(owner, name)) owner = Object.getPrototypeOf(owner);
  return (owner as Record<string, FrameScript>)[name] as FrameScript;
}
function read(c: object): Scripts | null {
  const table = new Map<int, FrameScript[]>();
  for (const [frame, name] of frameScripts(c)) {
    const scripts = table.get(frame) ?? [];
    scripts.push(findMethod(c, name));
    table.set(frame, scripts);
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
