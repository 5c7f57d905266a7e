// Proves that a level can be won with the one unit that every player has: a rifleman.
import { SOLID } from '../../src/game/battlefield/layers';
import { GameState } from '../../src/game/campaign/GameState';
import { START_CASH } from '../../src/game/campaign/slotRecord';
import { Config } from '../../src/game/general/Config';
import { findUnsupported } from './joints';
import { at, type Level, load, solidAt } from './level';
import { OBJECT_CHARS, SOLID_CHARS, type Thing } from './tables';
import { AROUND, cellOf, hasBarrel, JUMP, passes, placeOf, sees, type Walk, walk, wayTo } from './walk';

const CELL = Config.GRIDSIZE;
/** Barrels must be further away from captives than this, in cells, so that their explosions don't hurt anyone. */
const BLAST = 2;
/** How far the player's screen reaches from a soldier, in cells. */
const SIGHT = { x: 13, y: 6 };
/** A unit must fight an enemy that it passes if the enemy is at most this many rows higher or lower. */
const FIGHT_ROWS = 4;
/** A unit frees a captive that it passes if he is at most this many rows higher or lower. */
const RESCUE_ROWS = 1;
/** A shot hits everyone whose cell has its centre closer than this to the line of fire, in cells. */
const HIT_RADIUS = 0.8;
/** How far a shot flies beyond its target, in cells. */
const OVERSHOOT = 9;
/** The least and most health that all enemies of a level should have together, for each $1000 that players have. */
const HEALTH_PER_1000 = [10, 50] as const;

/** Reports a fault of the level. The words are joined with spaces. */
export type Say = (...words: (string | number)[]) => void;
/** An object in the map, such as an enemy, a captive or a barrel. */
export interface Standing {
  /** The object's character in the map. */
  c: string;
  x: number;
  y: number;
  kind: Thing;
}
export interface Captive extends Standing {
  /** The places ("x,y") from the captive back to the start. */
  way: string[];
  /** True if the rifleman must shoot away blocks on the way. */
  digs: boolean;
}
export interface Foe extends Standing {
  /** A cell from which the rifleman can shoot this enemy. Undefined if there is none. */
  from?: readonly [number, number];
}
/** A state of the level, and where the rifleman can go in it. */
interface Field {
  level: Level;
  ways: Walk;
}
export interface Fields {
  /** The intact level. */
  whole: Field;
  /** The level without its wood. */
  bare: Field;
  /** The level without the blocks that a rifle can break. Blocks without support have fallen. */
  rubble: Field;
}
export function fieldsOf(level: Level): Fields {
  const [bare, rubble] = [withoutWood(level), inRubble(level)];
  return {
    whole: { level, ways: walk(level, { weapon: 'rifle' }) },
    bare: { level: bare, ways: walk(bare, { weapon: 'rifle' }) },
    rubble: { level: rubble, ways: walk(rubble) },
  };
}
const withoutWood = (level: Level): Level => ({
  ...level,
  main: level.main.map((row) => row.map((c) => (SOLID_CHARS[c]?.isFlammable ? '.' : c))),
});
/** Removes the blocks that break when they or a barrel beside them are shot. Blocks without support fall down. */
function inRubble(level: Level): Level {
  const main = level.main.map((row, y) =>
    row.map((c, x) => (SOLID_CHARS[c]?.isBreakable && (!SOLID_CHARS[c].isTough || hasBarrel(level, x, y)) ? '.' : c)),
  );
  const rubble = { ...level, main };
  const isOpen = (x: number, y: number): boolean => !solidAt(rubble, x, y) || !!solidAt(rubble, x, y)?.isSensor;
  const falling = findUnsupported(rubble, false).filter(({ blockLayer }) => blockLayer === SOLID);
  for (const { column: x, row: y } of falling.sort((a, b) => b.row - a.row)) {
    let floor = y;
    while (floor < level.rows - 1 && isOpen(x, floor + 1)) floor++;
    const c = at(main, x, y)!;
    main[y]![x] = '.';
    main[floor]![x] = c;
  }
  return rubble;
}

