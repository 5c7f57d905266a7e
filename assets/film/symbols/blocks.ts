// The tiles of a battle's map. There is a clip for each of its three layers, with a frame for each block id. The battle's
// table of blocks (`BlockConfig`) says what each id shows. Related files: blocks-kit.ts (materials), blocks-grown.ts
// (plants), blocks-pools.ts (liquids), blocks-land.ts (landscapes).
import { BlockConfig, type BlockId, type BlockType } from '../../../src/game/tables/BlockConfig';
import { art, clip, symbol, zone } from '../format';
import {
  around,
  type Colour,
  closed,
  curl,
  curve,
  type Edge,
  each,
  fade,
  INK,
  ink,
  invisible,
  leaf,
  line,
  mix,
  type Outline,
  oval,
  type Picture,
  type Point,
  path,
  paths,
  poly,
  put,
  type Ramp,
  rect,
  stroke,
} from '../kit/draw';
import {
  EARTH,
  GEMS,
  GLASS,
  LANTERN,
  LIGHT,
  METAL,
  MOSS,
  PAPER,
  SIGNAL,
  SPRIG,
  STONE,
  VENOM,
  WOOD,
} from '../kit/palette';
import { gem } from '../kit/thing';
import { strip } from '../makers';
import { place } from '../matrix';
import './blocks-pools';
import './blocks-land';
import { crown, hungLantern, PLANTS, PLATFORM_KINDS, platform, VINES } from './blocks-grown';
import {
  BARK,
  type BlockKind,
  block,
  boxes,
  CANE,
  CELL,
  cave,
  deep,
  hazy,
  isBlockKind,
  ROCK,
  STRAW,
  shapeOf,
  tall,
  trimTo,
  turf,
  WHOLE,
} from './blocks-kit';
import { LARGE } from './blocks-large';
import { levelOf, POOL, type Pool } from './blocks-pool-colours';

/** A carved spiral. */
const swirl = (groove: Colour, light: Colour, y = 1) => [
  stroke(curve(curl(0, y, 11, -60, 1.7, 0.12)), groove, 3.4),
  stroke(curve(curl(0, y + 1.3, 11, -60, 1.7, 0.12)), light, 1.2),
];
const OUTLINE: Readonly<Record<string, readonly Point[] | undefined>> = {
  rises: shapeOf(BlockConfig.TOUGHBLOCKANGLE1),
  falls: shapeOf(BlockConfig.TOUGHBLOCKANGLE2),
  peak: shapeOf(BlockConfig.TOUGHBLOCKTOP),
};

/**
 * The still liquid in a pool's tile. blocks-pools.ts draws the moving surface. `isDeep` is true if the tile lies below
 * another one of the same pool.
 */
const depth = (pool: Pool, isDeep: boolean) => {
  const [shade, body] = POOL[pool];
  if (isDeep)
    return path(
      rect(-20.4, -20.4, 40.8, 41.4),
      fade(0, -20, 0, 20, [0, mix(shade, INK, 0.2)], [1, mix(shade, INK, 0.5)]),
    );
  const top = levelOf(pool);
  return [
    path(rect(-20.4, top - 2, 40.8, 24 - top), body),
    path(rect(-20.4, top + 10, 40.8, 12 - top), mix(shade, body, 0.5)),
    path(rect(-20.4, 12, 40.8, 9), shade),
  ];
};

