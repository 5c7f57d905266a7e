// Proves that a level can be built, stands up, and can be won.
import { at, groundKinds, type Level, layersOf, load, solidAt } from './level';
import { FIGURES, type Figures, OBJECT, SOLID, type Solid, type Thing } from './tables';
import { cellOf, LANDING, placeOf, sees, type Walk, walk } from './walk';

const CELL = 40;
/** Cells that a barrel's blast reaches. */
const BLAST = 2;
/** What a shooter has on his screen, in cells. */
const SIGHT = { x: 13, y: 9 };
const LAST_ID: Readonly<Record<number, number>> = { 0: 71, 1: 168, 2: 51, 6: 59 };
const SIDES = [
  [0, -1],
  [1, 0],
  [0, 1],
  [-1, 0],
] as const;
const AROUND = [-1, 0, 1].flatMap((x) => [-1, 0, 1].map((y) => [x, y] as const));

type Say = (...words: (string | number)[]) => void;
export interface Standing {
  c: string;
  x: number;
  y: number;
  kind: Thing;
}
export interface Saved extends Standing {
  /** The nearest place to which a soldier walks, or gets with his weapon. */
  place?: string;
  dug?: string;
}
export interface Foe extends Standing {
  /** A place from which it can be shot. */
  from?: readonly [number, number];
}
export interface Report {
  errors: string[];
  things: Standing[];
  saved: Saved[];
  foes: Foe[];
  /** How many enemies can fire at one place, by column. */
  heat: number[];
  plain: Walk;
  digging: Walk;
}

const objectsOf = ({ main }: Level): Standing[] =>
  main.flatMap((row, y) =>
    row.flatMap((c, x) => {
      const kind = OBJECT[c];
      return kind ? [{ c, x, y, kind }] : [];
    }),
  );

interface Tile {
  layer: number;
  x: number;
  y: number;
  solid: Solid;
  flat: boolean;
}
/** Blocks without a chain of joints to still ground, by the joining rules of the game: they would fall at once.
 *  `carried`: joints that hold from above don't count. The game frees only what lies level with a broken block or
 *  higher, so a hanging block would stay in the air when its hook is shot away. */
function loose(level: Level, carried: boolean): Tile[] {
  const kinds = groundKinds(level);
  const tile = (layer: number, x: number, y: number): Tile | null => {
    if (layer !== 1) {
      const c = at(layer ? level.front : level.back, x, y);
      return c === 'x' || c === 'w' ? { layer, x, y, solid: {} as Solid, flat: true } : null;
    }
    const c = at(level.main, x, y) ?? '';
    const solid = SOLID[c];
    if (!solid || solid.ghost) return null;
    return { layer, x, y, solid, flat: c === '#' ? kinds.get(placeOf(x, y)) === 'top' : !!solid.flat };
  };
  const joins = (a: Tile, b: Tile) =>
    !((a.solid.thin || b.solid.thin) && a.y !== b.y) && (!a.solid.burns || b.flat) && (!b.solid.burns || a.flat);
  const layers = [0, 1, 6];
  const key = (t: Tile) => `${t.layer},${t.x},${t.y}`;
  const held = new Set<string>();
  const ground: Tile[] = [];
  const others: Tile[] = [];
  for (const layer of layers)
    for (let y = 0; y < level.rows; y++)
      for (let x = 0; x < level.columns; x++) {
        const t = tile(layer, x, y);
        if (t) (t.solid.still ? ground : others).push(t);
      }
  for (let t = ground.pop(); t; t = ground.pop()) {
    if (held.has(key(t))) continue;
    held.add(key(t));
    for (const [dx, dy] of [[0, 0], ...SIDES] as const)
      for (const layer of layers) {
        const other = tile(layer, t.x + dx, t.y + dy);
        if (!other || (layer === t.layer && !dx && !dy) || (layer !== t.layer && layer !== 1 && t.layer !== 1))
          continue;
        // a wall of the back or front layer looks at the solid layer first
        if (layer === t.layer && layer !== 1 && tile(1, other.x, other.y)) continue;
        if (joins(t, other) && !(carried && layer === 1 && t.layer === 1 && dy > 0)) ground.push(other);
      }
  }
  return others.filter((t) => !held.has(key(t)));
}

