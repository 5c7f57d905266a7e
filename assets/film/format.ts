// The functions with which the film is drawn. `symbol` and `sprite` add symbols to `film`, which is plain data. The
// checks, the previews and the program that writes the film's file read only this data.

import type { FONTS } from './fonts';
import { type Colour, invisible, n2, type Path, type Picture, pathsOf } from './kit/draw';
import { clamp, type Matrix, ONE, type Placing, place } from './matrix';

// ---------- types of the film's data ----------

/** The factors by which red, green and blue are multiplied, from 0 to 1. */
export type Tint = readonly [red: number, green: number, blue: number];
/** A range of frames, including both. Frames count from 1. */
type Span = readonly [first: number, last: number];
/** A value that changes over time. Each entry applies from its frame until the next entry. Frames count from 1. */
type Changes<T> = readonly (readonly [frame: number, value: T])[];

export interface Text {
  /** The text that the field shows until the game changes it. */
  first: string;
  font: keyof typeof FONTS;
  size: number;
  colour: Colour;
  align: 'left' | 'center' | 'right';
  w: number;
  h: number;
  /** True if long text continues on further lines. */
  lines: boolean;
  /** Set if players can edit the text. */
  input?: true;
}
/** A layer of a symbol. It shows a picture, another symbol or a text field. The first layer is at the bottom. */
export interface Layer {
  /** The name by which the game accesses the child that the layer shows. */
  name?: string;
  /** The frames on which the layer is visible. */
  spans: readonly Span[];
  /** Ids of pictures in `Film.pictures`. Null: nothing is shown. */
  art?: Changes<string | null>;
  /** The name of the symbol that the layer shows. */
  clip?: string;
  text?: Text;
  at?: Changes<Matrix>;
  alpha?: Changes<number>;
  tint?: Changes<Tint>;
  /**
   * True if the child may lose its state on the first frame of this layer, because another layer has shown it until
   * then. Otherwise check.ts reports this as a fault.
   */
  fresh?: boolean;
}
/** The id of a sound, which is played once or `loops` times. */
export type StartedSound = string | { id: string; loops: number };
export interface FilmSymbol {
  name: string;
  /** The name of the class that the symbol's class extends, or "sprite" if the symbol was defined by `sprite`. */
  base?: string;
  /** The full name of the symbol's class, as in "package.Name". */
  linkage?: string;
  /** The name of the source file that defines the symbol, such as "units". */
  file?: string;
  frames: number;
  labels: Readonly<Record<string, number>>;
  layers: readonly Layer[];
  /** The sounds that the clip starts, by frame. */
  sounds?: Readonly<Record<number, StartedSound>>;
  /** The id of a sound. If it is set, the symbol is this sound instead of a clip. */
  sound?: string;
  /** Frames on which the clip stops. */
  stops?: readonly number[];
  /** True if the game jumps between the frames, which are independent pictures. */
  cells?: boolean;
}
export interface Film {
  /** The paths of each picture by its id. Equal pictures are stored once. */
  pictures: Record<string, readonly Path[]>;
  symbols: Record<string, FilmSymbol>;
}
export const film: Film = { pictures: {}, symbols: {} };
/** Calls `draw` and returns the symbols that it defines as a separate film. `film` is unchanged afterwards. */
export async function otherFilm(draw: () => unknown): Promise<Film> {
  const main = { ...film };
  Object.assign(film, { pictures: {}, symbols: {} });
  await draw();
  const other = { ...film };
  Object.assign(film, main);
  return other;
}

// ---------- storing pictures ----------

const fail = (message: string): never => {
  throw new Error(message);
};
/** Returns the id of equal content, or creates one. `ids` has the known ids by their content as JSON. */
function idOf(content: unknown, ids: Map<string, string>, prefix: string): string {
  const key = JSON.stringify(content);
  const id = ids.get(key) ?? `${prefix}${ids.size}`;
  ids.set(key, id);
  return id;
}
const pictureIds = new Map<string, string>();
function picture(content: Picture | undefined): string | null {
  if (!content) return fail('a picture is missing');
  const paths = pathsOf(content);
  if (!paths.length) return null; // the layer shows nothing on this frame
  const id = idOf(paths, pictureIds, 'p');
  film.pictures[id] ??= paths;
  return id;
}

// ---------- positions, movements and other values that change from frame to frame ----------

/** Returns the value for a frame, which is frame `i` (0 to n - 1) of the `n` frames in its span. */
type FrameFunction<T> = (frame: number, i: number, n: number) => T;
/**
 * A constant value, a function that returns the value for each frame, or values by label or frame number, each of which
 * applies until the next one.
 */
export type ByFrame<T> = T | FrameFunction<T> | Readonly<Record<string | number, T>>;

