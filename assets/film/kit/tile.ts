/*
 * Paints square terrain tiles as SVG text. `tile` makes one dice from the seed and hands it first
 * to the painter of the material, then to `wounds`, then to `trims`, and joins their strings so
 * that later parts lie on top. Because all three share that dice, an added, removed or reordered
 * draw changes every random detail after it. `cracks` stands apart: it has its own dice and
 * returns an overlay.
 */
import {
  curl,
  curve,
  type Dice,
  dice,
  INK,
  line,
  mix,
  move,
  n2,
  oval,
  type Point,
  path,
  poly,
  type Ramp,
  rect,
  type Svg,
  stroke,
} from './draw';
import { EARTH, GLASS, METAL, MOSS, SIGNAL, STONE, WOOD } from './palette';

// One tile is 40 x 40 with its centre at 0,0. Whatever touches an edge uses the ramp's body colour and sits at a
// fixed height or place, so any tile joins any other of its material. Chance works only inside.
// `open` names the sides without a neighbour ('TRBL' or a part of it): only these get the ink line and a trim.

// What runs through an edge bleeds 0.4 over it, so no light shows between tiles at odd scales; the tilemask (exactly 40 x 40) cuts it.
const L = -20,
  R = 20,
  X = -20.4,
  W = 40.8;

/**
 * A new painter in MATERIAL widens this type. The ramp table in `trims` then needs an entry as
 * well, while `wounds` would give the new material the chip of stone and earth.
 */
