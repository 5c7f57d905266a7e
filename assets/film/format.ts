// The format in which the film is authored. `symbol` and `sprite` add to `film`, which is plain data. Everything else,
// such as the check and the writer of the game's film, reads only this data.

import type { FONTS } from './fonts';
import { type Colour, definitions, n2, type Svg } from './kit/draw';
import { plain } from './plain';

// ---------- the data ----------

/** An affine transformation, in the order of SVG's `matrix()`. */
export type Matrix = readonly [a: number, b: number, c: number, d: number, x: number, y: number];
/** Factors for red, green and blue, from 0 to 1. */
export type Tint = readonly [red: number, green: number, blue: number];
type Span = readonly [first: number, last: number];
/**
 * A value that changes over time: each entry applies from its frame on. Frames count from 1. `held` returns the value
 * of a frame.
 */
type Changes<T> = readonly (readonly [frame: number, value: T])[];

export interface Text {
  first: string;
  font: keyof typeof FONTS;
  size: number;
  colour: Colour;
  align: 'left' | 'center' | 'right';
  w: number;
  h: number;
  lines: boolean;
  input?: true;
}
/** A layer of a symbol. It shows a picture, another symbol or a text field. The first layer is at the bottom. */
export interface Layer {
  name?: string;
  spans: readonly Span[];
  art?: Changes<string | null>;
  clip?: string;
  text?: Text;
  at?: Changes<Matrix>;
  alpha?: Changes<number>;
  tint?: Changes<Tint>;
  /** True if the child may lose its state when its layer changes. Otherwise check.ts reports it. */
  fresh?: boolean;
}
export type StartedSound = string | { id: string; loops: number };
export interface FilmSymbol {
  /** Names that start with "~" belong to helpers, which have no class. */
  name: string;
  /** The class that this one extends; "sprite" for a helper. */
  base?: string;
  /** The full name of the symbol's class, as in "package.Name". */
  linkage?: string;
  /** The source file that defines the symbol. */
  file?: string;
  frames: number;
  labels: Readonly<Record<string, number>>;
  layers: readonly Layer[];
  /** Sounds by the frame that starts them. */
  sounds?: Readonly<Record<number, StartedSound>>;
  /** Set if the symbol is a sound instead of a clip. */
  sound?: string;
  /** Frames on which the clip stops. */
  stops?: readonly number[];
  /** True if the game jumps between the frames, which are independent pictures. */
  cells?: boolean;
}
export interface Film {
  /** SVG text with its own gradients, as `plain` returns it. Equal pictures are stored once. */
  pictures: Record<string, Svg>;
  symbols: Record<string, FilmSymbol>;
}
export const film: Film = { pictures: {}, symbols: {} };
/** Draws into a separate film, which is returned. `film` is unchanged afterwards. */
export async function otherFilm(draw: () => unknown): Promise<Film> {
  const main = { ...film };
  Object.assign(film, { pictures: {}, symbols: {} });
  await draw();
  const other = { ...film };
  Object.assign(film, main);
  return other;
}

// ---------- pictures ----------

const hash = (text: string): string => {
  let a = 5381;
  let b = 52711;
  for (let i = 0; i < text.length; i++) {
    const code = text.charCodeAt(i);
    a = (Math.imul(a, 33) ^ code) >>> 0;
    b = (Math.imul(b, 31) + code) >>> 0;
  }
  return a.toString(36) + b.toString(36);
};
const fail = (message: string): never => {
  throw new Error(message);
};
const known = new Map<Svg, string>();
function picture(content: Svg | undefined): string | null {
  if (content === '') return null; // nothing on this frame
  if (typeof content !== 'string') return fail(`a picture must be SVG text, not ${typeof content}`);
  let id = known.get(content);
  if (!id || !film.pictures[id]) {
    id = `p${hash(content)}`;
    const shown = plain(content);
    known.set(content, id);
    known.set(shown, id);
    const gradients = definitions(content);
    film.pictures[id] = (gradients && `<defs>${gradients}</defs>`) + shown;
  }
  return id;
}