const tally = (keys: string[]): Record<string, number> => {
  const counts: Record<string, number> = {};
  for (const key of keys) counts[key] = (counts[key] ?? 0) + 1;
  return counts;
};

function checkHead(level: Level, say: Say): void {
  for (const [layer, ids] of Object.entries(layersOf(level)))
    if (ids.flat().some((id) => !(id >= 0 && id <= (LAST_ID[Number(layer)] as number))))
      say('unknown id in layer', layer);
  if (!level.name || !level.text || !level.idea || !level.sky || !level.picture)
    say('name, text, idea, sky or picture missing');
}
/** The figures that are fixed for the level. */
function checkFigures(level: Level, figures: Figures, things: Standing[], say: Say): void {
  if (level.ground !== figures.ground) say('ground line is not row', figures.ground);
  const compare = (what: string, have: Record<string, number>, wanted: Record<string, number>): void => {
    for (const [key, count] of Object.entries(wanted))
      if ((have[key] ?? 0) !== count) say(what, key, have[key] ?? 0, 'not', count);
  };
  const solid = tally(level.main.flat().map((c) => (SOLID[c]?.slope ? 'slope' : SOLID[c]?.roof ? 'roof' : c)));
  const { top = 0, fill = 0, dark = 0, ...others } = figures.solid;
  compare('solid', solid, { '#': top + fill + dark, ...others });
  compare('objects', tally(things.map(({ kind }) => kind.group)), figures.object);
  compare('back', tally(level.back.flat()), figures.back);
  const { front } = figures;
  if (front) compare('front', tally(level.front.flatMap((row) => row.slice(0, front.last + 1))), front.count);
}

/** Ground line, landing zone, closed bottom; slopes lean on rock, blocks hang together. */
function checkGround(level: Level, say: Say): void {
  const { main, back, columns, rows, ground } = level;
  const solid = (x: number, y: number) => solidAt(level, x, y);
  if (layersOf(level)[1]?.[0]?.findIndex((id) => id >= 1 && id <= 4) !== ground) say('no grass in the first column');
  for (let x = 0; x < LANDING; x++) {
    if (at(main, x, ground) !== '#') say('landing zone not flat at', x);
    for (let y = x < 5 ? 0 : Math.max(0, ground - 4); y < ground; y++)
      if (at(main, x, y) !== '.') say('landing zone not free at', x, y);
  }
  for (let x = 0; x < columns; x++) {
    const bottom = solid(x, rows - 1);
    if (!bottom?.still || bottom.ghost) say('open bottom at', x);
  }
  const highSide: Record<string, number> = { '/': 1, '>': 1, '\\': -1, '<': -1 };
  const leans = (s: Solid | undefined, side: number) =>
    !!s && !s.ghost && !s.thin && (s.full ?? 'LR').includes(side > 0 ? 'L' : 'R');
  main.forEach((row, y) => {
    row.forEach((c, x) => {
      const side = highSide[c] ?? 0;
      if (side && row[x + side] && !leans(solid(x + side, y), side)) say('slope ends in the air at', x, y);
      const s = solid(x, y);
      if (at(back, x, y) === 'x' && s?.still && !s.ghost) say('breakable back wall hides the ground at', x, y);
    });
  });
  for (const { layer, x, y } of loose(level, false))
    say('falls:', layer === 1 ? (at(main, x, y) as string) : `wall of layer ${layer}`, 'at', x, y);
  for (const { layer, x, y } of loose(level, true))
    if (layer === 1) say('hangs:', at(main, x, y) as string, 'at', x, y);
}

/** When all that burns is gone. */
const withoutWood = (level: Level): Level => ({
  ...level,
  main: level.main.map((row) => row.map((c) => (SOLID[c]?.burns ? '.' : c))),
});

