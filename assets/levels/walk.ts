// Finds the places that a soldier can reach in a level, and what he can see from there.
import { at, type Level, solidAt } from './level';
import { SOLID_CHARS, type Solid } from './tables';

/** The width of the landing zone, in columns. The drop ship and up to twelve units need it. */
export const LANDING = 14;
/** How far a soldier can jump sideways, in cells. The index is the number of rows by which the jump rises. */
const REACH = [5, 5, 4, 3];

/** The places that a soldier can reach. Places are strings such as "12,9": column and row. */
export interface Walk {
  /** The reachable places as keys, each with the previous place on the way there. Null for the start. */
  from: Map<string, string | null>;
  /** All cells that a soldier passes on his ways to the reachable places. */
  touched: Set<string>;
  /** Reachable places ("x,y") without a way back to the landing zone. */
  traps: string[];
  /** Returns all places that can be reached from a place, including itself. */
  onwardFrom(place: string): ReadonlySet<string>;
}
export const placeOf = (x: number, y: number): string => `${x},${y}`;
export const cellOf = (place: string): [x: number, y: number] => place.split(',').map(Number) as [number, number];

/** The offsets [x, y] of a cell's eight neighbours, and [0, 0] for the cell itself. */
export const AROUND = [-1, 0, 1].flatMap((x) => [-1, 0, 1].map((y) => [x, y] as const));
/** Returns true if a barrel stands next to a block, so that its explosion can break the block even if it is tough. */
export const hasBarrel = ({ main }: Level, x: number, y: number): boolean =>
  AROUND.some(([a, b]) => at(main, x + a, y + b) === 'b');

/**
 * Explosives break all blocks except the ground. A rifle breaks tough blocks only by shooting a barrel next to them.
 */
type Weapon = 'rifle' | 'explosives';
interface Rules {
  /** The soldier can break blocks in his way with this weapon. Without a weapon, every block is an obstacle. */
  weapon?: Weapon;
  /** True if all blocks that can be broken are gone from the start. */
  ruin?: boolean;
}
/** How high a soldier can jump, in rows. */
export const JUMP = 3;

/** A soldier in a level. He is taller than a cell, so he can't pass through gaps that are one cell high. */
class Soldier {
  /** All cells that he has passed. */
  readonly touched = new Set<string>();
  constructor(
    readonly level: Level,
    readonly rules: Rules,
  ) {}

