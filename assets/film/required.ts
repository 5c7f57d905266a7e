// What the game asks of the film, symbol by symbol.
import table from './required.json';

export interface RequiredChild {
  /** "clip" (any), "text", or the one symbol that it must be. */
  is: string;
  /** Labels or frames on which code reads it, or "all". */
  on?: readonly string[];
  labels?: Readonly<Record<string, number | null>>;
  children?: Readonly<Record<string, RequiredChild>>;
}
export interface Requirement {
  group: string;
  /** Its class, dotted. */
  linkage: string;
  /** The class that it extends, where that is no plain clip. */
  base?: string;
  /** At least so many, or exactly. */
  frames: number;
  exact?: boolean;
  /** Where its class stops it. */
  stops: readonly number[];
  /** Some must lie on a certain frame. */
  labels: Readonly<Record<string, number | null>>;
  children: Readonly<Record<string, RequiredChild>>;
  /** The sound that the clip plays. */
  sound?: string;
  /** Size of a picture that no code uses. */
  bitmap?: readonly number[];
}
export const required = table as unknown as Readonly<Record<string, Requirement | undefined>>;

/** Classes that ask for a symbol of their own name, but are never seen themselves. */
export const undrawn: readonly string[] = [
  ...new Set(Object.values(required).flatMap((requirement) => requirement?.base ?? [])),
];