/** When lasers have shot away all that they can. What only explosives break has come down, but for what barrels burst. */
function inRubble(level: Level): Level {
  const isTough = (x: number, y: number): boolean => !!solidAt(level, x, y)?.tough;
  const isBurst = (x: number, y: number): boolean => AROUND.some(([a, b]) => at(level.main, x + a, y + b) === 'b');
  const main = level.main.map((row, y) =>
    row.map((c, x) => (!SOLID[c]?.soft || (isTough(x, y) && !isBurst(x, y)) ? c : '.')),
  );
  const rubble = { ...level, main };
  const isOpen = (x: number, y: number): boolean => !solidAt(rubble, x, y) || !!solidAt(rubble, x, y)?.ghost;
  for (let y = level.rows - 2; y >= 0; y--)
    for (let x = 0; x < level.columns; x++) {
      if (!isTough(x, y) || isOpen(x, y)) continue;
      let floor = y;
      while (floor < level.rows - 1 && isOpen(x, floor + 1)) floor++;
      const row = main[y] as string[];
      const c = row[x] as string;
      row[x] = '.';
      (main[floor] as string[])[x] = c;
    }
  return rubble;
}

/** Objects have floor and room, and nothing burns or bursts by itself. */
function checkPlaces(level: Level, things: Standing[], say: Say): void {
  const { columns } = level;
  const solid = (x: number, y: number) => solidAt(level, x, y);
  const open = (x: number, y: number) => x >= 0 && x < columns && y >= 0 && (!solid(x, y) || !!solid(x, y)?.ghost);
  const floor = (x: number, y: number) => {
    const s = solid(x, y + 1);
    return s && !s.ghost && !s.slope && !s.roof && !s.hurts;
  };
  level.front.forEach((row, y) => {
    row.forEach((c, x) => {
      if (c === 'v' && open(x, y)) say('front plant without block at', x, y);
    });
  });
  for (const { c, x, y, kind } of things) {
    const [left, right, up] = kind.room ?? [0, 0, 0];
    for (let a = x - left; a <= x + right; a++) {
      for (let b = y - up; b <= y; b++) if (!open(a, b)) say(c, 'at', x, y, 'has no room at', a, b);
      if (!kind.flies && (a === x || (left && right)) && !floor(a, y)) say(c, 'at', x, y, 'has no floor at', a);
    }
    if (kind.foe && (x < LANDING + 1 || x > columns - 3)) say(c, 'at', x, y, 'stands outside the fighting ground');
    // lava kills what touches it, and a barrel touches with its whole blast
    const lava = (a: number, b: number) => solid(a, b)?.hurts;
    if (c === 'b' && [-2, -1, 0, 1, 2].some((a) => [-1, 0, 1].some((b) => lava(x + a, y + b))))
      say('barrel at', x, y, 'bursts on the lava beside it');
    for (const step of kind.drives ? [-1, 1] : [])
      for (let a = x; open(a, y) && at(level.main, a, y) !== '|' && solid(a, y + 1); a += step)
        if (lava(a, y + 1)) {
          say(c, 'at', x, y, 'drives into the lava at', a);
          break;
        }
  }
}

/** A plain soldier reaches every captive, also in ruins, and finds back; no barrel stands beside a captive. */
function checkRescue(level: Level, things: Standing[], plain: Walk, digging: Walk, say: Say): Saved[] {
  const near = (places: { has(place: string): boolean }, { x, y }: Standing) =>
    AROUND.map(([a, b]) => placeOf(x + a, y + b)).find((place) => places.has(place));
  // people stay where they are when their floor is shot away: a jump must still reach them
  const ruins = walk(level, { ruin: true }).touched;
  // who has explosives may fall
  const lasers = walk(level, { dig: true, lasers: true }).from;
  const rubble = walk(inRubble(level)).touched;
  const lasersAfterFire = walk(withoutWood(level), { dig: true, lasers: true }).touched;
  const saved = things
    .filter(({ kind }) => kind.people)
    .map((thing) => ({ ...thing, place: near(plain.from, thing), dug: near(digging.from, thing) }));
  for (const captive of saved) {
    const { x, y, place, dug } = captive;
    if (!place && !dug) say('captive at', x, y, 'cannot be reached');
    if (!near(lasers, captive)) say('captive at', x, y, 'cannot be reached without explosives');
    else if (!near(lasersAfterFire, captive))
      say('captive at', x, y, 'cannot be reached without explosives when the wood is gone');
    if (!near(rubble, captive)) say('captive at', x, y, 'is shut in by what lasers bring down');
    if (!near(ruins, captive)) say('captive at', x, y, 'would hang in the air when the floor breaks');
    for (const b of things)
      if (b.c === 'b' && Math.max(Math.abs(b.x - x), Math.abs(b.y - y)) <= BLAST && sees(level, b.x, b.y, x, y, false))
        say('barrel at', b.x, b.y, 'stands too near the captive at', x, y);
  }
  for (const place of digging.traps) say('no way back from', place);
  return saved;
}

