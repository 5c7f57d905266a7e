// Proves that a level can be built, stands up, and can be won.
import { at, groundKinds, type Level, layersOf, load, solidAt } from './level';
import { FIGURES, type Figures, OBJECT, SOLID, type Solid, type Thing } from './tables';
import { AROUND, cellOf, hasBarrel, JUMP, LANDING, passes, placeOf, sees, type Walk, walk, wayTo } from './walk';

const CELL = 40;
/** Cells that a barrel's blast reaches. */
const BLAST = 2;
/** What a shooter has on his screen, in cells. */
const SIGHT = { x: 13, y: 9 };
/** Enemies spare whoever stands further left, in pixels. */
const SAFE_X = 500;
/** In cells: shots that pass so far from the middle of somebody's cell miss him. */
const MISS = 0.8;
/** So far beyond their aim they still hit somebody. */
const STRAY = 9;
const LAST_ID: Readonly<Record<number, number>> = { 0: 71, 1: 168, 2: 51, 6: 59 };
const SIDES = [
  [0, -1],
  [1, 0],
  [0, 1],
  [-1, 0],
] as const;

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
  ways: Ways;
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

/** When rifles have shot away all that they can. What has lost its hold has come down, but for what barrels burst. */
function inRubble(level: Level): Level {
  const main = level.main.map((row, y) =>
    row.map((c, x) => (SOLID[c]?.soft && (!SOLID[c].tough || hasBarrel(level, x, y)) ? '.' : c)),
  );
  const rubble = { ...level, main };
  const isOpen = (x: number, y: number): boolean => !solidAt(rubble, x, y) || !!solidAt(rubble, x, y)?.ghost;
  const falling = loose(rubble, false).filter(({ layer }) => layer === 1);
  for (const { x, y } of falling.sort((a, b) => b.y - a.y)) {
    let floor = y;
    while (floor < level.rows - 1 && isOpen(x, floor + 1)) floor++;
    const c = at(main, x, y) as string;
    (main[y] as string[])[x] = '.';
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
      const isRooted = c === 'v' ? !open(x, y) && SIDES.some(([a, b]) => open(x + a, y + b)) : c === 'w' || open(x, y);
      if (c !== '.' && !isRooted) say('plant or sign', c, 'has no place at', x, y);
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

/** How a rifleman gets about. He is all that every player surely has. */
interface Ways {
  /** Without a shot. */
  plain: Walk;
  rifle: Walk;
  /** When all wood is gone. */
  bare: Walk;
  /** When he has brought down all that he can. */
  rubble: Walk;
}
type Places = Pick<ReadonlySet<string>, 'has'>;
const placeNear = (places: Places, { x, y }: Standing): string | undefined =>
  AROUND.map(([a, b]) => placeOf(x + a, y + b)).find((place) => places.has(place));

/** He reaches each captive, also in ruins, and finds back; no barrel stands beside a captive. */
function checkRescue(level: Level, things: Standing[], { plain, rifle, bare, rubble }: Ways, say: Say): Saved[] {
  const states: [problem: string, places: Places][] = [
    ['cannot be reached with a rifle', rifle.from],
    ['cannot be reached with a rifle when the wood is gone', bare.touched],
    ['is shut in by what rifles bring down', rubble.touched],
    // people stay where they are when their floor is shot away: a jump must still reach them
    ['would hang in the air when the floor breaks', walk(level, { ruin: true }).touched],
  ];
  const saved = things
    .filter(({ kind }) => kind.people)
    .map((thing) => ({ ...thing, place: placeNear(plain.from, thing), dug: placeNear(rifle.from, thing) }));
  for (const captive of saved) {
    const { x, y } = captive;
    const problem = states.find(([, places]) => !placeNear(places, captive))?.[0];
    if (problem) say('captive at', x, y, problem);
    for (const b of things)
      if (b.c === 'b' && Math.max(Math.abs(b.x - x), Math.abs(b.y - y)) <= BLAST && sees(level, b.x, b.y, x, y))
        say('barrel at', b.x, b.y, 'stands too near the captive at', x, y);
  }
  const traps = new Set([...rifle.traps, ...walk(level, { weapon: 'explosives' }).traps]);
  if (traps.size) say('no way back from', ...traps);
  return saved;
}

/** Guards fire at whoever comes, and their shots fly on: nobody who waits for him stands in the line. They turn to where
 *  shots come from, and walls that can be shot away don't last. */
function checkCrossfire(level: Level, things: Standing[], { rifle }: Ways, say: Say): void {
  const people = things.filter(({ kind }) => kind.people);
  const ways = [...rifle.from.keys()]
    .map((place) => wayTo(rifle, place))
    .filter(([place = '']) => cellOf(place)[0] * CELL > SAFE_X);
  for (const guard of things.filter(({ kind }) => kind.shoots)) {
    const reach = Math.min(guard.kind.range ?? 0, guard.kind.wakes ?? 0) / CELL;
    const isSeen = (x: number, y: number): boolean => sees(level, x, y, guard.x, guard.y, 'rifle');
    for (const way of ways) {
      const [x, y] = cellOf(way[0] as string);
      if (Math.abs(x - guard.x) > reach || !isSeen(x, y) || passes(way, guard, SIGHT.y >> 1)) continue;
      const victim = people.find((captive) => {
        const part = (captive.x - guard.x) / (x - guard.x);
        const above = captive.y - guard.y - (y - guard.y) * part;
        const isHit =
          part > 0 && Math.abs(captive.x - x) < STRAY && above > -MISS && above < (captive.kind.room?.[2] ?? 0) + MISS;
        return isHit && isSeen(captive.x, captive.y) && !passes(way, captive, 1);
      });
      if (victim) {
        say('captive at', victim.x, victim.y, 'is hit by', guard.c, 'at', guard.x, guard.y, 'that fires at', x, y);
        break;
      }
    }
  }
}

const distance = (x: number, y: number, foe: Standing): number => Math.hypot(x - foe.x, y - foe.y);
const canShoot = (level: Level, foe: Standing, [x, y]: readonly [number, number]): boolean =>
  Math.abs(x - foe.x) <= SIGHT.x &&
  Math.abs(y - foe.y) <= SIGHT.y &&
  (x !== foe.x || y !== foe.y) &&
  (!foe.kind.front || x < foe.x) &&
  sees(level, x, y, foe.x, foe.y, 'rifle');

/** Whoever can't go back when the wood is gone has left nobody behind. */
function checkDeadEnds(level: Level, things: Standing[], { bare }: Ways, say: Say): void {
  const field = withoutWood(level);
  for (const trap of bare.traps) {
    const way = wayTo(bare, trap);
    const cells = [...way, ...bare.onwardFrom(trap)].map(cellOf);
    const lost = things.filter((thing) => {
      if (passes(way, thing, 1)) return false;
      if (thing.kind.foe) return !thing.kind.flies && !cells.some((cell) => canShoot(field, thing, cell));
      const isReached = cells.some(
        ([x, y]) => Math.abs(x - thing.x) <= 1 && y >= thing.y - 1 && y <= thing.y + JUMP + 1,
      );
      return thing.kind.people && !isReached;
    });
    if (!lost.length) continue;
    say('when the wood is gone, nobody gets from', trap, 'to', ...lost.map(({ c, x, y }) => `${c} at ${x} ${y}`));
    return;
  }
}

/** Every enemy that stands can be shot with a rifle, also in ruins; nowhere can too many shoot back; strength fits the money. */
function checkFight(
  level: Level,
  things: Standing[],
  { rifle, bare, rubble }: Ways,
  say: Say,
): Pick<Report, 'foes' | 'heat'> {
  const places = [...rifle.from.keys()].map(cellOf);
  const later: [problem: string, field: Level, places: (readonly [number, number])[]][] = [
    ['when the wood is gone', withoutWood(level), [...bare.from.keys()].map(cellOf)],
    ['behind what rifles bring down', inRubble(level), [...rubble.from.keys()].map(cellOf)],
  ];
  const foes: Foe[] = things.filter(({ kind }) => kind.foe);
  for (const foe of foes) {
    const { c, x, y, kind } = foe;
    const from = places.filter((place) => canShoot(level, foe, place));
    foe.from = from.sort((a, b) => distance(...a, foe) - distance(...b, foe))[from.length >> 2];
    if (!foe.from) say(c, 'at', x, y, "is in nobody's line of fire");
    else if (!kind.flies)
      for (const [problem, { main }, left] of later) {
        const stands = at(main, x, y) === c && at(main, x, y + 1) !== '.';
        if (stands && !left.some((place) => canShoot({ ...level, main }, foe, place)))
          say(c, 'at', x, y, 'is out of reach', problem);
      }
  }
  const heat: number[] = Array(level.columns).fill(0);
  const firesAt = ({ x: fx, y: fy, kind }: Foe, x: number, y: number) =>
    Math.abs(x - fx) * CELL <= (kind.range ?? 0) && (kind.right ? x > fx : x < fx) && sees(level, x, y, fx, fy);
  for (const [x, y] of places)
    if (x * CELL > SAFE_X) heat[x] = Math.max(heat[x] as number, foes.filter((foe) => firesAt(foe, x, y)).length);
  const most = Math.max(...heat);
  const money = moneyBefore(level);
  const strength = foes.reduce((sum, { kind }) => sum + (kind.hp ?? 0), 0);
  const odds = (strength / money) * 1000;
  if (most > 2 + level.number / 3) say('too hot:', most, 'enemies can fire at one place, column', heat.indexOf(most));
  if (odds < 10 || odds > 50) say('enemy strength', strength, 'does not fit the money that is surely there,', money);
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
  const ways = {
    plain: walk(level),
    rifle: walk(level, { weapon: 'rifle' }),
    bare: walk(withoutWood(level), { weapon: 'rifle' }),
    rubble: walk(inRubble(level)),
  };
  const saved = checkRescue(level, things, ways, say);
  checkCrossfire(level, things, ways, say);
  checkDeadEnds(level, things, ways, say);
  return { errors, things, saved, ...checkFight(level, things, ways, say), ways };
}

/** What somebody has surely earned before a level who finds half of the gems that enemies and captives leave, and wins bronze. */
const moneyBefore = ({ number }: Level): number =>
  load()
    .slice(0, number - 1)
    .flatMap(({ main }) => main.flat())
    .reduce((money, c) => money + 50 * (OBJECT[c]?.gems ?? OBJECT[c]?.people ?? 0), 1000);
