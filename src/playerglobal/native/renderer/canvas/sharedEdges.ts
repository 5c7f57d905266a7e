// Two fills that share a slanted or curved edge are both half transparent there, so the background shines through. To
// hide it, the earlier fill is extended a little beyond the edge, under the later one.

import type { int } from '../../../../kernel/asc';
import type { BitmapStore } from '../../bitmap/BitmapStore';
import { beginsFill, Command, type Drawing, type Gradient, isPath, nextCommand } from '../commands';

/** A line or curve between two fills. */
export interface Edge {
  /** The start of the edge. */
  readonly x: number;
  readonly y: number;
  /** The index of the command that draws the edge. */
  readonly at: int;
  /** The thickness of the thinner of the two fills, in pixels of the drawing. */
  readonly thickness: number;
}
type List = readonly unknown[];

class Fill {
  readonly directions: readonly [Direction, Direction] = [
    { fill: this, sign: -1 },
    { fill: this, sign: 1 },
  ];
  private size: Size | null = null;
  constructor(
    readonly at: int,
    private readonly x: number,
    private readonly y: number,
  ) {}
  measure(list: List, length: int): Size {
    this.size ??= sizeOf(list, length, this.at, this.x, this.y);
    return this.size;
  }
}
interface Size {
  /** 1 if the fill lies to the right of its edges, -1 if it lies to their left. */
  readonly turn: number;
  /** The approximate thickness: the width of a long strip with the same area and perimeter. */
  readonly thickness: number;
}
/** A fill and the direction in which it draws an edge. `sign`: 1 to the right or straight down, else -1. */
interface Direction {
  readonly fill: Fill;
  readonly sign: number;
}

/**
 * Returns the edges that each fill shares with a later fill on the other side. The keys are the indices of the commands
 * that begin the earlier fills.
 */
export function sharedEdges(graphics: Drawing, asMask: boolean): ReadonlyMap<int, readonly Edge[]> {
  const { _commands: list, _commandsLength: length } = graphics;
  const shared = new Map<int, Edge[]>();
  const drawn = new Map<number, Direction>();
  let fill: Fill | null = null;
  let x = 0;
  let y = 0;
  for (let i = 0, next = 0; i < length; i = next) {
    next = nextCommand(list, i);
    const opcode = list[i] as int;
    if (beginsFill(opcode)) fill = asMask || isSolid(list, i) ? new Fill(i, x, y) : null;
    else if (opcode === Command.END_FILL) fill = null;
    else if (isPath(opcode)) {
      const toX = list[next - 2] as number;
      const toY = list[next - 1] as number;
      if (fill && opcode !== Command.MOVE_TO) {
        const direction = fill.directions[x < toX || (x === toX && y < toY) ? 1 : 0];
        const key = edgeKey(list, i, next, x, y);
        const earlier = drawn.get(key);
        drawn.set(key, direction);
        if (earlier && earlier.fill !== fill) {
          const one = earlier.fill.measure(list, length);
          const other = fill.measure(list, length);
          if (earlier.sign * one.turn * direction.sign * other.turn < 0)
            add(shared, earlier.fill.at, { x, y, at: i, thickness: Math.min(one.thickness, other.thickness) });
        }
      }
      x = toX;
      y = toY;
    }
  }
  return shared;
}
function add(shared: Map<int, Edge[]>, fillAt: int, edge: Edge): void {
  const edges = shared.get(fillAt);
  if (edges) edges.push(edge);
  else shared.set(fillAt, [edge]);
}

/** Returns true if a fill is opaque everywhere. */
function isSolid(list: List, fillAt: int): boolean {
  if (list[fillAt] === Command.BEGIN_FILL) return list[fillAt + 2] === 1;
  if (list[fillAt] === Command.BEGIN_BITMAP_FILL) return !(list[fillAt + 1] as BitmapStore)._transparent;
  return (list[fillAt + 3] as Gradient[2]).every((alpha) => alpha === 1);
}
/** Measures the fill whose command is at index `fillAt`. `x`, `y`: the position of the pen before this command. */
function sizeOf(list: List, length: int, fillAt: int, x: number, y: number): Size {
  let area = 0; // twice the area; negative if the outline runs counter-clockwise
  let outline = 0;
  let [startX, startY, fromX, fromY] = [x, y, 0, 0];
  for (let i = nextCommand(list, fillAt), next = i; i < length; i = next) {
    next = nextCommand(list, i);
    const opcode = list[i] as int;
    if (beginsFill(opcode) || opcode === Command.END_FILL) break;
    if (!isPath(opcode)) continue;
    if (opcode === Command.MOVE_TO) {
      [startX, startY, fromX, fromY] = [list[i + 1] as number, list[i + 2] as number, 0, 0];
      continue;
    }
    for (let k = i + 1; k < next; k += 2) {
      const toX = (list[k] as number) - startX;
      const toY = (list[k + 1] as number) - startY;
      area += fromX * toY - toX * fromY;
      outline += Math.sqrt((toX - fromX) ** 2 + (toY - fromY) ** 2);
      fromX = toX;
      fromY = toY;
    }
  }
  return { turn: Math.sign(area), thickness: outline && Math.abs(area) / outline };
}
/** Returns a hash that is the same for both directions of an edge. Different edges hardly ever get the same hash. */
function edgeKey(list: List, at: int, next: int, x: number, y: number): number {
  const toX = list[next - 2] as number;
  const toY = list[next - 1] as number;
  let controlX = 0;
  let controlY = 0;
  for (let i = at + 1; i < next - 2; i += 2) {
    controlX += list[i] as number;
    controlY += list[i + 1] as number;
  }
  const ends = (x + toX) * 7919.13 + (y + toY) * 104.729;
  const slope = Math.abs(x - toX) * 15.485863 + (x - toX) * (y - toY) * 1.299709;
  return ends + slope + controlX * 32.452843 + controlY * 49.979687;
}
