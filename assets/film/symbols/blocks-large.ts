// Pictures that are larger than a cell. Each is drawn as a whole and cut into the cells that it covers. These cells are
// additional frames of the back layer's clip, which no block id uses. A picture's label, such as "EE/EE shell", begins
// with a pattern: the blocks on which the game may put the picture, row by row. The battle's largePictures.ts explains
// the letters. The second word only names the picture.
import { isDrawn, LETTERS } from '../../../src/game/buildingDestructor/largePictures';
import { BlockConfig } from '../../../src/game/tables/BlockConfig';
import { dice, each, INK, mix, move, numbers, type Picture, type Point, path, pathsOf, poly, rect } from '../kit/draw';
import { EARTH, STONE } from '../kit/palette';
import {
  bed,
  bones,
  buried,
  CLAY,
  carving,
  druse,
  fern,
  fringe,
  geode,
  glowing,
  hewn,
  IN_CAVE,
  pocket,
  roots,
  SAND,
  shell,
  tufts,
  underside,
  vein,
  WALL,
} from './blocks-buried';
import { type BlockOptions, block, CAVE, CELL, cool, daylight, hazy, shapeOf, tall, trimTo, turf } from './blocks-kit';

/** Width and height of a cell. */
const SIDE = 40;
const HALF = SIDE / 2;
/** Overlap in pixels, so that no gap shows between two cells. */
const BLEED = 0.4;

interface Cell {
  /**
   * Height of the cell's picture. It can reach into the cell below: roofs hang down, and back walls end behind the
   * ground.
   */
  height: number;
  /** Draws what is behind the large picture, such as earth. */
  back?: (seed: number) => Picture;
  /** Draws what covers the large picture, such as turf. */
  front?: (seed: number) => Picture;
}
const earth =
  (options: BlockOptions = {}) =>
  (seed: number): Picture =>
    block('earth', { seed, ...options });
const sod = (seed: number): Picture => trimTo(turf(-HALF, 0, dice(seed)), [...CELL, [0, 1, 1.8 - HALF]]);
const GROUND: Cell = { height: SIDE, back: earth() };
const ROOF: Cell = { height: SIDE + 14 };
const ROCK: Cell = { height: SIDE + 1, back: (seed) => tall(earth({ back: true, on: 'bare' })(seed)) };
const BRICKS: Cell = { height: SIDE + 1, back: (seed) => tall(block('stone', { seed, back: true, on: 'bare' })) };
/** How to draw the cells, by their letters in the patterns. Missing letters are drawn like `GROUND`. */
const CELLS: Readonly<Record<string, Cell | undefined>> = {
  T: { height: SIDE, back: earth({ open: 'T' }), front: sod },
  N: { height: SIDE, back: earth({ open: 'TRBL' }) },
  Y: { height: SIDE, front: earth({ shape: shapeOf(BlockConfig.BLTR45GROUNDBLOCK), corner: 0 }) },
  Z: { height: SIDE, front: earth({ shape: shapeOf(BlockConfig.TLBR45GROUNDBLOCK), corner: 0 }) },
  U: { ...ROOF, back: earth() },
  '<': ROOF,
  '>': ROOF,
  C: ROCK,
  X: ROCK,
  W: BRICKS,
};

interface Large {
  /** The blocks that the picture needs by row, and a name. "TT/EE roots": two cells of turf above two of earth. */
  label: string;
  cells: readonly { picture: Picture; height: number }[];
}
const shifted = (art: Picture, x: number, y: number): Picture =>
  pathsOf(art).map((path) => ({ ...path, d: move(path.d, x, y) }));
/** Random seed for the ground around the pictures. It changes with each cell, so that no two cells look alike. */
let seed = 500;
/**
 * Cuts a drawing into cells. `label` begins with a pattern that has a letter for each cell, row by row, such as
 * "TT/EE". The origin of `art` is the upper left corner of the first cell.
 */
function large(label: string, art: Picture): Large {
  const rows = (label.split(' ')[0] ?? '').split('/');
  const cells = rows.flatMap((row, y) =>
    [...row].flatMap((letter, x) => {
      if (letter !== '.' && !(letter in LETTERS)) throw new Error(`${label}: the game knows no letter ${letter}`);
      if (!isDrawn(letter)) return [];
      const { height, back, front } = CELLS[letter] ?? GROUND;
      seed += 7;
      const edge = -HALF - 1.4; // a little outside of the cell; the game only shows what is inside
      const part = trimTo(shifted(art, -SIDE * x - HALF, -SIDE * y - HALF), [
        [1, 0, edge],
        [-1, 0, edge],
        [0, 1, edge],
        [0, -1, edge - height + SIDE],
      ]);
      return { height, picture: [back?.(seed) ?? [], part, front?.(seed) ?? []] };
    }),
  );
  return { label, cells };
}