/** What a tile shows: the three parts of `look` in `BlockConfig`. */
interface Look {
  what: string;
  /**
   * The letters of the sides without a neighbour, such as "TL" for top and left. For slopes, plants and the like, it is
   * a word instead, such as "rises".
   */
  open: string;
  /** A detail, such as a window. */
  word: string;
}
interface Cell extends Look {
  seed: number;
  type: BlockType;
  /** The number of tiles with the same material and a lower id. It selects a variant, such as a gem's colour. */
  n: number;
}
type Drawings = Readonly<Record<string, () => Picture>>;
const from = (drawings: Drawings, name: string): Picture => {
  const draw = drawings[name];
  if (!draw) throw new Error(`there is no drawing ${name}`);
  return draw();
};
/** Details on stone blocks, by their word in `BlockConfig`. */
const ON_STONE = {
  curl: () => swirl(deep(STONE[0], 0.3), STONE[2]),
  niche: () => [
    path(closed('-9 14, -9 -4, -9 -13 0 -13, 9 -13 9 -4, 9 14'), deep(STONE[0], 0.55)),
    path(oval(0, 4, 9), LANTERN[1], { a: 0.35 }),
    path(oval(0, 5, 4.8, 5.6), LANTERN[1], ink(1.3)),
    path(oval(0, 3.4, 2.4, 2), LANTERN[2]),
  ],
  pillar: () => [
    path(rect(-18.2, -20.4, 36.4, 40.8), STONE[1]),
    path(boxes('-18.2 -20.4 3.4 40.8, -8.6 -20.4 3.4 40.8, 5.2 -20.4 3.4 40.8, 14.8 -20.4 3.4 40.8'), STONE[0]),
    path(boxes('-13.4 -20.4 2.8 40.8, -1.6 -20.4 3.2 40.8, 10.6 -20.4 2.8 40.8'), STONE[2]),
    path(rect(-18.2, 17.6, 36.4, 2), deep(STONE[0], 0.3)),
  ],
};
/**
 * Returns the drawing of the earth below a slope, into which the slope's turf reaches. `left` and `right` are the y of
 * the slope's surface at both edges of its cell, from the cell's centre.
 */
const belowSlope =
  (left: number, right: number) =>
  ({ open, seed }: Cell): Picture => {
    const top = (left + right) / 2 - 40;
    const slope = (right - left) / 40;
    const line = 1.8 * Math.hypot(1, slope); // vertical thickness of the slope's outline, which continues in this cell
    const [leftY, rightY] = [top - slope * 20.4, top + slope * 20.4];
    const edge = poly([
      [-20.4, leftY - 1],
      [20.4, rightY - 1],
      [20.4, rightY + line],
      [-20.4, leftY + line],
    ]);
    return [block('earth', { open, seed }), trimTo([turf(top, slope, null), path(edge, INK)], CELL)];
  };