const distance = (x: number, y: number, foe: Standing): number => Math.hypot(x - foe.x, y - foe.y);

/** Every enemy can be shot from somewhere, also when all wood is gone; nowhere can too many shoot back; strength fits
 *  the money. */
function checkFight(level: Level, things: Standing[], digging: Walk, say: Say): Pick<Report, 'foes' | 'heat'> {
  const places = [...digging.from.keys()].map(cellOf);
  const bare = withoutWood(level);
  const left = [...walk(bare, { dig: true }).from.keys()].map(cellOf);
  const hits = (field: Level, foe: Foe, [x, y]: readonly [number, number]): boolean =>
    Math.abs(x - foe.x) <= SIGHT.x &&
    Math.abs(y - foe.y) <= SIGHT.y &&
    (x !== foe.x || y !== foe.y) &&
    (!foe.kind.front || x < foe.x) &&
    sees(field, x, y, foe.x, foe.y, true);
  const foes: Foe[] = things.filter(({ kind }) => kind.foe);
  for (const foe of foes) {
    const { c, x, y, kind } = foe;
    const from = places.filter((place) => hits(level, foe, place));
    foe.from = from.sort((a, b) => distance(...a, foe) - distance(...b, foe))[from.length >> 2];
    if (!foe.from) say(c, 'at', x, y, "is in nobody's line of fire");
    else if (!kind.flies && at(bare.main, x, y + 1) !== '.' && !left.some((place) => hits(bare, foe, place)))
      say(c, 'at', x, y, 'is out of reach when the wood is gone');
  }
  const heat: number[] = Array(level.columns).fill(0);
  const firesAt = ({ x: fx, y: fy, kind }: Foe, x: number, y: number) =>
    Math.abs(x - fx) * CELL <= (kind.range ?? 0) && (kind.right ? x > fx : x < fx) && sees(level, x, y, fx, fy, false);
  for (const [x, y] of places)
    if (x * CELL > 500) heat[x] = Math.max(heat[x] as number, foes.filter((foe) => firesAt(foe, x, y)).length);
  const most = Math.max(...heat);
  const money = moneyBefore(level);
  const strength = foes.reduce((sum, { kind }) => sum + (kind.hp ?? 0), 0);
  const odds = (strength / money) * 1000;
  if (most > 2 + level.number / 3) say('too hot:', most, 'enemies can fire at one place, column', heat.indexOf(most));
  if (odds < 4 || odds > 20) say('enemy strength', strength, 'does not fit the money that can be there,', money);
  return { foes, heat };
}

export function check(level: Level): Report {
  const errors: string[] = [];
  const say: Say = (...words) => void errors.push(words.join(' '));
  const figures = FIGURES[level.number - 1];
  const { columns, rows } = figures ?? level;
  for (const key of ['main', 'back', 'front'] as const)
    if (level[key].length !== rows || level[key].some((row) => row.length !== columns))
      throw new Error(`Level ${level.number}: ${key} is not ${columns} x ${rows}`);
  const things = objectsOf(level);
  checkHead(level, say);
  if (figures) checkFigures(level, figures, things, say);
  checkGround(level, say);
  checkPlaces(level, things, say);
  const plain = walk(level);
  const digging = walk(level, { dig: true });
  const saved = checkRescue(level, things, plain, digging, say);
  return { errors, things, saved, ...checkFight(level, things, digging, say), plain, digging };
}

/** Gems of the blocks, the enemies and the captives. */
const gemsIn = ({ main }: Level): number =>
  main.flat().reduce((gems, c) => gems + (c === '$' ? 2 : (OBJECT[c]?.gems ?? OBJECT[c]?.people ?? 0)), 0);
/** What can have been earned before a level: every gem, and gold every time. */
const moneyBefore = ({ number }: Level): number =>
  load()
    .slice(0, number - 1)
    .reduce((money, level) => money + 1000 + 100 * gemsIn(level), 1000);
