// Where a soldier of the player gets to in a level, and what can be seen from there.
import { at, type Level, solidAt } from './level';
import { SOLID } from './tables';

/** Columns 0 to 13 belong to the drop ship and the twelve units. */
export const LANDING = 14;
/** Cells that a jump of 0 to 3 rows carries sideways. */
const REACH = [5, 5, 4, 3];

export interface Walk {
  /** Each place with the one before it on the way there; null at the start. */
  from: Map<string, string | null>;
  /** All cells that somebody passes on his ways. */
  touched: Set<string>;
  /** Places without a way back to the landing zone. */
  traps: string[];
}
export const placeOf = (x: number, y: number): string => `${x},${y}`;
export const cellOf = (place: string): [x: number, y: number] => place.split(',').map(Number) as [number, number];

interface Rules {
  /** What can be broken is no obstacle. */
  dig?: boolean;
  /** But for what only explosives break: tough blocks without a barrel beside them. */
  lasers?: boolean;
  /** What can be broken is gone. */
  ruin?: boolean;
}
const JUMP = 3;

/** Everywhere that a soldier gets to from the landing zone. */
export function walk(level: Level, { dig = false, lasers = false, ruin = false }: Rules = {}): Walk {
  const touched = new Set<string>();
  const solid = (x: number, y: number) => {
    const s = solidAt(level, x, y);
    return ruin && s?.soft ? undefined : s;
  };
  const inside = (x: number, y: number) => x >= 0 && x < level.columns && y >= 0 && y < level.rows;
  const body = (x: number, y: number) => {
    const s = solid(x, y);
    return s && !s.ghost && !s.slope ? s : undefined;
  };
  const hasBarrel = (x: number, y: number) => [x - 1, x + 1].some((a) => at(level.main, a, y) === 'b');
  const breaks = (x: number, y: number) => {
    const s = body(x, y);
    return dig && !!s?.soft && !(lasers && s.tough && !hasBarrel(x, y));
  };
  const free = (x: number, y: number) => inside(x, y) && (!body(x, y) || breaks(x, y));
  const stands = (x: number, y: number) => {
    const floor = body(x, y + 1);
    return free(x, y) && (solid(x, y)?.slope || (floor && !floor.hurts && !(body(x, y) && floor.soft)));
  };

  /** Standing places that one walk, jump or fall from (x0, y0) leads to. */
  function next(x0: number, y0: number): Set<string> {
    const found = new Set<string>();
    const seen = new Set<number>();
    const ways: [x: number, y: number, rise: number, side: number, falls: boolean][] = [[x0, y0, 0, 0, false]];
    for (let way = ways.pop(); way; way = ways.pop()) {
      const [x, y, rise, side, falls] = way;
      const key = (((y * level.columns + x) * REACH.length + rise) * 64 + side) * 2 + Number(falls);
      if (seen.has(key) || !free(x, y)) continue;
      seen.add(key);
      touched.add(placeOf(x, y));
      if (stands(x, y) && (x !== x0 || y !== y0)) {
        found.add(placeOf(x, y));
        if (falls) continue;
      }
      const ceiling = body(x, y - 1);
      if (!falls && rise < JUMP && (!ceiling || ceiling.thin)) ways.push([x, y - 1, rise + 1, side, false]);
      if (side < (REACH[rise] as number) + Math.max(0, (y - y0) >> 1))
        ways.push([x - 1, y, rise, side + 1, falls], [x + 1, y, rise, side + 1, falls]);
      if (!stands(x, y) || solid(x, y)?.slope || breaks(x, y + 1)) ways.push([x, y + 1, rise, side, true]);
    }
    return found;
  }

  const start = placeOf(LANDING - 1, level.ground - 1);
  const from = new Map<string, string | null>([[start, null]]);
  const ways = new Map<string, Set<string>>();
  for (const place of from.keys()) {
    const onward = next(...cellOf(place));
    ways.set(place, onward);
    for (const p of onward) if (!from.has(p)) from.set(p, place);
  }
  const home = new Set([start]);
  for (let size = 0; size < home.size; ) {
    size = home.size;
    for (const [place, to] of ways) if ([...to].some((p) => home.has(p))) home.add(place);
  }
  return { from, touched, traps: [...from.keys()].filter((place) => !home.has(place)) };
}

/** Is the line between two cell centres clear of rock? `soft`: what can be broken can be shot away. */
export function sees(level: Level, x0: number, y0: number, x1: number, y1: number, soft: boolean): boolean {
  const steps = Math.ceil(Math.hypot(x1 - x0, y1 - y0) * 5);
  for (let i = 1; i < steps; i++) {
    const x = Math.round(x0 + ((x1 - x0) * i) / steps);
    const s = SOLID[at(level.main, x, Math.round(y0 + ((y1 - y0) * i) / steps)) ?? ''];
    if (s && !s.ghost && !s.slope && !(soft && s.soft)) return false;
  }
  return true;
}