  #solid(x: number, y: number): Solid | undefined {
    const solid = solidAt(this.level, x, y);
    return this.rules.ruin && solid?.isBreakable ? undefined : solid;
  }
  /** Returns the block of a cell, unless it is a slope or units can pass through it. */
  #body(x: number, y: number): Solid | undefined {
    const solid = this.#solid(x, y);
    return solid && !solid.isSensor && !solid.slope ? solid : undefined;
  }
  #breaks(x: number, y: number): boolean {
    const { weapon } = this.rules;
    const body = this.#body(x, y);
    return !!weapon && !!body?.isBreakable && !(body.isTough && weapon === 'rifle' && !hasBarrel(this.level, x, y));
  }
  #isFree(x: number, y: number): boolean {
    const { columns, rows } = this.level;
    return x >= 0 && x < columns && y >= 0 && y < rows && (!this.#body(x, y) || this.#breaks(x, y));
  }
  /** A soldier can duck below sloping rock while he walks, but he can't jump into such a low gap. */
  #hasHeadroom(x: number, y: number, jumps: boolean): boolean {
    const above = this.#body(x, y - 1);
    return !above || above.isPlank || this.#breaks(x, y - 1) || (!!above.isRoof && !jumps);
  }
  #stands(x: number, y: number): boolean {
    if (!this.#isFree(x, y)) return false;
    const floor = this.#body(x, y + 1);
    return !!this.#solid(x, y)?.slope || (!!floor && !floor.isLava && !(this.#body(x, y) && floor.isBreakable));
  }

  /** Returns the places that he can reach from (x0, y0) by one walk, jump or fall. */
  next(x0: number, y0: number): Set<string> {
    const found = new Set<string>();
    const seen = new Set<number>();
    const walksUp = this.#solid(x0, y0)?.slope ? 1 : 0;
    const ways: [x: number, y: number, rise: number, side: number, falls: boolean][] = [[x0, y0, 0, 0, false]];
    for (let way = ways.pop(); way; way = ways.pop()) {
      const [x, y, rise, side, falls] = way;
      const key = (((y * this.level.columns + x) * REACH.length + rise) * 64 + side) * 2 + Number(falls);
      if (seen.has(key) || !this.#isFree(x, y) || !this.#hasHeadroom(x, y, rise > walksUp && !falls)) continue;
      seen.add(key);
      this.touched.add(placeOf(x, y));
      const stands = this.#stands(x, y);
      if (stands && (x !== x0 || y !== y0)) {
        found.add(placeOf(x, y));
        if (falls) continue;
      }
      const ceiling = this.#body(x, y - 1);
      if (!falls && rise < JUMP && (!ceiling || ceiling.isPlank)) ways.push([x, y - 1, rise + 1, side, false]);
      if (side < REACH[rise]! + Math.max(0, (y - y0) >> 1))
        ways.push([x - 1, y, rise, side + 1, falls], [x + 1, y, rise, side + 1, falls]);
      if (!stands || this.#solid(x, y)?.slope || this.#breaks(x, y + 1)) ways.push([x, y + 1, rise, side, true]);
    }
    return found;
  }
}

/** Finds all places that a soldier can reach from the landing zone. */
export function walk(level: Level, rules: Rules = {}): Walk {
  const soldier = new Soldier(level, rules);
  const start = placeOf(LANDING - 1, level.ground - 1);
  const from = new Map<string, string | null>([[start, null]]);
  const ways = new Map<string, Set<string>>();
  for (const place of from.keys()) {
    const onward = soldier.next(...cellOf(place));
    ways.set(place, onward);
    for (const p of onward) if (!from.has(p)) from.set(p, place);
  }
  const home = new Set([start]);
  for (let size = 0; size < home.size; ) {
    size = home.size;
    for (const [place, to] of ways) if ([...to].some((p) => home.has(p))) home.add(place);
  }
  const onwardFrom = (place: string): Set<string> => {
    const onward = new Set([place]);
    for (const at of onward) for (const next of ways.get(at) ?? []) onward.add(next);
    return onward;
  };
  const traps = [...from.keys()].filter((place) => !home.has(place));
  return { from, touched: soldier.touched, traps, onwardFrom };
}

/** Returns the places from `place` back to the start. */
export function wayTo({ from }: Walk, place: string): string[] {
  const way: string[] = [];
  for (let at: string | null | undefined = place; at; at = from.get(at)) way.push(at);
  return way;
}
/** Returns true if a way leads past a cell and is at most `rows` rows higher or lower there. */
export const passes = (way: string[], { x, y }: { x: number; y: number }, rows: number): boolean =>
  way.slice(1).some((place, i) => {
    const [[x1, y1], [x2, y2]] = [cellOf(place), cellOf(way[i]!)];
    const isHigh = Math.min(Math.abs(y1 - y), Math.abs(y2 - y)) > rows;
    return !isHigh && x >= Math.min(x1, x2) - 1 && x <= Math.max(x1, x2) + 1;
  });

/**
 * Returns true if no block is on the straight line between two cells. With a rifle, blocks that aren't tough don't
 * count, because shots break them.
 */
export function sees(level: Level, x0: number, y0: number, x1: number, y1: number, weapon?: 'rifle'): boolean {
  const steps = Math.ceil(Math.hypot(x1 - x0, y1 - y0) * 5);
  for (let i = 1; i < steps; i++) {
    const x = Math.round(x0 + ((x1 - x0) * i) / steps);
    const s = SOLID_CHARS[at(level.main, x, Math.round(y0 + ((y1 - y0) * i) / steps)) ?? ''];
    if (s && !s.isSensor && !s.slope && !(weapon && s.isBreakable && !s.isTough)) return false;
  }
  return true;
}
