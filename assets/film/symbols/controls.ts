// The on-screen controls, for a screen of 1024 x 538. Their frames: at rest, pressed, disabled. Most controls exist in
// two styles. Those with "Transparent" in their names lie over the game: they are clear glass with an outline, so that
// they and the game below stay visible.

import { art, clip, during, group, type LayerSpec, sprite, symbol, text } from '../format';
import {
  fade,
  fuse,
  INK,
  limb,
  mix,
  move,
  type Outline,
  oval,
  type Picture,
  type Point,
  path,
  poly,
  put,
  type Ramp,
  rect,
  round,
  soft,
  solid,
} from '../kit/draw';
import { ENAMEL, GEAR, LAGOON, MOSS, SIGNAL, SPRIG } from '../kit/palette';
import {
  ARROW,
  boot,
  burst,
  dial,
  eye,
  GLASS,
  inked,
  MOODS,
  type Mood,
  nextSoldier,
  PLATE,
  pointer,
  type Style,
  sign,
} from '../kit/stick';
import { place } from '../matrix';

const byMood = (draw: (mood: Mood) => Picture): Record<string, Picture> =>
  Object.fromEntries(MOODS.map((mood, i) => [i + 1, draw(mood)]));
/** A part with a frame for each mood: at rest, pressed, disabled. The controls' code selects the frame. */
const part = (draw: (mood: Mood) => Picture, ...more: LayerSpec[]): string =>
  sprite({ frames: MOODS.length, layers: [art(byMood(draw)), ...more] });

// ---------- sticks ----------

interface Stick {
  readonly r: number;
  readonly knob: Ramp;
  /**
   * The sign on the knob. Sticks that can be on either side of the screen have two: `leftHand` and `rightHand`. The
   * class `DevStick` shows the one for the stick's side.
   */
  readonly signs: readonly LayerSpec[];
  /** Signs on the base, around the knob. */
  readonly marks: readonly LayerSpec[];
}
const SIDES = ['up', 'right', 'down', 'left'];
/** Alpha on frames 1 (at rest), 2 (pressed) and 3 (disabled). Signs are faint at rest, so that they don't distract. */
const faint = { 1: 0.6, 2: 1, 3: 0.3 };
const arrows = (r: number): LayerSpec[] =>
  SIDES.map((side, i) => art(put(pointer(r * 0.79, i * 90, r / 90), r, r), { name: side, alpha: faint }));
/** Signs on the base: arrows for the left stick, which walks, and a dial for the right one, which aims. */
const hands = (r: number): LayerSpec[] => [
  group(
    arrows(r).map((layer) => ({ ...layer, alpha: 1 })),
    { name: 'leftHand', alpha: faint },
  ),
  art(put(dial(r), r, r), { name: 'rightHand', alpha: faint }),
];
function stick(name: string, style: Style, { r, knob, signs, marks }: Stick): void {
  const cap = r * 0.42;
  const shown = signs.map((layer) => ({ ...layer, at: place(cap, cap, 0, r / 82) }));
  symbol(name, {
    layers: [
      clip(
        part((mood) => style.well(oval(r, r, r - 4), mood), ...marks),
        { name: 'bg' },
      ),
      clip(
        part((mood) => style.button(oval(cap, cap, cap - 3), knob, mood), ...shown),
        {
          name: 'btnJoystic',
          at: place(r - cap, r - cap),
        },
      ),
    ],
  });
}
/** Signs on the knob: a boot for the left stick, which walks, and a shot for the right one, which fires at a tap. */
const HANDS = [
  art(put(boot(), -1, 0, 0, 1.15), { name: 'leftHand' }),
  art(put(burst(), 0, 0, 0, 0.62), { name: 'rightHand' }),
];

// ---------- buttons ----------

const centred = (content: Picture, x: number, y = x): Picture => put(content, x, y);
const whole = (name: string, draw: (mood: Mood) => Picture, ...more: LayerSpec[]): string =>
  symbol(name, { frames: MOODS.length, layers: [art(byMood(draw)), ...more] });

/** Draws a button's sign above the button, because the thumb hides what it presses. */
const raised = (content: Picture, r: number): Picture =>
  put([GLASS.button(oval(0, 0, 30), ENAMEL, 'up'), put(content, 0, 0, 0, 0.8)], r, -34);