/** Converts `draw` to a function for the frames of a loop. `t` ends just below 1, because the first frame follows. */
export const loop =
  <T>(draw: (t: number, frame: number) => T): FrameFunction<T> =>
  (frame, i, n) =>
    draw(i / n, frame);
/** Converts `draw` to a function for the frames of a movement that ends: `t` is 1 on the last frame. */
export const fall =
  <T>(draw: (t: number, frame: number) => T): FrameFunction<T> =>
  (frame, i, n) =>
    draw(n > 1 ? i / (n - 1) : 1, frame);

export type Ease = (t: number) => number;
export const ease = {
  line: (t) => t,
  in: (t) => t * t,
  out: (t) => 1 - (1 - t) ** 2,
  both: (t) => t * t * (3 - 2 * t),
  back: (t) => 1 + 2.7 * (t - 1) ** 3 + 1.7 * (t - 1) ** 2, // overshoots a little, for things that pop up
} satisfies Record<string, Ease>;
export const between = (a: number, b: number, t: number): number => a + (b - a) * t;
/** Returns 0 until the frame `from`, 1 after the frame `to`, and a value between them meanwhile. */
export const progress = (frame: number, from: number, to: number, how: Ease = ease.both): number =>
  how(clamp((frame - from) / (to - from)));
/** Returns a value that rises from 0 to 1 and falls again between two frames. Before and after them, it is 0. */
export const bump = (frame: number, from: number, to: number): number =>
  Math.sin(progress(frame, from, to, ease.line) * Math.PI);
/** Moves from one place to another while the layer is shown, as in `at: glide([0, -60], [0, 0], ease.out)`. */
export const glide = (from: Placing, to: Placing, how: Ease = ease.both): FrameFunction<Matrix> => {
  const full = ([x = 0, y = 0, turn = 0, sx = 1, sy = sx]: Placing) => [x, y, turn, sx, sy] as const;
  const a = full(from);
  const b = full(to);
  return fall((t) => {
    const u = how(t);
    return place(
      between(a[0], b[0], u),
      between(a[1], b[1], u),
      between(a[2], b[2], u),
      between(a[3], b[3], u),
      between(a[4], b[4], u),
    );
  });
};
/** Returns a value that swings between -1 and 1, `periods` times while `t` goes from 0 to 1. `phase` is in radians. */
export const wave = (t: number, periods = 1, phase = 0): number => Math.sin(t * 2 * Math.PI * periods + phase);

// ---------- layers: a child keeps its state as long as its layer is shown ----------

export interface LayerOptions {
  /** The name by which the game accesses the child. */
  name?: string;
  /** The frames on which the layer is shown, such as "idle aiming" or "5-9" (see `spans`). By default, all frames. */
  on?: string | number;
  at?: ByFrame<Matrix>;
  alpha?: ByFrame<number>;
  tint?: ByFrame<Tint>;
  fresh?: boolean;
}
/** A picture for each frame. Undefined stands for one that is missing by mistake: `symbol` throws an error then. */
type Art = ByFrame<Picture | undefined>;
export interface LayerSpec extends LayerOptions {
  art?: Art;
  clip?: string;
  text?: Text;
}
/** A list of layers, which may contain further lists. Entries like `false` and `undefined` are left out. */
export type Layers = readonly (LayerSpec | Layers | false | '' | null | undefined)[];
export const flatten = (layers: Layers): LayerSpec[] =>
  layers.flatMap((layer) => (Array.isArray(layer) ? flatten(layer) : layer ? [layer as LayerSpec] : []));

/** Returns copies of the layers that are shown only on the frames `on`. A layer that has its own `on` keeps it. */
export const during = (on: string | number, ...layers: Layers): LayerSpec[] =>
  flatten(layers).map((layer) => ({ ...layer, on: layer.on ?? on }));

/**
 * Returns a layer that shows a picture, or a different one on each frame. A picture with a name becomes a clip of its
 * own, because the game can only access clips.
 */
export function art(picture: Art, options: LayerOptions = {}): LayerSpec {
  if (!options.name) return { art: picture, ...options };
  if (Array.isArray(picture)) return group([{ art: picture }], options);
  return fail(`${options.name}: a named child with several pictures must be a sprite with frames of its own`);
}
/**
 * Returns a layer that shows another symbol. `symbolName` is its name or the result of `sprite`. Symbols can be defined
 * later than the layers that show them, and in other files.
 */
export const clip = (symbolName: string, options: LayerOptions = {}): LayerSpec =>
  typeof symbolName === 'string'
    ? { clip: symbolName, ...options }
    : fail(`${options.name ?? 'clip'}: give a symbol's name or a sprite, one per layer`);

/** Returns a layer that shows several layers together, as one child. */
export const group = (layers: Layers, options?: LayerOptions): LayerSpec => clip(sprite({ layers }), options);

