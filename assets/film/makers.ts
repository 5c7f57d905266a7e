// Functions that each define a common kind of symbol, such as buttons or messages. The drawings come from kit/.

import { START } from '../../src/game/general/labels';
import {
  art,
  ease,
  flatten,
  glide,
  group,
  type LayerSpec,
  type Layers,
  loop,
  symbol,
  type TextOptions,
  text,
} from './format';
import {
  type Dice,
  dice,
  INK,
  invisible,
  line,
  type Outline,
  type Picture,
  type Point,
  type Ramp,
  stroke,
} from './kit/draw';
import { LAGOON, LIGHT, SIGNAL } from './kit/palette';
import { button as face } from './kit/ui';
import { type Matrix, place } from './matrix';

/**
 * Returns a word for a button or a banner as two text fields: a light one, and a dark one behind it, slightly lower.
 */
export const word = (first: string, x: number, y: number, w: number, size: number, options: TextOptions = {}) => {
  const field = (dy: number, colour: string) =>
    text(first, { font: 'title', size, align: 'center', w, at: place(x, y + dy), ...options, colour });
  return [field(size * 0.075, INK), field(0, options.colour ?? LIGHT)];
};

export interface ButtonOptions {
  ramp?: Ramp;
  /**
   * Layers in front of the button's face, such as its word. Their children keep their state when the button changes.
   */
  more?: Layers;
  /** The position of the button's top left corner. By default, this is the origin. */
  corner?: readonly [x: number, y: number];
  /**
   * Draws the button's face for the state "up", "over" or "down". By default, it is a plate in the colours of `ramp`.
   */
  draw?: (state: string) => Picture;
}
/** Minimum height of a button's touch area on the stage. It is 44 pixels on a phone whose screen is 390 pixels high. */
const THUMB = 54;
/** Defines a button with a frame for each state: up (frame 1), over (10) and down (20). */
export function button(name: string, w: number, h: number, options: ButtonOptions = {}): string {
  const { ramp = SIGNAL, more = [], corner = [0, 0], draw = (state) => face(w, h, { state, ramp }) } = options;
  const [x, y] = corner;
  return symbol(name, {
    labels: { up: 1, over: 10, down: 20 },
    layers: [
      h < THUMB && art(invisible(x - 1, y + (h - THUMB) / 2, w + 2, THUMB)),
      art({ up: draw('up'), over: draw('over'), down: draw('down') }, { at: place(x, y) }),
      more,
    ],
  });
}

/** Defines a clip that is visible on the label "on" and empty on "off". `first` is the label on frame 1. */
export const holder = (
  name: string,
  layers: Layers | LayerSpec,
  { first = 'off' }: { first?: 'on' | 'off' } = {},
): string =>
  symbol(name, {
    labels: first === 'off' ? { off: 1, on: 2 } : { on: 1, off: 2 },
    layers: flatten([layers as Layers]).map((layer) => ({ ...layer, on: 'on' })),
  });

interface StripOptions {
  /** Layers that are shown on all frames. */
  more?: Layers;
  at?: Matrix;
}
/** Defines a clip whose frame n shows picture n, for icons, ranks or tiles. */
export const strip = (name: string, pictures: readonly Picture[], { more = [], at }: StripOptions = {}) =>
  symbol(name, {
    frames: pictures.length,
    cells: true,
    layers: [art(Object.fromEntries(pictures.map((picture, i) => [i + 1, picture])), { at }), more],
  });
/** Defines a clip that plays in an endless loop. `t` goes from 0 to just below 1, because the first frame follows. */
export const endless = (name: string, frames: number, draw: (t: number, frame: number) => Picture): string =>
  symbol(name, { frames, layers: [art(loop(draw))] });

/**
 * Defines a message that pops in, stays for a while and fades out. It is empty before the frame `START`, from which the
 * game plays it. The centre of the message is at 0, 0.
 */
export function message(name: string, content: Layers, { frames = 50 } = {}): string {
  const grow = glide([0, 12, 0, 0.6], [0, 0], ease.back);
  return symbol(name, {
    frames,
    layers: [
      group(content, {
        on: `${START}-`,
        at: (frame) => grow(frame, Math.min(frame - START, 7), 8),
        alpha: (frame) => Math.min(1, (frame - 1) / 4, (frames - frame) / 8),
      }),
    ],
  });
}

const bolt = (rnd: Dice, w: number, top: number, bottom: number): Outline => {
  let [x, y] = [rnd.in(-w, w), top];
  const points: Point[] = [[x, y]];
  while (y < bottom - 6) {
    x += rnd.in(-9, 9);
    y += rnd.in(5, 9);
    points.push([x, y]);
  }
  return line(...points);
};
/**
 * Draws sparks around a figure that gets an electric shock. Each `seed` gives other sparks, so change it every frame.
 */
export const sparks = (seed: number, w = 18, top = -8, bottom = 30): Picture => {
  const rnd = dice(seed);
  const d = [...bolt(rnd, w, top, bottom), ...bolt(rnd, w, top, bottom)];
  return [stroke(d, LAGOON[1], 3.4, 0.6), stroke(d, '#ffffff', 1.3)];
};

/**
 * Returns the frames and positions of a child, for a symbol with `cells`. `items` are the things that the frames show, in
 * this order. The child is absent if `at` returns undefined.
 */
export function cells<T>(
  items: readonly T[],
  at: (item: T) => Matrix | undefined,
): { on: string; at: Record<number, Matrix> } {
  const places: Record<number, Matrix> = {};
  for (const [i, item] of items.entries()) {
    const place = at(item);
    if (place) places[i + 1] = place;
  }
  return { on: Object.keys(places).join(' '), at: places };
}
