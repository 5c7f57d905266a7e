// The oil barrel, and the things that stand in the lantern people's villages, 40 x 40 each.
import { art, sprite } from '../../format';
import { walkerParts } from '../../kit/alien';
import {
  curl,
  curve,
  fuse,
  INK,
  leaf,
  line,
  oval,
  type Picture,
  path,
  poly,
  put,
  type Ramp,
  rect,
  round,
  soft,
  solid,
  stroke,
  tinge,
} from '../../kit/draw';
import { ENAMEL, GEAR, LANTERN, MOSS, PAPER, SIGNAL, SPRIG, STONE, WOOD } from '../../kit/palette';
import { place } from '../../matrix';
import { states, struck, type Thrown, wreck } from './common';

/**
 * The flame is two shapes, the dark one first and the bright one inside it. The plug comes last
 * because it overlaps the upper edge of the barrel.
 */
const barrel = fuse([
  solid(poly('-12 -19 3, 12 -19 3, 15 -8 5, 15 9 5, 12 20 3, -12 20 3, -15 9 5, -15 -8 5'), SIGNAL, 0.2, 0.78),
  solid(rect(-14.6, -12, 29.2, 4, 1.6), GEAR),
  solid(rect(-14.6, 9.6, 29.2, 4, 1.6), GEAR),
  path(soft('0 -9, 7 0, 6 9, 0 9.6, -6 9, -7 0'), INK), // a flame as warning
  path(soft('0.4 -4, 4.4 2, 3.6 7, -3.6 7, -4.4 2'), LANTERN[1]),
  solid(rect(-5, -21.6, 8, 4, 1.4), GEAR), // plug
]);
/**
 * The hoop and the stave are drawn around 0, 0, so that each turns around its own middle when it
 * is thrown.
 */
const hoop = fuse([solid(rect(-14, -3, 28, 6, 2), GEAR)]);
const stave = fuse([solid(poly('-6 -10 2, 6 -8 2, 5 10 2, -5 9 2'), SIGNAL)]);
// The four staves get everything from one number. A speed of -3.6 gives a start at x = -10.8 and a
// turn of -25.2, so the outer staves start further out and also fly further out. The upward speed
// alternates between -6 and -5. The return type Thrown is needed because TypeScript would
// otherwise infer a plain array instead of a tuple.
states('oilBarrel_outer_2275', {
  normal: art(barrel),
  shock: struck(barrel, 0.8, 4),
  dead: wreck(
    'bomb',
    [
      [hoop, 0, -10, -1.6, -8, 19],
      [hoop, 0, 10, 2.6, -6, -23],
      ...[-3.6, -1.4, 1.8, 3.8].map((speed, i): Thrown => [stave, speed * 3, 0, speed, -6 + (i % 2), speed * 7]),
    ],
    { size: 1.3, y: 0 },
  ),
});

/**
 * A ramp runs from dark to light. The dark tone is the one of the stone props, so only the other
 * two differ from jar to jar.
 */
const clay = (body: string, light: string): Ramp => [STONE[0], body, light];
const WICKER: Ramp = [WOOD[0], '#b8794a', '#e6b074'];
/**
 * The position goes into both the outline and its shading, because the two use the same
 * coordinates. A fruit that is moved in only one of them would be lit from the wrong place.
 */
const fruit = (x: number, y: number, ramp: Ramp) => ({ d: oval(x, y, 7.4), fill: round(x, y, 7.4, ramp) });

/**
 * Reuses the drawing of the walking aliens in paper colours, mirrored and at 0.9 of the size, on a
 * plinth. A change to walkerParts therefore changes this figure too.
 */
const waxFigure = [
  fuse([solid(rect(-17, 14, 34, 6, 1.6), STONE)]),
  put(walkerParts([STONE[0], PAPER[2], PAPER[2]], PAPER, tinge(PAPER, STONE[0], 0.4)).whole, 0, -2.6, 0, -0.9, 0.9),
];
/**
 * The right jar is painted first, because the left one stands in front of it: they overlap between
 * x = 2 and x = 9.
 */
const oilJars = fuse([
  solid(soft('4 20, 2 4, 8 -2, 17 -2, 22 6, 19 20'), clay('#b8694e', '#e8a070'), 0.3, 0.72),
  solid(rect(7, -6, 11, 4.4, 1.6), WOOD),
  solid(soft('-17 20, -22 0, -14 -14, 2 -14, 9 0, 5 20'), clay('#c97b52', '#f2b47c'), 0.3, 0.72),
  solid(rect(-14, -19, 16, 5.4, 2), WOOD),
  stroke(curve(curl(-6, 2, 6.6, 20, 1.3, 0.2)), ENAMEL[1], 2.2),
]);
/**
 * The fruits come before the basket, which hides their lower parts. The outer ones reach down to y
 * = 5.4, while the basket starts at 1. The rim is last, so that it covers the upper edge of the
 * wicker.
 */
const fruitBasket = fuse([
  fruit(-10, -2, LANTERN),
  fruit(0, -6, SIGNAL),
  fruit(10, -2, LANTERN),
  solid(leaf(0, -12, 11, 5, -40), SPRIG),
  solid(poly('-18 1 3, 18 1 3, 14 20 3, -14 20 3'), WICKER, 0.26, 0.8),
  stroke([...line('-15 8, 0 11 15 8'), ...line('-14 14, 0 17 14 14')], WOOD[0], 1.8),
  solid(rect(-19, -1, 38, 5, 2.2), WICKER),
]);
/** A stone lantern that still burns. */
const stoneLantern = fuse([
  solid(rect(-10, 15, 20, 5, 1.6), STONE),
  solid(poly('-4 2 1, 4 2 1, 6 16 1, -6 16 1'), STONE),
  solid(rect(-9, -12, 18, 15, 3), STONE, 0.1, 0.8),
  { d: rect(-5, -9, 10, 9, 3), fill: LANTERN[1] },
  path(oval(0, -4, 3), LANTERN[2]),
  solid(poly('-17 -10 2, -8 -19 3, 8 -19 3, 17 -10 2'), STONE, 0.34, 0.8),
  { d: oval(0, -21, 3), fill: STONE[1] },
  path(poly('-14 -13, -8 -19, 0 -19, -5 -13', 1), MOSS[1]),
]);
/** An ancient stone with a spiral carved into it. */
const carvedStone = fuse([
  solid(poly('-13 20 2, -15 -4 8, -8 -20 8, 9 -20 8, 15 -4 8, 13 20 2'), STONE, 0.22, 0.8),
  stroke(curve(curl(0, -5, 9, 90, 1.6, 0.12)), STONE[0], 3),
  stroke(line('-7 11, 7 11'), STONE[0], 2.6),
  solid(soft('-17 21, -15 13, -5 16, 4 13, 15 16, 17 21'), MOSS, 0.4, 0.9),
]);

/** The props in the order of their object ids, 45 to 49. A destroyed prop lies flat on the ground. */
export const PROPS = [waxFigure, oilJars, fruitBasket, stoneLantern, carvedStone].map((prop: Picture) =>
  sprite({
    frames: 3,
    labels: { normal: 1, shock: 2, dead: 3 },
    stops: [1],
    layers: [art(prop, { on: 'normal shock' }), art(prop, { on: 'dead', at: place(0, 13, 0, 1.1, 0.35) })],
  }),
);