export interface TextOptions extends LayerOptions, Partial<Omit<Text, 'first' | 'input'>> {
  /** True if players can edit the text. */
  input?: boolean;
}
/**
 * Returns a layer with a text field. `first` is its text until the game changes it. `w` and `h` are the size of its
 * box, and the text starts 2 pixels inside. Font sizes are rounded down, because text fields only support whole pixels.
 */
export function text(first: string | number, options: TextOptions = {}): LayerSpec {
  const { font = 'body', size = 16, colour = '#f3e6cd', align = 'left', w = 100, ...more } = options;
  const { h = Math.ceil(size * 1.3) + 4, lines = false, input, ...layer } = more;
  const whole = Math.floor(size + 0.01);
  return {
    text: { first: String(first), font, size: whole, colour, align, w, h, lines, ...(input ? { input } : {}) },
    ...layer,
  };
}
/** Returns a layer with a transparent area that the game measures, such as "tilemask" or "collectHitArea". */
export const zone = (name: string, x: number, y: number, w: number, h: number, options: LayerOptions = {}): LayerSpec =>
  art(invisible(x, y, w, h), { ...options, name });
/** Returns a layer with an invisible clip whose position the game reads, such as "shootPoint" or "smoke1". */
export const point = (name: string, x: number, y: number, options: LayerOptions = {}): LayerSpec =>
  zone(name, -1, -1, 2, 2, { ...options, at: place(x, y) });

// ---------- defining symbols ----------

/** Frame numbers by label. */
type Labels = Readonly<Record<string, number>>;

/**
 * Parses a list of frames, such as "idle 5 7-9 56-". A label stands for its frame and all frames up to the next label,
 * and "56-" for all frames from 56 on. `who` names the layer in error messages.
 */
function spans(on: string | number | undefined, labels: Labels, frames: number, who = ''): Span[] {
  if (on === undefined) return [[1, frames]];
  const list = String(on)
    .trim()
    .split(/\s+/)
    .map((word): Span => {
      const [, first, dash, last] = /^(\d+)(-(\d*))?$/.exec(word) ?? [];
      if (first) return [+first, dash === undefined ? +first : last ? +last : frames];
      const start = labels[word] ?? fail(`${who}: no label "${word}"`);
      return [start, Math.min(frames + 1, ...Object.values(labels).filter((frame) => frame > start)) - 1];
    })
    .sort((a, b) => a[0] - b[0]);
  const joined: [number, number][] = [];
  for (const [from, to] of list) {
    if (from < 1 || to > frames || to < from) fail(`${who}: frames ${from}-${to} do not fit ${frames} frames`);
    const last = joined[joined.length - 1];
    if (last && from <= last[1] + 1)
      last[1] = Math.max(last[1], to); // adjacent spans are joined, so that the child keeps its state
    else joined.push([from, to]);
  }
  return joined;
}

/** Evaluates a value for the frames of a layer and returns only its changes. `pack` converts each value. */
function changes<T, U>(value: ByFrame<T>, where: readonly Span[], labels: Labels, pack: (value: T) => U): Changes<U> {
  const out: [number, U][] = [];
  const add = (frame: number, next: T) => {
    const packed = pack(next);
    const last = out[out.length - 1];
    if (!last || JSON.stringify(last[1]) !== JSON.stringify(packed)) out.push([frame, packed]);
  };
  if (typeof value === 'function') {
    const make = value as FrameFunction<T>;
    for (const [first, last] of where)
      for (let frame = first; frame <= last; frame++) add(frame, make(frame, frame - first, last - first + 1));
  } else if (value && typeof value === 'object' && !Array.isArray(value)) {
    const frameOf = (key: string) => labels[key] ?? (+key || fail(`no label "${key}"`));
    const entries = Object.entries(value as Record<string, T>).map(([key, v]) => [frameOf(key), v] as const);
    for (const [frame, v] of entries.sort((a, b) => a[0] - b[0])) add(frame, v);
  } else add(1, value as T);
  return out;
}

export interface SymbolSpec {
  /** The number of frames. By default, the clip ends on the frame of its last label. */
  frames?: number;
  labels?: Labels;
  layers?: Layers;
  sounds?: Readonly<Record<number, StartedSound>>;
  sound?: string;
  base?: string;
  stops?: readonly number[];
  cells?: boolean;
}
const same = <T>(value: T): T => value;