export type Material = keyof typeof MATERIAL;
const MATERIAL = {
  stone(rnd: Dice) {
    // The two lists of joint positions lie at least 8 apart (-3 and 5), so the upright joints of
    // the two courses never line up, and both stay well away from the side edges.
    const dark = mix(STONE[0], INK, 0.25),
      up = rnd.pick([-9, -6, -3]),
      low = rnd.pick([5, 8, 11]);
    let s = path(rect(X, X, W, W), STONE[1]);
    for (const y of [-20, 0])
      s +=
        path(rect(X, y, W, 3.4), STONE[2]) +
        path(rect(X, y + 15, W, 5), STONE[0]) +
        path(rect(X, y + 18.6, W, 1.4), dark);
    for (const [x, y] of [
      [up, -20],
      [low, 0],
    ] as const)
      s += path(rect(x - 1, y, 1.6, 20), dark) + path(rect(x + 0.6, y + 1, 1.4, 14), STONE[2]);
    for (let i = 0; i < 3; i++)
      s += path(oval(rnd.in(-16, 16), rnd.pick([-11, 9]) + rnd.in(-2, 3), rnd.in(0.8, 1.6), 0.9), STONE[0]);
    return s;
  },
  wood(rnd: Dice) {
    const dark = mix(WOOD[0], INK, 0.35);
    let s = path(rect(X, X, W, W), WOOD[1]);
    // The planks are 13, 13 and 14 high, which adds up to 40. The grain line enters and leaves at
    // y + 6 whatever the dice says; only its control points vary, so it runs on into the next
    // tile.
    [-20, -7, 6].forEach((y, i) => {
      const h = i === 2 ? 14 : 13,
        joint = rnd.in(-14, 14);
      s +=
        path(rect(X, y, W, 2.6), WOOD[2]) +
        path(rect(X, y + h - 3.4, W, 3.4), WOOD[0]) +
        path(rect(X, y + h - 1.3, W, 1.3), dark);
      s += stroke(
        `M${L} ${y + 6}Q${rnd.in(-14, -4).toFixed(1)} ${y + 4.6} 0 ${y + 6}Q${rnd.in(4, 14).toFixed(1)} ${y + 7.6} ${R} ${y + 6}`,
        WOOD[0],
        0.9,
      );
      // The joint's place was drawn above even if no joint appears, so a plank without one uses up
      // as many draws as a plank with one.
      if (rnd() < 0.6)
        s +=
          path(rect(joint, y, 1.4, h - 1), dark) +
          path(oval(joint - 2.6, y + 5, 0.9), dark) +
          path(oval(joint + 4, y + 5, 0.9), dark);
    });
    return s;
  },
  metal(rnd: Dice) {
    const dark = mix(METAL[0], INK, 0.3),
      _y = 0;
    let s =
      path(rect(X, X, W, W), METAL[1]) +
      path(rect(X, L, W, 3), METAL[2]) +
      path(rect(X, 15.6, W, 4.4), METAL[0]) +
      path(rect(X, -10, W, 19), mix(METAL[0], METAL[1], 0.35)) +
      path(rect(X, -10, W, 1.6), dark) +
      path(rect(X, 9, W, 1.8), METAL[2]);
    // Rivets are 10 apart, also across an edge: the last one at 15 and the neighbour's first at
    // -15 are 10 from each other.
    for (const x of [-15, -5, 5, 15])
      for (const v of [-14, 13]) s += path(oval(x, v + 0.6, 1.5), dark) + path(oval(x, v, 1.2), METAL[2]);
    // Picks one of three fillings for the sunken band: warning stripes, slots or a raised plate.
    const kind = Math.floor(rnd() * 3);
    if (kind === 0)
      for (const x of [-12, -4, 4])
        s += path(
          poly([
            [x, -6],
            [x + 5, -6],
            [x + 9, 5],
            [x + 4, 5],
          ]),
          SIGNAL[1],
        );
    if (kind === 1) for (const v of [-5.6, -1.4, 2.8]) s += path(rect(-12, v, 24, 2.4, 1.2), dark);
    if (kind === 2) s += path(rect(-13, -6, 26, 11, 2), METAL[1]) + path(rect(-13, -6, 26, 2.4, 1), METAL[2]);
    return s;
  },
  glass() {
    // Slanting glints: each repeats every 40 pixels of x + y, so they run on through any neighbour.
    const ray = (a: number, b: number) =>
      [a, a - 40]
        .map((c) => {
          // `cut` returns the two points where the line x + y = v meets the tile's border. A glint
          // from 4 to 18 leaves on the right at 20,-16, and its copy from -36 to -22 starts at
          // -20,-16 in the neighbour. Both limits of a band must lie on the same side of 0, or the
          // polygon would lose the tile's corners.
          const e = c + b - a,
            cut = (v: number): Point[] =>
              v <= 0
                ? [
                    [-20, v + 20],
                    [v + 20, -20],
                  ]
                : [
                    [v - 20, 20],
                    [20, v - 20],
                  ];
          return path(poly([...cut(c), ...cut(e).reverse()]), GLASS[2], { a: 0.55 });
        })
        .join('');
    return (
      path(rect(L, L, 40, 40), GLASS[1], { a: 0.62 }) +
      ray(4, 18) +
      ray(23, 28) +
      path(rect(X, -1.6, W, 3.2), METAL[1]) +
      path(rect(X, -1.6, W, 1), METAL[2])
    );
  },
  earth(rnd: Dice) {
    let s = path(rect(X, X, W, W), EARTH[1]);
    const stone = (x: number, y: number, r: number) => {
      const d = poly([
        [x - r, y + r * 0.1, r * 0.4],
        [x - r * 0.3, y - r * 0.7, r * 0.4],
        [x + r, y - r * 0.3, r * 0.4],
        [x + r * 0.5, y + r * 0.6, r * 0.4],
        [x - r * 0.6, y + r * 0.6, r * 0.4],
      ]);
      // Scaling by 0.86 pulls the copy towards the origin, and adding 0.14 of x and y puts it back
      // over the stone. The further shift up by 0.14 r leaves a dark rim below.
      return path(d, EARTH[0]) + path(move(d, x * 0.14, y * 0.14 - r * 0.14, 0, 0.86), EARTH[2]);
    };
    // One draw chooses the content: below 0.12 a curl, below 0.35 two stones, below 0.6 one stone,
    // below 0.8 a flat flake with a pebble, and otherwise bare earth.
    const what = rnd(),
      x = rnd.in(-9, 9),
      y = rnd.in(-4, 8);
    if (what < 0.12)
      s += stroke(curve(curl(x * 0.4, y * 0.5, 10, rnd() * 360, 1.6, 0.12)), EARTH[2], 3); // a fossil curl
    else if (what < 0.6) s += stone(x, y, rnd.in(5, 9)) + (what < 0.35 ? stone(-x, -y - 6, 3) : '');
    else if (what < 0.8)
      s +=
        path(
          poly([
            [x - 9, y],
            [x + 6, y - 1.4, 1],
            [x + 9, y + 1],
            [x - 4, y + 2.4, 1],
          ]),
          EARTH[0],
        ) + path(oval(-x, y + 7, 1.6, 1.1), EARTH[2]);
    return s;
  },
  bamboo(rnd: Dice) {
    const C: Ramp = [MOSS[0], '#8fae4a', '#dbe58a'],
      dark = mix(C[0], INK, 0.35);
    let s = '';
    // Four canes of 10 fill the width exactly. Only the height of each node varies, and it stays
    // off the upper and lower edges.
    for (let i = 0; i < 4; i++) {
      const x = L + i * 10,
        y = rnd.in(-13, 13);
      s +=
        path(rect(x, X, 10, W), C[1]) +
        path(rect(x + 1.6, X, 2.4, W), C[2]) +
        path(rect(x + 7, X, 3, W), C[0]) +
        path(rect(x + 9, X, 1, W), dark) +
        path(rect(x, y, 10, 1.6), dark) +
        path(rect(x, y + 1.6, 9, 1.4), C[2]);
    }
    return s;
  },
};

