// The ground of a battle as a player sees it, in cells, and the ways that a soldier can take on it.

import { Battle } from '../../src/game/battlefield/battleState';
import { SOLID } from '../../src/game/battlefield/layers';
import { tiles } from '../../src/game/box2dTiles/tileLists';
import { Config } from '../../src/game/general/Config';

export const CELL = Config.GRIDSIZE;
/** What a cell contains. `SOFT` blocks can be shot away, `ROCK` can't. */
const [FREE, SLOPE, SOFT, ROCK, DEADLY] = [0, 1, 2, 3, 4];

/** How many cells a jump reaches sideways, by its height in cells. */
const REACH = [0, 5, 4, 3];
/**
 * Flags for a jump onto the floor right above the soldier: he rises past its edge in the next column to the right or
 * left, then moves back. They are added to the jump's height.
 */
const [HOOK_RIGHT, HOOK_LEFT] = [8, 16];
/** The additional cost of a cell that must be shot free first. */
const DIG = 8;
/** Cells that are at most this number of cells away from a barrel have the additional cost `RISK`. */
const BLAST = 2;
const RISK = 10;
/** The height of the highest jump, in cells. */
const JUMP = 3;
/** The additional cost of a jump onto the floor right above the soldier (see `HOOK_RIGHT`). */
const HOOK = 6;
/** The number of cells, from a given one down, in which `floorBelow` searches for a floor. */
const DEEPEST = 40;
/** The cost of cells that can't be reached. */
const NOWHERE = 1e9;

export interface Step {
  readonly x: number;
  readonly y: number;
  /** The column and row of the cell in which the step begins. */
  readonly fromX: number;
  readonly fromY: number;
  readonly jumps: boolean;
  /** Cells that must be shot free first. */
  readonly obstacles: readonly (readonly [x: number, y: number])[];
  /** The column in which the soldier must rise to row `y` before he moves to `x`. Null if the direct way is free. */
  readonly via: number | null;
}
export const nameOf = ({ fromX, fromY, x, y }: Pick<Step, 'fromX' | 'fromY' | 'x' | 'y'>): string =>
  `${fromX} ${fromY} ${x} ${y}`;
/** The ways from one cell to all others. */
export interface Ways {
  cost(x: number, y: number): number;
  /** Returns the steps to a cell, in order. */
  to(x: number, y: number): Step[];
  /** All cells that can be reached, the nearest first. */
  readonly places: readonly { readonly x: number; readonly y: number }[];
}

export class Ground {
  readonly columns = Math.ceil(Battle.MAPPIXELWIDTH / CELL);
  readonly rows = Math.ceil(Battle.MAPPIXELHEIGHT / CELL);
  readonly #cells = new Uint8Array(this.columns * this.rows);
  readonly #risks = new Uint8Array(this.columns * this.rows);