function build(name: string, spec: SymbolSpec): Omit<FilmSymbol, 'name'> {
  const who = name || 'sprite';
  const { labels = {}, layers = [], sounds, sound, base, stops, cells } = spec;
  const frames = spec.frames ?? Math.max(1, ...Object.values(labels));
  for (const [label, frame] of Object.entries(labels))
    if (frame < 1 || frame > frames) fail(`${who}: label ${label} lies on ${frame} of ${frames} frames`);
  const made = flatten(layers).map(({ art, clip, text, name: child, on, at, alpha, tint, fresh, ...rest }): Layer => {
    const unknown = Object.keys(rest);
    if (unknown.length) fail(`${who}: unknown option ${unknown} at ${child ?? 'a layer'}`);
    if (art === undefined && !clip && !text) fail(`${who}, ${child ?? 'layer'}: its picture is undefined`);
    const where = spans(on, labels, frames, `${who}, ${child ?? 'layer'}`);
    return {
      spans: where,
      ...(child ? { name: child } : {}),
      ...(art !== undefined ? { art: changes(art, where, labels, picture) } : clip ? { clip } : { text }),
      ...(at ? { at: changes(at, where, labels, same<Matrix>) } : {}),
      ...(alpha !== undefined ? { alpha: changes(alpha, where, labels, n2) } : {}),
      ...(tint ? { tint: changes(tint, where, labels, same<Tint>) } : {}),
      ...(fresh ? { fresh } : {}),
    };
  });
  return {
    ...(base ? { base } : {}),
    frames,
    labels,
    layers: made,
    ...(sounds ? { sounds } : {}),
    ...(sound ? { sound } : {}),
    ...(stops ? { stops } : {}),
    ...(cells ? { cells } : {}),
  };
}

/**
 * Defines a symbol that the game uses, and returns its name. required.json lists these names, with the class and base
 * class of each symbol.
 */
export function symbol(name: string, spec: SymbolSpec): string {
  if (film.symbols[name]) fail(`${name} is made twice`);
  film.symbols[name] = { name, ...build(name, spec) };
  return name;
}
const spriteIds = new Map<string, string>();
/**
 * Defines a clip without a class, and returns a name for it that can be passed to `clip()`. The clip plays in an
 * endless loop, unless `stops` lists frames on which it must stop. Equal clips are stored once.
 */
export function sprite(spec: SymbolSpec): string {
  const made = build('', { base: 'sprite', ...spec });
  const id = idOf(made, spriteIds, '~');
  film.symbols[id] ??= { name: id, ...made };
  return id;
}
/** Returns true for the names of clips that `sprite` has defined. */
export const isSprite = (name: string): boolean => name.startsWith('~');
/** Defines a symbol that the game looks for by its name or, without a name, a sprite that stops on the frames `stops`. */
export const symbolOrSprite = (name: string | undefined, spec: SymbolSpec, stops: readonly number[]): string =>
  name ? symbol(name, spec) : sprite({ ...spec, stops });

// ---------- reading what a symbol shows on a frame ----------

function valueOn<T>(frame: number, list: Changes<T> | undefined): T | undefined {
  let value: T | undefined;
  for (const [from, next] of list ?? []) {
    if (from > frame) break;
    value = next;
  }
  return value;
}

/** The content of a layer on one frame: a picture, a symbol or a text field. */
export interface Shown {
  art?: string;
  clip?: string;
  text?: Text;
  at: Matrix;
  alpha: number;
  tint?: Tint;
}
/** Returns what a layer shows on a frame, or null if it is hidden or has no picture there. */
export function shownBy({ spans, art, clip, text, at, alpha, tint }: Layer, frame: number): Shown | null {
  const picture = valueOn(frame, art);
  if ((art && !picture) || !spans.some(([first, last]) => frame >= first && frame <= last)) return null;
  return {
    ...(picture ? { art: picture } : { clip, text }),
    at: valueOn(frame, at) ?? ONE,
    alpha: valueOn(frame, alpha) ?? 1,
    tint: valueOn(frame, tint),
  };
}
/** A child of a symbol on one frame. */
export interface Standing extends Shown {
  /** The position of its layer from bottom to top, counted from 1. */
  depth: number;
  name?: string;
  /** The frame on which the child has appeared. */
  since: number;
  fresh?: boolean;
}
/** Returns all children that a symbol shows on a frame, from bottom to top. */
export const standing = ({ layers }: FilmSymbol, frame: number): Standing[] =>
  layers.flatMap((layer, i) => {
    const shown = shownBy(layer, frame);
    if (!shown) return [];
    const since = Math.max(...layer.spans.map(([first]) => first).filter((first) => first <= frame));
    return { ...shown, depth: i + 1, name: layer.name, since, fresh: layer.fresh };
  });
/** Converts a label or number to the number of an existing frame. Unknown labels give 1. */
export const frameNumber = ({ frames, labels }: FilmSymbol, frame: number | string = 1): number =>
  Math.min(frames, typeof frame === 'number' ? frame : (labels[frame] ?? (+frame || 1)));