/** A set of places, or a map with places as keys. */
type Places = Pick<ReadonlySet<string>, 'has'>;
/** Returns a place at an object or next to it. Undefined if `places` has none there. */
const placeNear = (places: Places, { x, y }: Standing): string | undefined =>
  AROUND.map(([a, b]) => placeOf(x + a, y + b)).find((place) => places.has(place));

/**
 * Checks that the rifleman can reach each captive and return, in the intact level and after blocks have been destroyed.
 * Also checks that no barrel stands close to a captive.
 */
export function checkRescue(level: Level, things: Standing[], { whole, bare, rubble }: Fields, say: Say): Captive[] {
  const states: [problem: string, places: Places][] = [
    ['cannot be reached with a rifle', whole.ways.from],
    ['cannot be reached with a rifle when the wood is gone', bare.ways.touched],
    ['is shut in by what rifles bring down', rubble.ways.touched],
    ['is out of reach when all that breaks is gone', walk(level, { ruin: true }).touched],
  ];
  const captives = things.filter(({ kind }) => kind.people);
  for (const captive of captives) {
    const { x, y } = captive;
    const problem = states.find(([, places]) => !placeNear(places, captive))?.[0];
    if (problem) say('captive at', x, y, problem);
    for (const b of things)
      if (b.c === 'b' && Math.max(Math.abs(b.x - x), Math.abs(b.y - y)) <= BLAST && sees(level, b.x, b.y, x, y))
        say('barrel at', b.x, b.y, 'stands too near the captive at', x, y);
  }
  const traps = new Set([...whole.ways.traps, ...walk(level, { weapon: 'explosives' }).traps]);
  if (traps.size) say('no way back from', ...traps);
  const plain = walk(level);
  return captives.map((captive) => {
    const open = placeNear(plain.from, captive);
    const place = open ?? placeNear(whole.ways.from, captive);
    return { ...captive, way: place ? wayTo(open ? plain : whole.ways, place) : [], digs: !open };
  });
}

/**
 * Checks that no waiting captive is hit when guards fire at the rifleman. Guards turn towards him, and walls that can
 * be shot away don't protect anyone.
 */
export function checkCrossfire(level: Level, things: Standing[], { whole }: Fields, say: Say): void {
  const people = things.filter(({ kind }) => kind.people);
  const ways = [...whole.ways.from.keys()].map((place) => wayTo(whole.ways, place));
  for (const guard of things.filter(({ kind }) => kind.shoots)) {
    const reach = Math.min(guard.kind.range ?? 0, guard.kind.wakes ?? 0) / CELL;
    const sights = (x: number, y: number): boolean => sees(level, x, y, guard.x, guard.y, 'rifle');
    const victimOn = (way: string[]): Standing | undefined => {
      const [x, y] = cellOf(way[0]!);
      if (x * CELL <= Config.SAFE_X || Math.abs(x - guard.x) > reach || !sights(x, y) || passes(way, guard, FIGHT_ROWS))
        return;
      return people.find((captive) => {
        const part = (captive.x - guard.x) / (x - guard.x);
        const above = captive.y - guard.y - (y - guard.y) * part;
        const isInLine = part > 0 && above > -HIT_RADIUS && above < (captive.kind.room?.[2] ?? 0) + HIT_RADIUS;
        const isHit = isInLine && Math.abs(captive.x - x) < OVERSHOOT && sights(captive.x, captive.y);
        return isHit && !passes(way, captive, RESCUE_ROWS);
      });
    };
    for (const way of ways) {
      const victim = victimOn(way);
      if (!victim) continue;
      const [place = ''] = way;
      say('captive at', victim.x, victim.y, 'is hit by', guard.c, 'at', guard.x, guard.y, 'that fires at', place);
      break;
    }
  }
}

const distance = (x: number, y: number, foe: Standing): number => Math.hypot(x - foe.x, y - foe.y);
const canShoot = ({ level }: Field, foe: Standing, [x, y]: readonly [number, number]): boolean =>
  Math.abs(x - foe.x) <= SIGHT.x &&
  Math.abs(y - foe.y) <= SIGHT.y &&
  (x !== foe.x || y !== foe.y) &&
  (!foe.kind.front || x < foe.x) &&
  sees(level, x, y, foe.x, foe.y, 'rifle');

