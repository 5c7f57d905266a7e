// The symbols that the game needs, with the frames, labels and children that each must have.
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
  /** The full name of the symbol's class, as in "package.Name". */
  linkage: string;
  /** The class that it extends, unless that is a plain clip. */
  base?: string;
  /** The minimum number of frames or, with `exact`, the exact one. */
  frames: number;
  exact?: boolean;
  /** Frames on which the code of its class stops the clip. */
  stops: readonly number[];
  /** Labels with the frame that they must be on. Null: any frame. */
  labels: Readonly<Record<string, number | null>>;
  children: Readonly<Record<string, RequiredChild>>;
  /** The sound that the clip plays. */
  sound?: string;
  /** Set for bitmap symbols, which the game never uses and the film may lack: width and height in pixels. */
  bitmap?: readonly number[];
}
export const required = table as unknown as Readonly<Record<string, Requirement | undefined>>;

/** The base classes of all symbols. The game looks for a symbol with the name of each, so the film has empty ones. */
export const undrawn: readonly string[] = [
  ...new Set(Object.values(required).flatMap((requirement) => requirement?.base ?? [])),
];