// ---------- values ----------

/** Returns a matrix. The parameters are those of `put` in the drawing kit: position, rotation in degrees, scale. */
export function place(x = 0, y = 0, turn = 0, sx = 1, sy = sx): Matrix {
  const c = Math.cos((turn * Math.PI) / 180);
  const s = Math.sin((turn * Math.PI) / 180);
  const to4 = (value: number) => +value.toFixed(4);
  return [to4(c * sx), to4(s * sx), to4(-s * sy), to4(c * sy), to4(x), to4(y)];
}
/** The parameters of `place`. */
export type Placing = readonly [x?: number, y?: number, turn?: number, sx?: number, sy?: number];

/** Returns the value of a frame. `i` counts from 0 over the `n` frames of its span. */
type FrameFunction<T> = (frame: number, i: number, n: number) => T;
/** A constant, a function, or values by label or frame number. Each of these applies until the next one. */
export type ByFrame<T> = T | FrameFunction<T> | Readonly<Record<string | number, T>>;

/** Draws a loop: `t` goes from 0 to just below 1, as the first frame follows the last. */
export const loop =
  <T>(draw: (t: number, frame: number) => T): FrameFunction<T> =>
  (frame, i, n) =>
    draw(i / n, frame);
/** Draws a movement that ends: `t` goes from 0 to 1. */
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
/** Moves from one placing to another over the span, as in `at: glide([0, -60], [0, 0], ease.out)`. */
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
/** Returns a sine wave between -`size` and `size`. `phase` (0 to 1) shifts it. */
export const swing = (t: number, size = 1, phase = 0): number => Math.sin((t + phase) * 2 * Math.PI) * size;

// ---------- layers: a child keeps its state as long as its layer is shown ----------

export interface LayerOptions {
  /** The name by which the game accesses the child. */
  name?: string;
  /** Frames on which it is shown, in the format of `spans`. All frames by default. */
  on?: string | number;
  at?: ByFrame<Matrix>;
  alpha?: ByFrame<number>;
  tint?: ByFrame<Tint>;
  fresh?: boolean;
}
/** `symbol` reports an error for a frame whose picture is undefined. */
type Picture = ByFrame<Svg | undefined>;
export interface LayerSpec extends LayerOptions {
  art?: Picture;
  clip?: string;
  text?: Text;
}
/** Layers can be nested in lists. Missing ones are left out. */
export type Layers = readonly (LayerSpec | Layers | false | '' | null | undefined)[];
export const flatten = (layers: Layers): LayerSpec[] =>
  layers.flatMap((layer) => (Array.isArray(layer) ? flatten(layer) : layer ? [layer as LayerSpec] : []));

/** Shows layers on these frames, unless they have an `on` of their own. */
export const during = (on: string | number, ...layers: Layers): LayerSpec[] =>
  flatten(layers).map((layer) => ({ ...layer, on: layer.on ?? on }));

/**
 * A picture, constant or by frame. If it has a name, it becomes a separate clip, because the game can only access
 * clips.
 */
export function art(picture: Picture, options: LayerOptions = {}): LayerSpec {
  if (!options.name) return { art: picture, ...options };
  if (typeof picture === 'string') return clip(sprite({ layers: [{ art: picture }] }), options);
  return fail(`${options.name}: a named child with several pictures must be a sprite with frames of its own`);
}
/** Another symbol: its name, or the result of `sprite`. Named symbols may be defined later, in any file. */
export const clip = (symbolName: string, options: LayerOptions = {}): LayerSpec =>
  typeof symbolName === 'string'
    ? { clip: symbolName, ...options }
    : fail(`${options.name ?? 'clip'}: give a symbol's name or a sprite, one per layer`);