  /** Ways avoid `dangers` if possible. If `blasts`, the soldier's shots also destroy tough blocks. */
  constructor(dangers: readonly { readonly x: number; readonly y: number }[], blasts: boolean) {
    for (const danger of dangers)
      for (let dx = -BLAST; dx <= BLAST; dx++)
        for (let dy = -BLAST; dy <= BLAST; dy++) {
          const [x, y] = [Math.floor(danger.x / CELL) + dx, Math.floor(danger.y / CELL) + dy];
          if (this.#isInside(x, y)) this.#risks[y * this.columns + x] = RISK;
        }
    for (const tile of [...tiles.staticObjects, ...tiles.dynamicObjects]) {
      if (tile.kind !== 'block' || tile.blockLayer !== SOLID || tile.type.isSensor) continue;
      const { isLava, isTough, slope } = tile.type;
      const resists = tile.indestructible && !(blasts && isTough);
      const kind = isLava || tile.isBurning ? DEADLY : slope ? SLOPE : resists ? ROCK : SOFT;
      const [x, y] = [Math.floor(tile.x / CELL), Math.floor(tile.y / CELL)];
      if (this.#isInside(x, y)) this.#cells[y * this.columns + x] = kind;
    }
  }
  #isInside(x: number, y: number): boolean {
    return x >= 0 && x < this.columns && y >= 0 && y < this.rows;
  }
  #at(x: number, y: number): number {
    if (x < 0 || x >= this.columns || y >= this.rows) return ROCK;
    return y < 0 ? FREE : this.#cells[y * this.columns + x]!;
  }
  #isPassable(x: number, y: number, digs: boolean): boolean {
    const cell = this.#at(x, y);
    return cell === FREE || cell === SLOPE || (digs && cell === SOFT);
  }
  /** Returns true if a soldier can stand in this cell. */
  stands(x: number, y: number): boolean {
    const below = this.#at(x, y + 1);
    return this.#isPassable(x, y, false) && (this.#at(x, y) === SLOPE || below === ROCK || below === SOFT);
  }
  /** Returns the row in which a fall from this cell ends, or -1 if there is no floor. */
  floorBelow(x: number, y: number): number {
    for (let row = y; row < Math.min(this.rows, y + DEEPEST) && this.#isPassable(x, row, false); row++)
      if (this.stands(x, row)) return row;
    return -1;
  }
  /**
   * Returns true if nothing is between the centres of two cells. If `digs`, blocks that can be shot away don't count.
   */
  sees(x0: number, y0: number, x1: number, y1: number, digs = false): boolean {
    const steps = Math.ceil(Math.hypot(x1 - x0, y1 - y0) * 4);
    for (let i = 1; i < steps; i++) {
      const x = Math.round(x0 + ((x1 - x0) * i) / steps);
      const y = Math.round(y0 + ((y1 - y0) * i) / steps);
      const cell = this.#at(x, y);
      if (cell !== FREE && !(digs && cell === SOFT) && (x !== x1 || y !== y1)) return false;
    }
    return true;
  }

  /** Returns a map as text: "+" is a cell that can be reached; `marks` has characters for other cells. */
  draw(ways: Ways, marks: ReadonlyMap<string, string>): string {
    const at = (x: number, y: number): string =>
      marks.get(`${x} ${y}`) ?? (ways.cost(x, y) < NOWHERE ? '+' : './w#~'[this.#at(x, y)]!);
    const rows = Array.from({ length: this.rows }, (_, y) =>
      Array.from({ length: this.columns }, (_, x) => at(x, y)).join(''),
    );
    const first = rows.findIndex((row) => /[^.]/.test(row));
    return rows
      .map((row, y) => `${String(y).padStart(4)}|${row}`)
      .slice(first)
      .join('\n');
  }
  /**
   * Finds the ways from a cell to all others. If `digs`, they may lead through blocks that can be shot away. `failed`:
   * the names of steps to avoid, as given by `nameOf`.
   */
  waysFrom(x: number, y: number, digs: boolean, failed: ReadonlySet<string>): Ways {
    const { columns, rows } = this;
    const cellOf = (place: number): [x: number, y: number] => [place % columns, Math.floor(place / columns)];
    const costs = new Float32Array(columns * rows).fill(NOWHERE);
    const from = new Int32Array(columns * rows).fill(-1);
    const jumped = new Uint8Array(columns * rows);
    const done = new Uint8Array(columns * rows);
    const buckets: number[][] = [[y * columns + x]];
    const places: { x: number; y: number }[] = [];
    costs[y * columns + x] = 0;
    const reach = (source: number, x1: number, y1: number, cost: number, rise: number): void => {
      const to = y1 * columns + x1;
      const total = costs[source]! + cost + this.#risks[to]!;
      const [fromX, fromY] = cellOf(source);
      if (total >= costs[to]! || failed.has(nameOf({ fromX, fromY, x: x1, y: y1 }))) return;
      costs[to] = total;
      from[to] = source;
      jumped[to] = rise;
      const bucket = Math.ceil(total);
      buckets[bucket] ??= [];
      buckets[bucket].push(to);
    };
    for (let cost = 0; cost < buckets.length; cost++)
      for (const place of buckets[cost] ?? []) {
        if (done[place]) continue;
        done[place] = 1;
        const [px, py] = cellOf(place);
        places.push({ x: px, y: py });
        this.#steps(px, py, digs, (x1, y1, price, rise) => reach(place, x1, y1, price, rise));
      }
    return {
      places,
      cost: (x1, y1) => costs[y1 * columns + x1] ?? NOWHERE,
      to: (x1, y1) => {
        const steps: Step[] = [];
        for (let at = y1 * columns + x1; (from[at] ?? -1) >= 0; at = from[at]!)
          steps.unshift(this.#stepBetween(cellOf(from[at]!), cellOf(at), jumped[at]!));
        return steps;
      },
    };
  }
  /** Returns the step from one cell to another. `jump` is its height, with the flags `HOOK_RIGHT` and `HOOK_LEFT`. */
  #stepBetween([fromX, fromY]: readonly [number, number], [x, y]: readonly [number, number], jump: number): Step {
    if (jump >= HOOK_RIGHT)
      return { x, y, fromX, fromY, jumps: true, obstacles: [], via: fromX + (jump >= HOOK_LEFT ? -1 : 1) };
    const side = Math.sign(x - fromX);
    const next = fromX + side;
    const rows = Array.from({ length: Math.max(fromY - y, 0) }, (_, i) => fromY - i);
    const overhangs =
      jump > 0 && this.#isPassable(next, fromY, false) && rows.some((row) => !this.#isPassable(next, row, false));
    const way: [number, number][] = [];
    for (let row = fromY - 1; row >= fromY - jump; row--) way.push([fromX, row]);
    if (jump) for (let column = next; column !== x + side && side; column += side) way.push([column, fromY - jump]);
    way.push([x, y]);
    const obstacles = way.filter(([column, row]) => this.#at(column, row) === SOFT);
    return { x, y, fromX, fromY, jumps: jump > 0, obstacles, via: overhangs ? fromX : null };
  }
  /** Calls `go` for each cell that can be reached from this one in a single step. */
  #steps(x: number, y: number, digs: boolean, go: (x: number, y: number, cost: number, rise: number) => void): void {
    const price = (x1: number, y1: number): number => (this.#at(x1, y1) === SOFT ? DIG : 0);
    const land = (x1: number, y1: number, cost: number, rise: number): void => {
      const floor = price(x1, y1) ? y1 : this.floorBelow(x1, y1);
      if (floor >= 0) go(x1, floor, cost + Math.max(floor - y1 - 1, 0) / 4, rise);
    };
    if (digs && this.#at(x, y + 1) === SOFT) go(x, y + 1, DIG, 0);
    for (const side of [-1, 1]) {
      const next = x + side;
      if (this.#isPassable(next, y, digs)) land(next, y, 1 + price(next, y), 0);
      if (this.#at(x, y) === SLOPE && this.#isPassable(next, y - 1, false)) land(next, y - 1, 1, 0);
      for (let rise = 1; rise <= JUMP && this.#isPassable(next, y, false); rise++) {
        if (!this.#isPassable(next, y - rise, false)) break;
        if (this.stands(x, y - rise)) go(x, y - rise, HOOK + rise, rise + (side > 0 ? HOOK_RIGHT : HOOK_LEFT));
      }
      let cost = 2;
      for (let rise = 1; rise <= JUMP; rise++) {
        if (!this.#isPassable(x, y - rise, digs)) break;
        cost += 0.5 + price(x, y - rise);
        let further = cost;
        for (let way = 1; way <= REACH[rise]!; way++) {
          const x1 = x + way * side;
          if (!this.#isPassable(x1, y - rise, digs)) break;
          further += 1.5 + price(x1, y - rise);
          land(x1, y - rise, further, rise);
        }
      }
    }
  }
}
