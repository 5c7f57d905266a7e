// Checks that a level can be built, doesn't collapse and can be won.
import { SOLID } from '../../src/game/battlefield/layers';
import { BlockConfig } from '../../src/game/tables/BlockConfig';
import { layersOf } from './document';
import { FIGURES } from './figures';
import { findUnsupported } from './joints';
import { at, type Level, SIDES, solidAt } from './level';
import {
  type Captive,
  checkCrossfire,
  checkDeadEnds,
  checkFight,
  checkRescue,
  type Foe,
  fieldsOf,
  type Say,
  type Standing,
} from './rifleman';
import { OBJECT_CHARS, SOLID_CHARS, type Solid } from './tables';
import { LANDING } from './walk';

export interface Report {
  /**
   * Empty if the level passes. The checks add to it and go on, so one run can report several
   * faults.
   */
  errors: string[];
  things: Standing[];
  captives: Captive[];
  foes: Foe[];
  /** For each column: how many enemies can fire at the rifleman in the most dangerous place that he can reach there. */
  shooters: number[];
}

/**
 * Goes through the rows from top to bottom. Characters without an entry in `OBJECT_CHARS` are
 * skipped, so `x` and `y` are the column and row of real objects only.
 */
const objectsOf = ({ main }: Level): Standing[] =>
  main.flatMap((row, y) =>
    row.flatMap((c, x) => {
      const kind = OBJECT_CHARS[c];
      return kind ? [{ c, x, y, kind }] : [];
    }),
  );

const tally = (keys: string[]): Record<string, number> => {
  const counts: Record<string, number> = {};
  for (const key of keys) counts[key] = (counts[key] ?? 0) + 1;
  return counts;
};

function checkHead(level: Level, say: Say): void {
  if (!level.name || !level.text || !level.idea || !level.sky || !level.picture)
    say('name, text, idea, sky or picture missing');
}
/** Reports where one of the first levels doesn't have the prescribed content. */
function checkFigures(level: Level, things: Standing[], say: Say): void {
  const index = level.number - 1;
  const compare = (what: string, have: Record<string, number>, wanted: Record<string, (number | null)[]>): void => {
    // Picks the entry for this level from each list. A `null`, or a list too short for this level,
    // means that nothing is prescribed. Only the keys in the table are compared, so other content
    // in the level isn't reported, while a prescribed key that the level lacks counts as 0.
    for (const [key, { [index]: count = null }] of Object.entries(wanted))
      if (count !== null && (have[key] ?? 0) !== count) say(what, key, have[key] ?? 0, 'not', count);
  };
  const { columns, rows, ground, main, back, front } = level;
  compare('size', { columns, rows, ground }, FIGURES.size);
  // Slopes are counted together whatever their character, and so are roofs; every other cell
  // counts under its own character.
  compare(
    'solid',
    tally(main.flat().map((c) => (SOLID_CHARS[c]?.slope ? 'slope' : SOLID_CHARS[c]?.isRoof ? 'roof' : c))),
    FIGURES.solid,
  );
  compare('objects', tally(things.map(({ kind }) => kind.group)), FIGURES.objects);
  compare('back', tally(back.flat()), FIGURES.back);
  // The last column that counts, itself included. Without an entry it is `columns`, which lies
  // past the end, so `slice` keeps whole rows.
  const last = FIGURES.frontUntil[index] ?? columns;
  compare('front', tally(front.flatMap((row) => row.slice(0, last + 1))), FIGURES.front);
}

/**
 * Checks that the ship can land on flat, free ground, that the bottom row has no gap, that slopes end at rock, and that
 * no block falls by itself or would stay in the air when the block above it breaks.
 */
function checkGround(level: Level, say: Say): void {
  const { main, back, columns, rows, ground } = level;
  const solid = (x: number, y: number) => solidAt(level, x, y);
  // Block ids start at 1, hence `id - 1`. The first grass block from the top must lie exactly in
  // row `ground`; a column without any gives -1 and is reported too.
  if (layersOf(level)[SOLID]?.[0]?.findIndex((id) => BlockConfig.ALLBLOCKS[id - 1]?.isGroundLine) !== ground)
    say('no grass in the first column');
  // The first five columns must be free up to the top of the map, the others only in the four rows
  // above the ground. With `ground` = 10 those are rows 6 to 9.
  for (let x = 0; x < LANDING; x++) {
    if (at(main, x, ground) !== '#') say('landing zone not flat at', x);
    for (let y = x < 5 ? 0 : Math.max(0, ground - 4); y < ground; y++)
      if (at(main, x, y) !== '.') say('landing zone not free at', x, y);
  }
  for (let x = 0; x < columns; x++) {
    const bottom = solid(x, rows - 1);
    if (!bottom || bottom.density || bottom.isSensor) say('open bottom at', x);
  }
  /** The side on which a slope must touch rock. 1: right, -1: left. */
  const rockSide: Record<string, number> = { '/': 1, '>': 1, '\\': -1, '<': -1 };
  // `full` lists the sides that a block fills completely; without it both left and right count as
  // filled. The side that faces the slope matters: for `/`, whose rock is on the right, the
  // neighbour needs a full left side.
  const isRock = (s: Solid | undefined, side: number) =>
    !!s && !s.isSensor && !s.isPlank && (s.full ?? 'LR').includes(side > 0 ? 'L' : 'R');
  main.forEach((row, y) => {
    row.forEach((c, x) => {
      const side = rockSide[c] ?? 0;
      // A slope at the edge of the map has no neighbour in the row and is let through.
      if (side && row[x + side] && !isRock(solid(x + side, y), side)) say('slope ends in the air at', x, y);
      const s = solid(x, y);
      // Empty space above a roof is fine, and so is a block without `full`. Only a block whose
      // list lacks the bottom side is reported.
      if (s?.isRoof && !(solid(x, y - 1)?.full ?? 'B').includes('B')) say('roof hangs from another one at', x, y);
      if (at(back, x, y) === 'x' && s?.density === 0 && !s.isSensor)
        say('breakable back wall hides the ground at', x, y);
    });
  });
  for (const { blockLayer, column: x, row: y } of findUnsupported(level, false))
    say('falls:', blockLayer === SOLID ? at(main, x, y)! : `wall of layer ${blockLayer}`, 'at', x, y);
  // The second pass reports the solid layer alone, whereas the first one also reports walls of
  // other layers.
  for (const { blockLayer, column: x, row: y } of findUnsupported(level, true))
    if (blockLayer === SOLID) say('hangs:', at(main, x, y)!, 'at', x, y);
}