// ---------- roofs of caves ----------
/** The roof of a cave with hanging rocks. `line` has the points of its lower edge, from left to right. */
const roof = (label: string, line: string, more: Picture = []): Large => {
  const width = SIDE * label.indexOf(' ');
  return large(label, [more, underside([[0, 0], ...numbers(line), [width, 0]], 0, label.length)]);
};
/** The roof of a cave below flat earth. */
const flatRoof = (label: string, line: string, more: Picture = []): Large => {
  const width = SIDE * label.indexOf(' ');
  return large(label, [more, underside([[0, SIDE], ...numbers(line), [width, SIDE]], HALF, label.length)]);
};

// ---------- ruined walls ----------
/** The remaining part of a row of stones: the x of its left and right end. */
type Course = readonly [from: number, to: number];
const [L, R] = [-HALF - BLEED, HALF + BLEED];
/** A ruined wall of two rows of stones. `upper` is null if nothing remains of the upper row. */
function ruinedWall(label: string, upper: Course | null, lower: Course): Large {
  const wall = block('stone', { seed: label.charCodeAt(label.length - 1) * 7, back: true, on: 'bare' });
  const [dark, light] = [cool(mix(STONE[0], INK, 0.3)), cool(STONE[2])];
  const course = ([from, to]: Course, top: number, isTop: boolean): Picture => [
    trimTo(wall, [
      [1, 0, from],
      [-1, 0, -to],
      [0, 1, top],
      [0, -1, -top - HALF],
    ]),
    from > L && path(rect(from - 0.4, top, 2.4, 18.4), dark),
    to < R && path(rect(to - 2, top, 2.4, 18.4), dark),
    isTop && path(rect(from, top, to - from, 3), light),
  ];
  const picture = tall([upper ? course(upper, -HALF, false) : [], course(lower, 0, !upper)]);
  return { label, cells: [{ picture, height: SIDE + 1 }] };
}
/**
 * The foot of a wall that stands on the rock of a cave. Its lowest stones are hewn from the rock. Each is given as
 * "from to deep": the x of its left and right end, and its height.
 */
function wallFoot(label: string, list: string): Large {
  const [shade, body, light] = STONE.map((colour, i) => mix(cool(colour), WALL, 0.3 - i * 0.05));
  const hewnStones = each(list, (from, to, deep) => {
    const [x, w] = [from + 0.8, to - from - 1.6];
    return [
      path(rect(x, SIDE - 1, w, deep + 3, 3), IN_CAVE[0]),
      path(rect(x, SIDE - 1, w, deep + 0.6, 3), shade),
      path(rect(x, SIDE - 1, w, deep - 3, 2), body),
      path(rect(x, SIDE - 0.4, w, 2.6), light),
    ];
  });
  return large(label, [path(rect(-1, SIDE - 1, SIDE * label.indexOf('/') + 2, 5), IN_CAVE[0]), hewnStones]);
}
/**
 * A cell of a cave's back wall that lacks a piece at one corner, because the wall ends around that corner. `x` is 1 for
 * a right corner and -1 for a left one, `y` is 1 for a lower corner and -1 for an upper one.
 */
function innerCorner(label: string, x: number, y: number): Large {
  const shape = (rim: number) =>
    poly(
      (
        [
          [L, L],
          [L, R],
          [rim, R],
          [rim + 3, rim + 4, 5],
          [R, rim],
          [R, L],
        ] as Point[]
      ).map(([a, b, round]): Point => [x * a, y * b, round]),
    );
  const picture = hazy(
    daylight((depth) => shape(8 - depth)),
    0.6,
    CAVE,
  );
  return { label, cells: [{ picture: tall(picture), height: SIDE + 1 }] };
}

/**
 * All large pictures, in the order in which the game places them. If several consecutive ones fit and their patterns
 * begin with the same letter, the game picks one at random.
 */