/** Font sizes for a key's name on a button, for 1 to 5 letters. Each size is a frame of `label`. */
const SIZES = [44, 34, 26, 20, 17];
const label = sprite({
  frames: SIZES.length,
  layers: SIZES.map((size, i) =>
    during(i + 1, text('', { name: 'TF', font: 'title', size, align: 'center', w: 84, at: place(-42, -size * 0.7) })),
  ),
});
const labelled = sprite({ layers: [clip(label, { name: 'mcTF' })] });

// ---------- wheel and pedals ----------

const spoke = (turn: number): Outline => move(rect(-7, 12, 14, 62, 2), 0, 0, turn);
const ring = (r: number, inner: number): Outline => [...oval(0, 0, r), ...oval(0, 0, inner)];
const wheel = (style: Style, mood: Mood): Picture => [
  [ring(88, 66), spoke(90), spoke(-90), spoke(0), oval(0, 0, 20)].map((d) => style.button(d, GEAR, mood)),
  path(rect(-8, -87, 16, 20, 3), SIGNAL[1], { line: INK, w: 2 }),
];

const tread = (w: number, h: number): Outline =>
  poly(`${w * 0.12} 4 12, ${w * 0.88} 4 12, ${w - 4} ${h - 8} 12, 4 ${h - 8} 12`);
const ridges = (w: number, rows: readonly number[], mood: Mood): Picture =>
  rows.map((y) => path(rect(w * 0.24, y, w * 0.52, 7, 3), INK, { a: mood === 'off' ? 0.15 : 0.45 }));

const GAS = 116;
const BRAKE = 100;
const NEEDLE = poly('0 -44 2, 7 4 4, -7 4 4');
const LIGHTS = 5;
const light = (i: number): Picture =>
  path(rect(-22, 22 - i * 13, 44, 9, 2), mix(SPRIG[1], SIGNAL[1], i / LIGHTS), { line: INK, w: 1.5 });
function pedals(style: Style): void {
  const { suffix } = style;
  const isGlass = style === GLASS;
  whole(`DeveloperPedalBrakeControl${suffix}`, (mood) => [
    style.button(tread(BRAKE, BRAKE), SIGNAL, mood),
    style.sign(ridges(BRAKE, [26, 44, 62], mood), mood),
  ]);
  const needle = part((mood) => (isGlass ? style.sign(inked([NEEDLE]), mood) : []));
  const lights = sprite({
    frames: 2,
    layers: [art([]), Array.from({ length: LIGHTS }, (_, i) => during(2, art(light(i), { name: `seg${i + 1}` })))],
  });
  symbol(`DeveloperPedalGasControl${suffix}`, {
    layers: [
      clip(
        part((mood) => style.button(tread(GAS, GAS), MOSS, mood)),
        { name: 'bg' },
      ),
      clip(isGlass ? needle : lights, { name: 'btnArrow', at: place(GAS / 2, GAS / 2) }),
    ],
  });
  symbol(`DeveloperPedalControl${suffix}`, {
    layers: [
      clip(`DeveloperPedalBrakeControl${suffix}`, { name: 'pedalBrake' }),
      clip(`DeveloperPedalGasControl${suffix}`, { name: 'pedalGas', at: place(200 - GAS, 200 - GAS) }),
    ],
  });
}

// ---------- all controls, as clear glass and as solid plates ----------