/**
 * Checks the places from which the rifleman can't return to the landing zone once all wood is gone. Reports the first
 * one where he misses captives or enemies: those that he can reach neither on his way there nor afterwards.
 */
export function checkDeadEnds(things: Standing[], { bare }: Fields, say: Say): void {
  for (const trap of bare.ways.traps) {
    const way = wayTo(bare.ways, trap);
    const cells = [...way, ...bare.ways.onwardFrom(trap)].map(cellOf);
    const isNear = ({ x, y }: Standing): boolean =>
      cells.some(([a, b]) => Math.abs(a - x) <= 1 && b >= y - 1 && b <= y + JUMP + 1);
    const lost = things.filter((thing) => {
      const { people, foe } = thing.kind;
      if (passes(way, thing, RESCUE_ROWS)) return false;
      return people ? !isNear(thing) : foe && !cells.some((cell) => canShoot(bare, thing, cell));
    });
    if (!lost.length) continue;
    say('when the wood is gone, nobody gets from', trap, 'to', ...lost.map(({ c, x, y }) => `${c} at ${x} ${y}`));
    return;
  }
}

/**
 * Checks that the rifleman can shoot every enemy, in the intact level and after blocks have been destroyed. Also checks
 * that not too many enemies can fire at the same place, and that their total health suits the money that players have.
 */
export function checkFight(level: Level, things: Standing[], { whole, bare, rubble }: Fields, say: Say) {
  const places = [...whole.ways.from.keys()].map(cellOf);
  const later = [
    { field: bare, places: [...bare.ways.from.keys()].map(cellOf), problem: 'when the wood is gone' },
    { field: rubble, places: [...rubble.ways.from.keys()].map(cellOf), problem: 'behind what rifles bring down' },
  ];
  const foes: Foe[] = things.filter(({ kind }) => kind.foe);
  for (const foe of foes) {
    const { c, x, y, kind } = foe;
    const from = places.filter((place) => canShoot(whole, foe, place));
    foe.from = from.sort((a, b) => distance(...a, foe) - distance(...b, foe))[from.length >> 2];
    if (!foe.from) say(c, 'at', x, y, "is in nobody's line of fire");
    else if (!kind.flies)
      for (const { field, places, problem } of later) {
        const { main } = field.level;
        const stands = at(main, x, y) === c && at(main, x, y + 1) !== '.';
        if (stands && !places.some((place) => canShoot(field, foe, place)))
          say(c, 'at', x, y, 'is out of reach', problem);
      }
  }
  const shooters: number[] = Array(level.columns).fill(0);
  const firesAt = ({ x: fx, y: fy, kind }: Foe, x: number, y: number) =>
    Math.abs(x - fx) * CELL <= (kind.range ?? 0) && (kind.right ? x > fx : x < fx) && sees(level, x, y, fx, fy);
  for (const [x, y] of places)
    if (x * CELL > Config.SAFE_X) shooters[x] = Math.max(shooters[x]!, foes.filter((foe) => firesAt(foe, x, y)).length);
  const most = Math.max(...shooters);
  if (most > 2 + level.number / 3)
    say('too hot:', most, 'enemies can fire at one place, column', shooters.indexOf(most));
  const money = moneyBefore(level);
  const strength = foes.reduce((sum, { kind }) => sum + (kind.hp ?? 0), 0);
  const [least = 0, fair = 0] = HEALTH_PER_1000.map((health) => Math.round((health * money) / 1000));
  if (strength < least || strength > fair)
    say('enemy strength', strength, 'should be', least, 'to', fair, 'by the money that is surely there');
  return { foes, shooters };
}
/**
 * Estimates the money that even weak players have earned before a level: the money of a new campaign, and every second
 * gem that enemies and captives drop. Medals aren't counted, because bronze ones bring no money.
 */
const moneyBefore = ({ number }: Level): number =>
  load()
    .slice(0, number - 1)
    .flatMap(({ main }) => main.flat())
    .reduce(
      (money, c) => money + (GameState.GEMCASHVALUE / 2) * (OBJECT_CHARS[c]?.gems ?? OBJECT_CHARS[c]?.people ?? 0),
      START_CASH,
    );