/**
 * Sides are tested by letter, so their order in `open` does not matter. The top comes last and
 * covers the upper ends of the side trims. Only the top trim draws from the dice.
 */
function trims(kind: Material, open: string, rnd: Dice): Svg {
  const ramp = { stone: STONE, wood: WOOD, metal: METAL, glass: METAL, earth: EARTH, bamboo: WOOD }[kind],
    glass = kind === 'glass';
  let s = '';
  const post = (x: number) =>
    glass ? path(rect(x, X, 5, W), METAL[1]) + path(rect(x + 0.8, X, 1.4, W), METAL[2]) : '';
  if (open.includes('L'))
    s += post(L) + (glass ? '' : path(rect(L, X, 4, W), ramp[2], { a: 0.35 })) + path(rect(L, X, 1.8, W), INK);
  if (open.includes('R'))
    s +=
      post(R - 5) +
      (glass ? '' : path(rect(R - 5, X, 5, W), ramp[0], { a: 0.55 })) +
      path(rect(R - 1.8, X, 1.8, W), INK);
  if (open.includes('B')) s += path(rect(X, R - 6, W, 6), ramp[0], { a: 0.7 }) + path(rect(X, R - 1.8, W, 1.8), INK);
  if (!open.includes('T')) return s;
  if (kind === 'earth') {
    // Turf: the fringe starts and ends at the same height on both edges.
    let d = `M${R} -10`;
    // Five steps of 8 lead from 20 to exactly -20. A step that does not divide 40 would overshoot
    // the left edge and break the join.
    for (let x = R; x > L; x -= 8)
      d += `Q${x - 1.5} ${n2(-10 + rnd.in(5, 10))} ${x - 4} -9Q${x - 6} ${n2(-10 + rnd.in(2, 5))} ${x - 8} -10`;
    // The fringe is used twice: closed over the top as the fill, and left open for the stroke, so
    // that no ink runs down the sides.
    return (
      s +
      path(`${d}L${X} -10L${X} ${X}L${X + W} ${X}L${X + W} -10Z`, MOSS[1]) +
      stroke(d, mix(MOSS[0], INK, 0.5), 1.4) +
      path(rect(X, L, W, 4.6), MOSS[2]) +
      path(rect(X, L, W, 1.6), INK)
    );
  }
  s +=
    path(rect(X, L, W, 8), ramp[1]) +
    path(rect(X, L, W, 3.8), ramp[2]) +
    path(rect(X, -12.6, W, 1.8), mix(ramp[0], INK, 0.45)) +
    path(rect(X, L, W, 1.8), INK);
  if (kind === 'stone' || kind === 'wood') {
    // moss hangs over the ledge, never across an edge
    if (rnd() < 0.35) return s;
    // The upper limit for x depends on the width, so the moss ends at 17 at the latest: a width of
    // 30 leaves only -17 to -13 for its start.
    const w = rnd.in(14, 30),
      x = rnd.in(-17, 17 - w);
    let d = `M${n2(x)} -18.2L${n2(x + w)} -18.2`;
    // The step is adjusted so that whole lobes fit: a width of 20 gives 3 lobes of about 6.67. The
    // margin of 1 stops rounding errors from adding a sliver, and the last lobe returns to -18.2,
    // the lower edge of the ink line.
    for (let v = x + w, st = w / Math.round(w / 6); v > x + 1; v -= st)
      d += `Q${n2(v - st * 0.1)} ${n2(-14 + rnd.in(0, 9))} ${n2(v - st * 0.5)} ${n2(-14.6 + rnd.in(0, 2))}Q${n2(v - st * 0.9)} -13 ${n2(v - st)} ${v - st > x + 1 ? -15 : -18.2}`;
    s += path(`${d}Z`, MOSS[1]) + path(rect(x, -18.2, w, 2.2), MOSS[2]);
  }
  return s;
}