export const LARGE: readonly Large[] = [
  roof(
    '><>< long-short',
    '9 6, 16 14, 24 17, 29 30, 35 32, 40 44, 46 33, 52 27, 58 20, 67 17, 76 10, 84 8, 92 15, 101 17, 108 27, 118 31, 125 26, 131 17, 143 13, 152 5',
    fringe('67 17 15, 113 29 13 1'),
  ),
  roof(
    '><>< short-long',
    '12 5, 20 15, 30 19, 38 28, 47 26, 52 18, 62 15, 70 9, 78 11, 88 9, 97 18, 104 22, 110 34, 117 38, 121 47, 126 36, 131 31, 136 20, 146 15, 153 6',
    fringe('34 23 16, 96 17 17, 104 22 12'),
  ),
  roof(
    '><><>< shelf',
    '10 8, 18 13, 27 27, 34 30, 41 41, 48 31, 60 25, 72 20, 88 21, 98 26, 110 27, 116 35, 126 36, 132 25, 141 20, 152 12, 164 9, 172 13, 183 17, 190 28, 197 31, 202 42, 208 29, 214 25, 220 14, 231 10',
    fringe('80 20 18, 88 21 13, 153 12 15 1, 104 26 11'),
  ),
  flatRoof('UUU hangs', '14 40, 20 45, 31 46, 37 41, 58 40, 66 47, 72 46, 78 41, 104 40', fringe('26 46 9, 92 40 13')),
  flatRoof('UU rooted', '16 40, 24 44, 33 43, 40 40, 64 40', fringe('12 40 11, 29 44 11, 57 40 12, 62 40 9')),
  flatRoof('UU mossy', '30 40, 36 46, 44 52, 50 45, 57 40', fringe('18 40 12 1')),
  flatRoof('U chip', '9 40, 15 44, 22 43, 28 40'),
  flatRoof('U chips', '13 40, 18 42, 24 45, 30 41'),
  roof('>< spike', '8 5, 15 13, 23 15, 29 27, 35 30, 40 44, 45 32, 52 28, 56 17, 66 14, 72 6'),
  roof('>< lump', '7 9, 18 13, 24 23, 33 27, 38 36, 47 35, 50 25, 59 22, 64 12, 74 9', fringe('43 36 15, 22 20 13 1')),
  roof(
    '>< rooted',
    '9 8, 16 12, 25 22, 31 25, 40 38, 46 34, 54 24, 60 22, 67 11, 74 7',
    fringe('31 25 19, 40 37 15, 58 22 16, 66 12 12 1'),
  ),
  large('< slope', underside(numbers('-2 42, 9 33, 16 21, 26 16, 32 5, 42 -2'), 0, 1)),
  large('< slope-2', underside(numbers('-2 42, 6 32, 14 28, 22 15, 30 12, 42 -2'), 0, 2)),
  large('> slope', underside(numbers('-2 -2, 8 5, 15 16, 24 21, 31 33, 42 42'), 0, 1)),
  large('> slope-2', underside(numbers('-2 -2, 10 12, 18 15, 26 28, 34 32, 42 42'), 0, 2)),

  innerCorner('a./Db', 1, -1),
  innerCorner('.e/fD', -1, -1),
  innerCorner('Dd/c.', 1, 1),
  innerCorner('hD/.g', -1, 1),
  wallFoot('WWW/CCC a', '0 30 11, 30 52 19, 52 86 13, 86 120 9'),
  wallFoot('WW/CC b', '0 24 17, 24 60 10, 60 80 15'),
  wallFoot('W/C c', '0 26 12, 26 40 17'),
  ruinedWall('.W a', [-9, R], [-15, R]),
  ruinedWall('.W b', [-16, R], [-4, R]),
  ruinedWall('.W c', [3, R], [-12, R]),
  ruinedWall('W. a', [L, 7], [L, 14]),
  ruinedWall('W. b', [L, 15], [L, 2]),
  ruinedWall('W. c', [L, -4], [L, 11]),
  ruinedWall('V a', null, [L, R]),
  ruinedWall('V b', [L, 3], [L, R]),
  ruinedWall('V c', [-5, R], [L, R]),
  ruinedWall('K a', null, [-6, R]),
  ruinedWall('K b', [8, R], [-11, R]),
  ruinedWall('M a', null, [L, 5]),
  ruinedWall('M b', [L, -8], [L, 12]),

  large('.N alone', []),
  large('YZ grass', tufts('16 24 12, 64 24 13')),
  large('YZ grass-2', tufts('18 22 13, 57 17 9')),
  large('Y grass', tufts('18 22 12')),
  large('Z grass', tufts('23 23 12')),
  large('TTT/EEE stones', [buried(21, '42 38 26 18, 84 52 17 13, 104 28 7'), roots('76 26 6')]),
  large('TT/EE roots', roots('24 54 14, 52 36 -9')),
  large('TTT/EEE roots', roots('20 38 -7, 56 62 18, 92 44 12')),
  large('TT/EE stone', [buried(22, '44 46 20 16, 16 34 7'), roots('14 22 -3, 66 40 7')]),
  large('T/E root', roots('20 50 6')),
  large('TT bulbs', buried(23, '22 29 8 6, 58 30 6 5')),

  large('EEE/EEE boulders', buried(11, '40 34 29 23, 88 46 22 19, 58 67 11 8, 101 19 8, 12 62 6')),
  large('EEEE/EEEE bones rare', bones()),
  large('EE/EE boulder', buried(12, '38 40 28 22, 69 62 8, 14 69 5, 66 14 6')),
  large('EEEEE/EEEEE beds', [
    bed(4, 24, 190, 15, SAND, 5),
    bed(30, 30, 120, 6, mix(SAND, EARTH[2], 0.4), 3),
    bed(14, 56, 150, 13, CLAY, -4),
  ]),
  large('EEE/EEE slabs', buried(13, '46 26 36 13, 76 52 32 12, 26 58 14 9, 104 24 9')),
  large('EE/EE shell rare', shell(40, 40, 25)),
  large('EEEE riverbed rare', [
    bed(6, 26, 150, 10, CLAY, 2),
    buried(15, '24 22 8, 43 25 10 7, 62 21 7, 80 24 11 8, 101 22 8, 119 25 9 6, 136 22 6'),
  ]),
  large('EE/EE carving rare', carving(40, 39, 29)),
  large('EEEE/EEEE clay', [bed(6, 34, 146, 24, CLAY, 6), bed(34, 22, 90, 7, SAND, 2), buried(17, '112 42 12 9')]),
  large('EEE/EEE geode rare', [geode(3, 60, 40, 42, 25), buried(16, '11 20 6, 108 68 7')]),
  large('EEE/EEE loose', buried(51, '28 22 13 10, 92 30 18 14, 56 56 21 14, 20 62 7, 106 66 8')),
  large('EE/EE/EE column', buried(52, '42 28 26 20, 34 74 22 17, 60 100 10 8')),
  large('EE pair', buried(14, '27 20 17 13, 58 22 12 10')),
  large('EEE sand', [bed(5, 20, 110, 13, SAND, 3), buried(18, '78 21 6')]),
  large('S clay', [bed(4, 17, 32, 5, CLAY, 1), bed(12, 26, 22, 4, CLAY)]),
  large('P a', buried(41, '15 16 8 6, 28 27 4.6')),
  large('P b', buried(42, '26 22 9 7')),
  large('P c', buried(43, '12 28 5, 20 12 4, 29 23 6.4')),
  large('F shell', shell(20, 20, 10.5, 200)),
  large('F fern', fern()),
  large('G a', pocket(61, HALF, HALF, '-7 12 -3 2.4, -1 17 0 3, 6 11 3 2.4')),
  large('G b', pocket(62, HALF, HALF, '-8 9 -4 2.2, -3 14 -2 2.6, 3 16 2 2.8, 8 8 4 2')),
  large('G c', pocket(63, HALF, HALF, '-4 15 -3 3, 4 12 3 2.6')),

  large('CCCC/CCCC boulders', hewn(32, '44 42 41 37, 113 26 30 23, 120 64 36 14')),
  large('CCC/CCC boulders', hewn(31, '44 30 42 27, 101 46 18 32, 44 69 36 10')),
  large('CCC/CCC mushrooms', [hewn(38, '58 60 44 14, 98 25 20 17'), glowing(46, 38, 34, '34 40 9, 52 34 12, 65 44 7')]),
  large('CC/CC boulder', hewn(33, '40 40 38 36')),
  large('CCCC/CCCC slabs', hewn(35, '54 21 52 18, 134 28 24 25, 40 60 38 17, 110 66 30 12')),
  large('CC/CC/CC tall', hewn(36, '38 42 36 39, 48 100 31 17, 9 102 7 14')),
  large('CC/CC crystals', [hewn(37, '46 22 30 16'), druse(40, 62, 1)]),
  large('CCC ledge', hewn(34, '42 20 40 18, 101 21 17 15')),
  large('CCC/CC vein', [
    vein('6 12, 30 26, 52 22, 74 50, 76 76'),
    vein('52 22, 76 14, 92 20, 108 12, 116 18'),
    hewn(39, '24 56 18 15'),
  ]),
  large('CC stone', hewn(40, '36 20 34 18')),
  large('X vein', vein('4 8, 15 15, 24 23, 35 26')),
  large('X stone', hewn(45, '20 21 14 9')),
  large('X crystals', druse(HALF, HALF + 11, 0.62)),
  large('X vein-2', vein('35 6, 27 17, 14 19, 6 31')),
];
