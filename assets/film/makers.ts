// Functions that define families of symbols. Sizes, colours and words are parameters, and the drawings come from the
// kit.
import {
  art,
  clip,
  ease,
  flatten,
  glide,
  type LayerSpec,
  type Layers,
  loop,
  type Matrix,
  place,
  type SymbolSpec,
  sprite,
  symbol,
  type TextOptions,
  text,
} from './format';
import {
  type Dice,
  dice,
  INK,
  line,
  type Outline,
  type Point,
  path,
  type Ramp,
  rect,
  type Svg,
  stroke,
} from './kit/draw';
import { LAGOON, SIGNAL } from './kit/palette';
import { button as face, type Icon } from './kit/ui';

/** A word on a button or a banner, as two text fields: a dark one, slightly lower, and a light one on top. */
export const word = (first: string, x: number, y: number, w: number, size: number, options: TextOptions = {}) => {
  const field = (dy: number, colour: string) =>
    text(first, { font: 'title', size, align: 'center', w, at: place(x, y + dy), ...options, colour });
  return [field(size * 0.075, INK), field(0, options.colour ?? '#fffbf0')];
};

export interface ButtonOptions {
  ramp?: Ramp;
  icon?: Icon | '';
  /** The font size in pixels. */
  size?: number;
  /** Additional frame labels, after those for up, over and down. */
  extra?: readonly string[];
  /** Layers on top, shown in all states. A child that the game changes keeps its state there. */
  more?: Layers;
  /** True if the origin is the centre of the button instead of its top left corner. */
  centre?: boolean;
  /** Distance of the top left corner from the origin. */
  hang?: readonly [x: number, y: number];
  draw?: (state: string) => Svg;
}
/** Minimum height of the touch area: 44 pixels on a phone that shows the stage 390 pixels high. */
const THUMB = 54;
/** Defines a button with the labels up (frame 1), over (10) and down (20). Further labels follow every 10 frames. */
export function button(name: string, label: string, w: number, h: number, options: ButtonOptions = {}): string {
  const { ramp = SIGNAL, icon = '', extra = [], more = [], centre = false, hang = [0, 0] } = options;
  const { size = Math.min(h * 0.46, (w / Math.max(4, label.length)) * 1.5) } = options;
  const { draw = (state) => face(w, h, { state, ramp, icon }) } = options;
  const states = ['up', 'over', 'down', ...extra];
  const byState = <T>(value: (state: string) => T) => Object.fromEntries(states.map((state) => [state, value(state)]));
  const x = hang[0] - (centre ? w / 2 : 0);
  const y = hang[1] - (centre ? h / 2 : 0);
  const lip = Math.max(3, h * 0.1);
  const caption = label && sprite({ layers: word(label, 0, (h - lip) / 2 - size * 0.66, w, size) });
  return symbol(name, {
    labels: Object.fromEntries(states.map((state, i) => [state, i * 10 || 1])),
    layers: [
      h < THUMB && art(path(rect(x - 1, y + (h - THUMB) / 2, w + 2, THUMB), INK, { a: 0 })),
      art(byState(draw), { at: place(x, y) }),
      caption && clip(caption, { at: byState((state) => place(x, y + (state === 'down' ? lip : 0))) }),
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
  /** The labels of the frames, in order. */
  labels?: readonly string[];
  /** Layers that are shown on all frames. */
  more?: Layers;
  at?: Matrix;
}
/** Defines a clip whose frame n shows picture n, for icons, ranks or tiles. */
export const strip = (name: string, pictures: readonly Svg[], { labels = [], more = [], at }: StripOptions = {}) =>
  symbol(name, {
    frames: pictures.length,
    cells: true,
    labels: Object.fromEntries(labels.map((label, i) => [label, i + 1])),
    layers: [art(Object.fromEntries(pictures.map((picture, i) => [i + 1, picture])), { at }), more],
  });
/** Draws the picture of a moment from 0 to 1. */
type Moment = (t: number, frame: number) => Svg;
/** Defines an endless loop. `t` never reaches 1, as that would repeat the picture of 0. */
export const endless = (name: string, frames: number, draw: Moment, spec: SymbolSpec = {}): string =>
  symbol(name, { frames, layers: [art(loop(draw))], ...spec });

interface MessageOptions extends Omit<SymbolSpec, 'layers'> {
  /** The name of the content, if the game accesses it. It also exists on frame 1 then, where the game sets it. */
  child?: string;
  /** True if the message stays visible on the last frame. */
  stay?: boolean;
}
/**
 * Defines a message that pops in, stays and fades out. Frame 1 is empty; the game plays the clip from frame 2.
 * `content` is drawn around 0, 0, or the name of a symbol.
 */
export function message(name: string, content: Layers | LayerSpec | string, options: MessageOptions = {}): string {
  const { frames = 50, child, stay = false, ...spec } = options;
  const shown = typeof content === 'string' ? content : sprite({ layers: [content as Layers] });
  const grow = glide([0, 12, 0, 0.6], [0, 0], ease.back);
  return symbol(name, {
    frames,
    layers: [
      clip(shown, {
        name: child,
        on: child ? '1-' : '2-',
        at: (frame) => grow(frame, Math.min(Math.max(0, frame - 2), 7), 8),
        alpha: (frame) => (frame === 1 ? 0 : Math.min(1, (frame - 1) / 4, stay ? 1 : (frames - frame) / 8)),
      }),
    ],
    ...spec,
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
/** Sparks around a figure that gets an electric shock. Use another `seed` for each frame. */
export const sparks = (seed: number, w = 18, top = -8, bottom = 30): Svg => {
  const rnd = dice(seed);
  const d = bolt(rnd, w, top, bottom) + bolt(rnd, w, top, bottom);
  return stroke(d, LAGOON[1], 3.4, 0.6) + stroke(d, '#ffffff', 1.3);
};