/** The drawings of tiles that aren't plain blocks, by `what`. */
const TILES: Record<string, (cell: Cell) => Picture> = {
  turf: ({ open, seed }) => block('earth', { open, seed }),
  earth: ({ open, seed }) => block('earth', { open, seed, corner: 0 }),
  bank: ({ word, seed }) => {
    const [pool, side] = word.split('-') as [Pool, string];
    const [shade, body, light] = POOL[pool];
    /** A strip of the shore that is wet or glows, from `start` pixels beside the cell's centre to the pool. */
    const strip = (start: number, top: number) => rect(side === 'right' ? start : -20.4, top, 20.4 - start, 20.4 - top);
    return [
      block('earth', { open: 'T', seed }),
      path(strip(12, -10), shade, { a: 0.5 }),
      path(strip(16, -12), body, { a: 0.75 }),
      path(strip(18.8, -14), pool === 'lava' ? light : mix(body, light, 0.5)),
    ];
  },
  bedrock: (cell) => tile({ ...cell, what: 'earth' }),
  'below-falls-45': belowSlope(-20, 20),
  'below-rises-45': belowSlope(20, -20),
  'below-falls-22': belowSlope(0, 20),
  'below-rises-22': belowSlope(20, 0),
  slope: ({ seed, type }) => block('earth', { shape: shapeOf(type), seed, corner: 0 }),
  ceiling: ({ seed, type }) => block('earth', { shape: shapeOf(type), seed, corner: 0 }),
  rock: ({ open, seed }) =>
    OUTLINE[open]
      ? block('rock', { shape: OUTLINE[open], seed, corner: open === 'peak' ? 5 : 0 })
      : block('rock', { open, seed }),
  gem: (cell) => {
    const { open, word, n } = cell;
    const [x, y] = open === 'rises' ? [8, 7.6] : open === 'falls' ? [-8, 7.6] : [0, 1];
    const hollow = [
      path(poly('-13 -3, -8 -12, 7 -13, 13 -4, 9 8, 0 12, -9 8', 2), deep(ROCK[0], 0.55)),
      path(oval(0, -1, 11), around(GEMS, n)[1], { a: 0.3 }),
      put(gem(n % 5, 0.35), 0, -0.6, 0, 0.94),
    ];
    return [tile({ ...cell, what: word, word: '' }), put(hollow, x, y, 0, OUTLINE[open] ? 0.74 : 1)];
  },
  stone: ({ open, word, seed }) =>
    block('stone', { open, seed, on: word ? 'bare' : '', over: word ? from(ON_STONE, word) : [] }),
  wheel: () => [
    path(oval(0, 0, 19, 19), STONE[1], ink(2)),
    path(oval(0, -1, 16, 15.6), STONE[2]),
    path(oval(0, 0.6, 15, 14.8), STONE[1]),
    swirl(deep(STONE[0], 0.3), STONE[2], 0),
  ],
  urn: () => [
    path(poly('-11 -19 2, 11 -19 2, 9 -13 2, 18 -3 9, 12 19 4, -12 19 4, -18 -3 9, -9 -13 2'), SIGNAL[1], ink(2)),
    path(poly('-8 -12, 8 -12, 16 -3, -16 -3', 3), SIGNAL[2]),
    path(poly('-16.4 0, 16.4 0, 15 7, -15 7'), PAPER[2]),
    [-11, -3.6, 3.8, 11].map((x) => path(poly(`${x - 3} 6, ${x} 1.4, ${x + 3} 6`), SIGNAL[0])),
    path(rect(-9.6, -18, 19.2, 2.6, 1), SIGNAL[2]),
  ],
  crate: ({ seed }) =>
    block('wood', {
      open: 'TRBL',
      seed,
      on: 'bare',
      over: [
        path(boxes('-18 -18 6 36, 12 -18 6 36'), WOOD[2], ink(1.2)),
        path(poly('-12 -12, -7 -15, 12 11, 8 15'), WOOD[2], ink(1.2)),
        paths([oval(-15, -14.6, 1.1), oval(15, -14.6, 1.1), oval(-15, 14.6, 1.1), oval(15, 14.6, 1.1)], INK),
      ],
    }),
  door: ({ seed }) =>
    block('wood', {
      open: 'LR',
      seed,
      on: 'bare',
      over: [path(boxes('-18 -13 36 5, -18 8 36 5'), METAL[1], ink(1.2)), path(oval(10, 0, 3), LANTERN[1], ink(1.3))],
    }),
  trunk: ({ open, word, seed }) =>
    block('trunk', {
      open,
      seed,
      over:
        word === 'foot'
          ? [
              paths([closed('-21 21, -21 -4, -13 2 -12 21'), closed('21 21, 21 -4, 13 2 12 21')], BARK[1], ink(1.3)),
              path(closed('-8 21, -6 5 0 4, 6 5 8 21'), mix(BARK[1], BARK[2], 0.4), ink(1.3)),
              path(
                closed('-21 21, -21 15, -15 11 -11 16, -6 13 -2 17, 4 12 9 16, 15 11 21 15, 21 21'),
                MOSS[1],
                ink(1.3),
              ),
            ]
          : [],
    }),
  crown: ({ open, word, seed }) => crown(open, seed, { fruit: word === 'fruit' }),
  nothing: () => invisible(-20, -20, 40, 40),
};
/** Things that hang from platforms, by their word in `BlockConfig`. */
const ON_PLATFORM = {
  lantern: () => hungLantern(3),
  moss: () => [
    path(closed('-12 -19, -13 -10 -8 -12, -4 -5 0 -11, 5 -7 7 -12, 11 -12 10 -19'), MOSS[1], ink(1.2)),
    path(rect(-11, -18.6, 20, 3), MOSS[2]),
  ],
  flower: () => path(closed('3 -7, -4 -4 -3 5, 0 3, 3 6, 6 3, 9 5, 10 -4 3 -7'), VENOM[2], ink(1.3)),
};
for (const kind of PLATFORM_KINDS)
  TILES[kind] = ({ open, word, seed }) => [platform(kind, open, seed), word ? from(ON_PLATFORM, word) : []];
for (const pool of Object.keys(POOL) as Pool[]) TILES[pool] = ({ open }) => depth(pool, !open);
function materialOf(what: string): BlockKind {
  if (!isBlockKind(what)) throw new Error(`there is no material or drawing ${what}`);
  return what;
}
const tile = (cell: Cell): Picture => {
  const { what, open, seed, n } = cell;
  const draw = TILES[what];
  return draw ? draw(cell) : block(materialOf(what), { open, seed, look: n % 4 });
};