export interface TextOptions extends LayerOptions, Partial<Omit<Text, 'first' | 'input'>> {
  /** True if the player can edit the text. */
  input?: boolean;
}
/**
 * A text field. `w` and `h` are the size of its box. The text starts 2 pixels inside. Sizes are rounded down, as fields
 * only support whole pixels.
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
/** A transparent area that the game measures, such as "tilemask" or "collectHitArea". */
export const zone = (name: string, x: number, y: number, w: number, h: number, options: LayerOptions = {}): LayerSpec =>
  art(`<path d="M${x} ${y}L${x + w} ${y}L${x + w} ${y + h}L${x} ${y + h}Z" fill="#ff00ff" opacity="0"/>`, {
    ...options,
    name,
  });
/** A position that the game reads, such as "shootPoint" or "smoke1". */
export const point = (name: string, x: number, y: number, options: LayerOptions = {}): LayerSpec =>
  zone(name, -1, -1, 2, 2, { ...options, at: place(x, y) });

// ---------- symbols ----------

type Labels = Readonly<Record<string, number>>;

/**
 * Parses frames: "idle aiming" (each label up to the next one), "5", "5-9", "56-" (to the end), or several of them with
 * spaces.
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
  /** By default, the frame of the last label. */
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
      ...(alpha !== undefined ? { alpha: changes(alpha, where, labels, (value: number) => +n2(value)) } : {}),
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
 * Defines a symbol that the game uses. `name` is its name in required.json, which also provides its class and base
 * class.
 */
export function symbol(name: string, spec: SymbolSpec): string {
  if (film.symbols[name]) fail(`${name} is made twice`);
  film.symbols[name] = { name, ...build(name, spec) };
  return name;
}
/**
 * Defines a helper clip without a class and returns its name for `clip`. Several frames play as an endless loop, unless
 * `stops` lists frames on which it must stop. Equal helpers are stored once.
 */
export function sprite(spec: SymbolSpec): string {
  const made = build('', { base: 'sprite', ...spec });
  const id = `~${hash(JSON.stringify(made))}`;
  film.symbols[id] ??= { name: id, ...made };
  return id;
}

// ---------- reading ----------

function held<T>(list: Changes<T> | undefined, frame: number): T | undefined {
  let value: T | undefined;
  for (const [from, next] of list ?? []) {
    if (from > frame) break;
    value = next;
  }
  return value;
}
export const ONE: Matrix = [1, 0, 0, 1, 0, 0];

/** The content of a layer on one frame: a picture, a symbol or a text field. */
export interface Shown {
  art?: string;
  clip?: string;
  text?: Text;
  at: Matrix;
  alpha: number;
  tint?: Tint;
}
/** Returns null if the layer isn't shown on this frame or has no picture there. */
export function shownBy({ spans, art, clip, text, at, alpha, tint }: Layer, frame: number): Shown | null {
  const picture = held(art, frame);
  if ((art && !picture) || !spans.some(([first, last]) => frame >= first && frame <= last)) return null;
  return {
    ...(picture ? { art: picture } : { clip, text }),
    at: held(at, frame) ?? ONE,
    alpha: held(alpha, frame) ?? 1,
    tint: held(tint, frame),
  };
}
export interface Standing extends Shown {
  depth: number;
  name?: string;
  /** The first frame of the span in which the layer is currently shown. */
  since: number;
  fresh?: boolean;
}
/** Returns everything that a frame shows, from bottom to top. */
export const standing = ({ layers }: FilmSymbol, frame: number): Standing[] =>
  layers.flatMap((layer, i) => {
    const shown = shownBy(layer, frame);
    if (!shown) return [];
    const since = Math.max(...layer.spans.map(([first]) => first).filter((first) => first <= frame));
    return { ...shown, depth: i + 1, name: layer.name, since, fresh: layer.fresh };
  });
export const frameNumber = ({ frames, labels }: FilmSymbol, frame: number | string = 1): number =>
  Math.min(frames, typeof frame === 'number' ? frame : (labels[frame] ?? (+frame || 1)));
