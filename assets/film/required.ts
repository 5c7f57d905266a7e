// The symbols that the game needs, with the frames, labels and children that each must have.
import table from './required.json';

export interface RequiredChild {
  /** "text" for a text field, "clip" for any clip, or the name of the symbol that the child must show. */
  is: string;
  /** The labels or frames on which the game accesses the child, or "all". */
  on?: readonly string[];
  /** Labels that the child must have. Only the keys matter. */
  labels?: Readonly<Record<string, number>>;
  children?: Readonly<Record<string, RequiredChild>>;
}
export interface Requirement {
  /** A name such as "hud", by which `npm run sheet` selects the symbols of a group. */
  group: string;
  /** The full name of the symbol's class, as in "package.Name". */
  linkage: string;
  /** The name of the class that the symbol's class extends. Not set if this is an ordinary clip. */
  base?: string;
  /** The minimum number of frames. If `exact` is true, the symbol must have exactly as many. */
  frames: number;
  exact?: boolean;
  /** Frames on which the code of the symbol's class stops the clip. */
  stops: readonly number[];
  /** The labels that the symbol must have, each with its frame. 0: on any frame. */
  labels: Readonly<Record<string, number>>;
  children: Readonly<Record<string, RequiredChild>>;
  /** The id of the sound that the clip plays. */
  sound?: string;
  /** A bitmap's width and height in pixels. The film may lack all bitmaps, because the game never uses them. */
  bitmap?: readonly number[];
}
export const required = table as unknown as Readonly<Record<string, Requirement | undefined>>;

/**
 * The names of the base classes of all symbols. The game also looks for a symbol for each base class, so the film
 * contains an empty one with its name.
 */
export const undrawn: readonly string[] = [
  ...new Set(Object.values(required).flatMap((requirement) => requirement?.base ?? [])),
];