/** Checks that objects have a floor and enough room, and that nothing burns or explodes by itself. */
function checkPlaces(level: Level, things: Standing[], say: Say): void {
  const { columns } = level;
  const solid = (x: number, y: number) => solidAt(level, x, y);
  // Sensors count as open because they don't fill their cell. Cells beyond the left, right or
  // upper edge count as closed, so an object's room can't reach out of the map.
  const open = (x: number, y: number) => x >= 0 && x < columns && y >= 0 && (!solid(x, y) || !!solid(x, y)?.isSensor);
  const floor = (x: number, y: number) => {
    const s = solid(x, y + 1);
    return s && !s.isSensor && !s.slope && !s.isRoof && !s.isLava;
  };
  level.front.forEach((row, y) => {
    row.forEach((c, x) => {
      const onGround = open(x, y) && solid(x, y + 1)?.density === 0 && !open(x, y + 1);
      // A `v` sits inside a closed cell and needs an open one beside it. A `w` may be anywhere.
      // The rest need an open cell above a block of density 0 that isn't a sensor.
      const isRooted = c === 'v' ? !open(x, y) && SIDES.some(([a, b]) => open(x + a, y + b)) : c === 'w' || onGround;
      if (c !== '.' && !isRooted) say('plant or sign', c, 'has no place at', x, y);
    });
  });
  for (const { c, x, y, kind } of things) {
    // How many cells the object needs to its left, to its right and above it; by default just its
    // own. For `[1, 1, 2]` that is three columns by three rows, with a floor under all three
    // columns. If the left or right value is 0, only the object's own column needs a floor.
    const [left, right, up] = kind.room ?? [0, 0, 0];
    for (let a = x - left; a <= x + right; a++) {
      for (let b = y - up; b <= y; b++) if (!open(a, b)) say(c, 'at', x, y, 'has no room at', a, b);
      if (!kind.flies && (a === x || (left && right)) && !floor(a, y)) say(c, 'at', x, y, 'has no floor at', a);
    }
    if (kind.still && solid(x, y + 1)?.density !== 0) say(c, 'at', x, y, 'stays in the air when its floor breaks');
    // Foes may stand from column `LANDING + 1` to `columns - 3`, so in a level of 100 columns the
    // last one is 97.
    if (kind.foe && (x < LANDING + 1 || x > columns - 3)) say(c, 'at', x, y, 'stands outside the fighting ground');
    // lava ignites every barrel whose explosion would reach it, not only those that touch it
    const lava = (a: number, b: number) => solid(a, b)?.isLava;
    if (c === 'b' && [-2, -1, 0, 1, 2].some((a) => [-1, 0, 1].some((b) => lava(x + a, y + b))))
      say('barrel at', x, y, 'bursts on the lava beside it');
    // Follows the floor in both directions until the way is closed, a `|` stands there or the
    // floor ends. The `break` leaves one direction only, so each direction gives at most one
    // message.
    for (const step of kind.drives ? [-1, 1] : [])
      for (let a = x; open(a, y) && at(level.main, a, y) !== '|' && solid(a, y + 1); a += step)
        if (lava(a, y + 1)) {
          say(c, 'at', x, y, 'drives into the lava at', a);
          break;
        }
  }
}

export function check(level: Level): Report {
  const errors: string[] = [];
  const say: Say = (...words) => void errors.push(words.join(' '));
  const { columns, rows } = level;
  // Wrong dimensions throw instead of being collected, since the later checks rely on rows and
  // columns of the stated size.
  for (const key of ['main', 'back', 'front'] as const)
    if (level[key].length !== rows || level[key].some((row) => row.length !== columns))
      throw new Error(`Level ${level.number}: ${key} is not ${columns} x ${rows}`);
  const things = objectsOf(level);
  checkHead(level, say);
  checkFigures(level, things, say);
  checkGround(level, say);
  checkPlaces(level, things, say);
  const fields = fieldsOf(level);
  const captives = checkRescue(level, things, fields, say);
  checkCrossfire(level, things, fields, say);
  checkDeadEnds(things, fields, say);
  // `checkFight` still adds its messages to the same `errors` array while this object is being
  // built, so they are part of the report. It also supplies `foes` and `shooters`.
  return { errors, things, captives, ...checkFight(level, things, fields, say) };
}
