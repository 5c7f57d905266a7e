// The symbols that the game needs, and what it expects of each.
import table from './required.json';

export interface RequiredChild {
  /** "clip" for any clip, "text", or the name of the only allowed symbol. */
  is: string;
  /** Labels or frames on which the game accesses it, or "all". */
  on?: readonly string[];
  labels?: Readonly<Record<string, number | null>>;
  children?: Readonly<Record<string, RequiredChild>>;
}
export interface Requirement {
  group: string;
  /** The name of its class with dots, as in "package.Name". */
  linkage: string;
  /** The class that it extends, unless that is a plain clip. */
  base?: string;
  /** The minimum number of frames or, with `exact`, the exact one. */
  frames: number;
  exact?: boolean;
  /** Frames on which its class stops it. */
  stops: readonly number[];
  /** Labels with the frame that they must be on. Null: any frame. */
  labels: Readonly<Record<string, number | null>>;
  children: Readonly<Record<string, RequiredChild>>;
  /** The sound that the clip plays. */
  sound?: string;
  /** Width and height of a picture that the game never uses. */
  bitmap?: readonly number[];
}
export const required = table as unknown as Readonly<Record<string, Requirement | undefined>>;

/** Base classes. The game looks for a symbol of their own name, so the film gives each an empty one. */
export const undrawn: readonly string[] = [
  ...new Set(Object.values(required).flatMap((requirement) => requirement?.base ?? [])),
];