const spare = path(WHOLE, EARTH[1]); // for ids that no level uses
const lookOf = ({ look }: BlockId): Look => {
  const [what = '', open = '', word = ''] = look.split(' ');
  return { what, open: open === '-' ? '' : open, word };
};
const pictures = (blocks: readonly BlockId[], draw: (look: Look, id: number, type: BlockType) => Picture): Picture[] =>
  blocks.map((block, i) => (block.look ? draw(lookOf(block), i + 1, block.type) : spare));
const seen = new Map<string, number>();
strip(
  'AllTiles',
  pictures(BlockConfig.SOLID_IDS, (look, id, type) => {
    const n = seen.get(look.what) ?? 0;
    seen.set(look.what, n + 1);
    return tile({ ...look, seed: id * 7 + 3, type, n });
  }),
  { more: [zone('tilemask', -20, -20, 40, 40), zone('tile15', -20, -20, 40, 40, { on: '15' })] },
);

// ---------- the map's back layer: walls behind the units ----------
const light = '#ffe9a8';
const frame = '#4d7f80';
const glowing = (d: Outline, c = light) => [path(d, c), stroke(d, frame, 2.2)];
/** Details on the walls of the back layer, by their word in `BlockConfig`. */
const ON_WALL = {
  window: () => [
    glowing(closed('-9 12, -9 -5, -9 -14 0 -14, 9 -14 9 -5, 9 12'), '#8fb8a0'),
    stroke([...line('0 -13, 0 12'), ...line('-9 -1, 9 -1')], frame, 2),
    path(rect(-11, 11.4, 22, 2.6, 1), '#79a59c'),
  ],
  curl: () => swirl(frame, '#74a49c'),
  lamp: () => [path(oval(0, -2, 15), light, { a: 0.16 }), glowing(rect(-9, -6, 18, 7, 2))],
  pipe: () => [
    path(boxes('-20.4 -4 40.8 9'), '#3d7482'),
    path(boxes('-20.4 -3 40.8 2.4'), '#7fb2ac'),
    path(boxes('-6 -6 6 13'), '#2b5c6c'),
  ],
  ladder: () => [
    path(boxes('-11 -20.4 4 40.8, 7 -20.4 4 40.8'), '#8a8a70'),
    path(boxes([-17, -7, 3, 13].map((y) => [-11, y, 22, 3.4])), '#b3ab82'),
  ],
};
/** Things without a wall behind them, so that the landscape is visible. */
const WITHOUT_WALL = {
  trellis: () => [
    stroke(
      [
        ...line('-16 -21, -16 21'),
        ...line('0 -21, 0 21'),
        ...line('16 -21, 16 21'),
        ...line('-21 -12, 21 -12'),
        ...line('-21 8, 21 8'),
      ],
      '#4f8478',
      3,
    ),
    each('-10 -8 40, 4 2 150, 10 -14 60, -6 12 -30', (x, y, a) => path(leaf(x, y, 13, 7, a), '#3f9478')),
  ],
  lantern: () => [
    stroke(line('0 -21, 0 -8'), '#2b5c6c', 2),
    path(oval(0, 0, 18), light, { a: 0.18 }),
    path(oval(0, 0, 8, 9), '#ffd870'),
    path(oval(-1, -3, 4, 3.4), '#fff6cf'),
    paths([rect(-5, -10, 10, 3, 1), rect(-4, 8, 8, 2.6, 1)], '#2b5c6c'),
  ],
  fern: () => hazy(put(PLANTS.curler(), 0, 0, 0, -1, 1), 0.45, '#3a7f80'),
  garland: () => hazy(VINES.paper(), 0.3),
  growth: () => hazy(VINES.venom(), 0.42),
  leaves: () => hazy(VINES.drape(), 0.4, '#2f7a74'),
  pipes: () => [
    path(boxes('-14 -20.4 10 40.8, 4 -20.4 7 40.8'), '#3d7482'),
    path(boxes('-12 -20.4 2.6 40.8, 5.4 -20.4 2 40.8'), '#7fb2ac'),
    path(boxes('-15.4 -3 12.8 5, 2.8 6 9.4 4'), '#2b5c6c'),
  ],
  'rope-ladder': () => [
    stroke([...line('-8 -21, -8 21'), ...line('8 -21, 8 21')], '#c2a86a', 2.2),
    path(boxes([-17, -7, 3, 13].map((y) => [-10, y, 20, 3.6])), '#9a7a5c'),
  ],
};
const lastWall = BlockConfig.BACK_IDS.map(({ look }) => look !== '').lastIndexOf(true);
const walls = pictures(BlockConfig.BACK_IDS.slice(0, lastWall + 1), ({ what, open, word }, id) => {
  if (what in WITHOUT_WALL) return from(WITHOUT_WALL, what);
  if (what === 'crown') return hazy(crown('', id), 0.55);
  if (what === 'cave') return tall(cave(open, id * 5 + 1));
  const wall = block(materialOf(what), { open, seed: id * 5 + 1, back: true, on: 'bare', look: (id % 3) + 1 });
  return [tall(wall), word in ON_WALL ? from(ON_WALL, word) : []];
});
/** The cells of large pictures. Each has a frame after those of the walls. */
const cells = LARGE.flatMap((large) => large.cells);
const frameOf = (cell: number): number => walls.length + 1 + cell;
symbol('BgLayerTiles', {
  frames: Math.max(BlockConfig.BACK_IDS.length, frameOf(cells.length)),
  cells: true,
  labels: Object.fromEntries(LARGE.map((large) => [large.label, frameOf(cells.indexOf(around(large.cells, 0)))])),
  layers: [
    art(Object.fromEntries([...walls, ...cells.map(({ picture }) => picture)].map((picture, i) => [i + 1, picture]))),
    zone('tilemask', -20, -20, 40, 41, { on: `1-${walls.length}` }),
    [...new Set(cells.map(({ height }) => height))].map((height) => {
      const on = cells.flatMap((cell, i) => (cell.height === height ? [frameOf(i)] : [])).join(' ');
      return zone('tilemask', -20, -20, 40, height, { on });
    }),
    // The game makes a bitmap of every frame, so the unused frames at the end are as small as possible.
    zone('tilemask', -1, -1, 2, 2, { on: `${frameOf(cells.length)}-` }),
  ],
});

