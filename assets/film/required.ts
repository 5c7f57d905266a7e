// The symbols that the game needs, with their classes, and what neither the types of the clips (module `film-clips`) nor
// src/game/general/labels.ts can check: labels and children whose names the game computes or doesn't use yet.
import table from './required.json';

export interface RequiredChild {
  /** "text" for a text field, "clip" for any clip, or the name of the symbol that the child must show. */
  is: string;
  /** The labels or frames on which the game accesses the child, or "all". */
  on?: readonly string[];
}
export interface Requirement {
  /** A name such as "hud", by which `npm run sheet` selects the symbols of a group. All buttons are in "buttons". */
  group: string;
  /** The package of the symbol's class. */
  package?: string;
  /**
   * The qualified name of the class that the symbol's class extends. A button's base class does what a click does. Not
   * set if this is an ordinary clip.
   */
  base?: string;
  /**
   * Where the symbol stops, unless its drawing has `stops`: on frame 1, on labels, or on its last frame ("end"). By
   * default, buttons stop on frame 1, and other symbols nowhere.
   */
  stops?: readonly (1 | string)[];
  labels?: readonly string[];
  children?: Readonly<Record<string, RequiredChild>>;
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