/** Old wounds that belong to a tile's picture (the battle draws fresh cracks itself, see `cracks`). `worn` 0..3. */
function wounds(kind: Material, worn: number, rnd: Dice): Svg {
  let s = '';
  for (let i = 0; i < worn; i++) {
    const x = rnd.in(-12, 12),
      y = rnd.in(-8, 12),
      q = (v: number) => +v.toFixed(1);
    if (kind === 'glass') {
      for (let k = 0; k < 5; k++) {
        // 1.26 radians is about a fifth of a turn, so five rays go round the impact, each up to
        // 0.3 off its place.
        const a = k * 1.26 + rnd.in(-0.3, 0.3),
          r = rnd.in(6, 11);
        s += stroke(line([x, y], [q(x + Math.cos(a) * r), q(y + Math.sin(a) * r)]), '#ffffff', 1.1, 0.9);
      }
    } else if (kind === 'wood' || kind === 'bamboo')
      s +=
        path(
          poly([
            [x - 9, y],
            [x - 3, y - 2.6],
            [x + 1, y - 0.8],
            [x + 9, y - 1.6],
            [x + 3, y + 1.8],
            [x - 2, y + 1],
          ]),
          mix(WOOD[0], INK, 0.6),
        ) + stroke(line([q(x - 7), q(y + 2.2)], [q(x + 6), q(y + 2.6)]), WOOD[2], 1);
    else if (kind === 'metal')
      s +=
        path(oval(x, y, 5.4, 4.4), METAL[0]) +
        path(oval(x + 0.6, y + 1, 4.2, 3), METAL[2]) +
        path(oval(x, y, 3.6, 2.8), INK, { a: 0.85 });
    else {
      const r = rnd.in(4, 6.4),
        d = poly([
          [x - r, y - 1],
          [x - 1, y - r * 0.8],
          [x + r, y - 2],
          [x + r * 0.6, y + r * 0.6],
          [x - r * 0.4, y + r * 0.5],
        ]);
      s +=
        path(d, mix(STONE[0], INK, 0.4)) +
        stroke(line([q(x - r * 0.4), q(y + r * 0.5 + 0.8)], [q(x + r * 0.6), q(y + r * 0.6 + 0.8)]), STONE[2], 1.3);
    }
  }
  return s;
}

/** `back` makes the wall behind the fight: the same tile with every colour drawn into the cool haze. */
export function tile(kind: Material, { seed = 1, open = '', worn = 0, mark = '', back = false } = {}) {
  const rnd = dice(seed);
  let s = MATERIAL[kind](rnd);
  // The mark uses no dice, so adding it leaves the wounds and trims of a seed unchanged. The thin
  // light curl, slightly lower than the dark one, makes it look carved.
  if (mark === 'curl')
    s +=
      stroke(curve(curl(0, 1, 12, -60, 1.7, 0.12)), mix(STONE[0], INK, 0.3), 3.2) +
      stroke(curve(curl(0, 2.1, 12, -60, 1.7, 0.12)), STONE[2], 1.1);
  s += wounds(kind, worn, rnd) + trims(kind, open, rnd);
  // Works on the finished text, so ink and trims are tinted too. The pattern finds only colours
  // with six lower-case hex digits; any other notation would keep its full strength.
  return back ? s.replace(/#[0-9a-f]{6}/g, (c: string) => mix(c, '#2b6672', 0.74)) : s;
}

/** Preview of the cracks that the battle code draws on a damaged block: art must stay readable under them. */
export function cracks(count: number, seed = 1) {
  const rnd = dice(seed + 77),
    cx = rnd.in(-3, 3),
    cy = rnd.in(-3, 3),
    at = () => Math.floor(rnd() * 3) * 10 - 10,
    q = (v: number) => +v.toFixed(1);
  // All three ends are drawn before `slice`, so a higher `count` adds cracks without moving the
  // earlier ones. They run to the top, right and left in turn, and a `count` above 3 adds nothing.
  return [
    [at(), -19],
    [19, at()],
    [-19, at()],
  ]
    .slice(0, count)
    .map(
      ([x = 0, y = 0]) =>
        stroke(line([q(cx + 1), q(cy + 1)], [x + 1, y + 1]), '#888888', 2, 0.5) +
        stroke(line([q(cx), q(cy)], [x, y]), '#000000', 2, 0.75),
    )
    .join('');
}