const ARROW_SIDE = 66;
const arrowKey = (style: Style, turn: number): string => {
  const d = move(
    rect(-ARROW_SIDE / 2 + 3, -ARROW_SIDE / 2 + 3, ARROW_SIDE - 6, ARROW_SIDE - 10, 14),
    ARROW_SIDE / 2,
    ARROW_SIDE / 2,
  );
  return part((mood) => [
    style.button(d, GEAR, mood),
    style.sign(centred(put(inked([ARROW]), 0, 0, turn, 1.4), ARROW_SIDE / 2), mood),
  ]);
};
for (const style of [GLASS, PLATE]) {
  const { suffix } = style;
  stick(`DeveloperJoysticControl${suffix}`, style, { r: 90, knob: GEAR, signs: HANDS, marks: hands(90) });
  stick(`DeveloperCameraControl${suffix}`, style, { r: 70, knob: LAGOON, signs: [art(eye())], marks: arrows(70) });
  pedals(style);
  const far = 190 - ARROW_SIDE;
  const places = {
    btnUp: [far / 2, 0, 0],
    btnLeft: [0, far / 2, -90],
    btnRight: [far, far / 2, 90],
    btnDown: [far / 2, far, 180],
  };
  symbol(`DeveloperArrowsControl${suffix}`, {
    layers: Object.entries(places).map(([name, [x = 0, y = 0, turn = 0]]) =>
      clip(arrowKey(style, turn), { name, at: place(x, y) }),
    ),
  });
  symbol(`DeveloperWheelRotateControl${suffix}`, {
    layers: [
      clip(
        part((mood) => style.well(oval(95, 95, 91), mood)),
        { name: 'bg' },
      ),
      clip(
        part((mood) => wheel(style, mood)),
        { name: 'btnWheel', at: place(95, 95) },
      ),
    ],
  });
  whole(`DeveloperShooterFireControl${suffix}`, (mood) => [
    style.button(oval(55, 55, 51), SIGNAL, mood),
    style.sign(centred(burst(), 55), mood),
  ]);
}
whole('DeveloperButtonsControlTransparent', (mood) => [
  GLASS.button(oval(45, 45, 41), MOSS, mood),
  GLASS.sign(centred(nextSoldier(), 38, 43), mood),
  mood === 'down' && raised(nextSoldier(), 45),
]);
whole(
  'DeveloperButtonsControl',
  (mood) => PLATE.button(oval(45, 43, 40), MOSS, mood),
  clip(labelled, { name: 'btn', at: place(45, 43) }),
);
stick('DeveloperJoysticControl2', PLATE, { r: 90, knob: SIGNAL, signs: HANDS, marks: hands(90) });

const start = (style: Style, ramp: Ramp) => (mood: Mood) => [
  style.button(oval(30, 28, 26), ramp, mood),
  style.sign(centred(sign('play', 1.3), 30, 28), mood),
];
symbol('DeveloperSystemButton', { frames: 3, stops: [1, 2], layers: [art(byMood(start(PLATE, SIGNAL)))] });
whole('DeveloperSystemButton1', start(PLATE, LAGOON));
whole('DeveloperSystemButtonTransparent', start(GLASS, SIGNAL));

// ---------- the bands beside the game ----------

const band = (w: number, h: number): Picture =>
  path(
    // It starts left of x 0, because the game stretches the leftmost column of pixels, which must be opaque.
    rect(-4, 0, w + 8, h),
    fade(0, 0, 0, h, [0, '#1a5564'], [0.5, '#10364c'], [1, '#0d1f3a']),
  );
symbol('Developer_left_BG', { layers: [art(band(200, 538))] });
symbol('Developer_down_bg', { layers: [art(band(200, 60))] });
const line = (colour: string): Picture => path(rect(0, 0, 4, 4), colour);
symbol('Developer_hor_line', { layers: [art(line(ENAMEL[0]))] });
symbol('Developer_ver_line', { layers: [art(line(ENAMEL[0]))] });
symbol('Developer_ver_line_2', { layers: [art(line(INK))] });

/** The green sprig that all soldiers wear. */
const sprig = (): Picture => {
  const stalk: Point[] = [
    [0, 26],
    [-2, 6],
    [2, -8],
  ];
  return fuse(
    [
      solid(limb(stalk, [6, 5, 3]), SPRIG),
      solid(soft('2 -6, 22 -30, 34 -10, 16 2'), SPRIG),
      solid(soft('0 2, -20 -20, -32 -2, -14 10'), SPRIG),
    ],
    2.4,
  );
};
const badge = (): Picture => [
  fuse([{ d: oval(60, 60, 52), fill: round(60, 60, 52, GEAR) }], 3),
  put(sprig(), 60, 62, 0, 1.2),
];
symbol('logo_qlm1', { layers: [art(put(sprig(), 40, 36))] });
symbol('logo_qlm', {
  layers: [
    art(fuse([{ d: oval(60, 60, 52), fill: round(60, 60, 52, GEAR) }], 3)),
    clip('logo_qlm1', { name: 'logo', at: place(20, 26) }),
  ],
});
symbol('logo_qlm2', { layers: [art(badge())] });