// ---------- the map's front layer: walls and plants in front of the units ----------
const bars = (c: Ramp, list: string) => [
  path(boxes(list), c[1], ink(1.5)),
  path(
    each(list, (x, y, w, h) => (w > h ? rect(x, y + 0.6, w, h * 0.34) : rect(x + 0.6, y, w * 0.34, h))).flat(),
    c[2],
  ),
];
/** Walls and curtains in front of a room. They have gaps, so that nobody behind them is completely hidden. */
const FRONT_WALLS = {
  bamboo: () => [bars(CANE, '-17 -22 5 44, -2.5 -22 5 44, 12 -22 5 44'), bars(CANE, '-22 -13 44 4.6, -22 8 44 4.6')],
  wood: () => [bars(WOOD, '-18 -22 8 44, -4 -22 8 44, 10 -22 8 44'), bars(WOOD, '-22 -3 44 6')],
  metal: () => [
    bars(METAL, '-17.6 -22 3.4 44, -9.6 -22 3.4 44, -1.6 -22 3.4 44, 6.4 -22 3.4 44, 14.4 -22 3.4 44'),
    bars(METAL, '-22 -19 44 5, -22 14 44 5'),
  ],
  stone: () => [
    bars(STONE, '-22 -20 44 8, -22 12 44 9, -20 -12 8 24, 12 -12 8 24'),
    paths([poly('-12 -12, -4 -12, -12 -4'), poly('12 -12, 4 -12, 12 -4')], STONE[1], ink(1.2)),
  ],
  glass: () => [
    path(WHOLE, GLASS[1], { a: 0.42 }),
    paths([poly('-20 4, 4 -20, 13 -20, -20 13'), poly('-16 20, 20 -16, 20 -11, -11 20')], GLASS[2], { a: 0.5 }),
    bars(METAL, '-22 -20 44 4, -22 16 44 4'),
  ],
  vines: () => [
    [-15, -5, 6, 15].map((x, i) => [
      stroke(curve(`${x} -21, ${x + 2} -6, ${x - 2} 8, ${x} 21`), INK, 4),
      stroke(curve(`${x} -21, ${x + 2} -6, ${x - 2} 8, ${x} 21`), MOSS[i % 2 ? 1 : 0], 2.2),
    ]),
    each('-15 -12 20, -5 -2 160, 6 -14 30, 15 0 160, -14 8 150, 5 9 20, -4 14 40', (x, y, a) =>
      path(leaf(x, y, 10, 5.6, a), SPRIG[1], ink(1.2)),
    ),
  ],
  cloth: () =>
    [-13.6, 0, 13.6].map((x, i) => [
      path(
        closed([x - 6.8, -21], [x + 6.8, -21], [x + 6, 14], [x, 19], [x - 6, 14]),
        i % 2 ? PAPER[2] : SIGNAL[1],
        ink(1.6),
      ),
      path(closed([x - 5, -21], [x - 1.6, -21], [x - 2, 13], [x - 4.6, 12]), i % 2 ? LIGHT : SIGNAL[2]),
    ]),
  beads: () =>
    [GEMS[0], GEMS[2], GEMS[1], GEMS[2], GEMS[0]]
      .map((gem, i) => [i * 8 - 16, gem, i] as const)
      .map(([x, gem, i]) => [
        stroke(line([x, -21], [x, 19]), INK, 1.4),
        [-15, -5, 5, 15].map((y) => path(oval(x, y + (i % 2) * 4, 3), gem[1], ink(1.2))),
      ]),
  thatch: () => [
    path(
      closed(
        [-21, -21],
        [21, -21],
        [21, 2],
        ...[0, 1, 2, 3, 4, 5, 6, 7].flatMap((i): Edge[] => {
          const x = 21 - i * 5.25;
          return [
            [x - 1, 12 + ((i * 5) % 6), x - 2.6, 10 + ((i * 5) % 6)],
            [x - 5.25, 2],
          ];
        }),
      ),
      STRAW[1],
      ink(1.5),
    ),
    [-17, -12, -6, -1, 4, 10, 15].map((x, i) => path(leaf(x, -18 + (i % 3) * 3, 20, 1.6, 90), STRAW[0])),
    path(rect(-21, -19, 42, 3.4), STRAW[2]),
  ],
};
/** The symbols of the creepers, by their names in `VINES`. */
const CREEPERS: Readonly<Record<string, string>> = {
  hang: 'vine4copy16_2873',
  drape: 'vine4copy15_2875',
  corner: 'vine4copy17_2876',
  creep: 'vine4copy13_2877',
  wind: 'vine4copy14_2878',
  flowers: 'vine4copy12_2880',
  bell: 'vine4copy11_2881',
  shelf: 'vine4copy10_2882',
  moss: 'vine4copy9_2883',
  root: 'vine4copy7_2884',
  venom: 'vine4copy6_2885',
  eyes: 'vine4copy5_2886',
  bigleaf: 'vine4copy2_2887',
  paper: 'vine4copy_2888',
};
for (const [name, draw] of Object.entries(VINES)) symbol(CREEPERS[name] ?? name, { layers: [art(draw())] });
const fronts = BlockConfig.FRONT_IDS.map(lookOf);
/** Returns the frames of the front tiles that show one of these things. '' stands for tiles without a picture. */
const framesOf = (...things: readonly string[]): string =>
  fronts.flatMap(({ what }, i) => (things.includes(what) ? [i + 1] : [])).join(' ');
strip(
  'FrontLayerTiles',
  pictures(BlockConfig.FRONT_IDS, ({ what, open: which }) =>
    what === 'vine' ? [] : from(what === 'plant' ? PLANTS : FRONT_WALLS, which),
  ),
  {
    more: [
      fronts.map(
        ({ what, open: which, word: isFlipped }, i) =>
          what === 'vine' &&
          which
            .split('+')
            .map((name) => clip(CREEPERS[name] ?? name, { on: `${i + 1}`, at: place(0, 0, 0, isFlipped ? -1 : 1, 1) })),
      ),
      // The game only shows what is inside of `tilemask`. Walls and curtains end at the edge of their cell, because
      // they join their neighbours. Plants and creepers reach into the next cells.
      zone('tilemask', -20, -20, 40, 41, { on: framesOf('lattice', 'curtain') }),
      zone('tilemask', -26, -28, 58, 49, { on: framesOf('plant') }),
      zone('tilemask', -24, -20, 48, 45, { on: framesOf('vine') }),
      zone('tilemask', -1, -1, 2, 2, { on: framesOf('') }),
    ],
  },
);
