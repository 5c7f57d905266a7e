// Two fills that share a slanted or curved edge are both half transparent there, so the background shines through. To
// hide it, the earlier fill is extended a little beyond the edge, under the later one.

import type { int } from '../../../../kernel/asc';
import {
  type BeginFill,
  beginsFill,
  type Command,
  isSegment,
  Opcode,
  type PathCommand,
  type Segment,
} from '../commands';

/** A line or curve between two fills. */
export interface Edge {
  readonly segment: Segment;
  /** The thickness of the thinner of the two fills, in pixels of the drawing. */
  readonly thickness: number;
}

class Fill {
  readonly directions: readonly [Direction, Direction] = [
    { fill: this, sign: -1 },
    { fill: this, sign: 1 },
  ];
  private size: Size | null = null;
  /** `at`: the index of `command`. */
  constructor(
    readonly command: BeginFill,
    private readonly at: int,
  ) {}
  measure(commands: readonly Command[]): Size {
    this.size ??= sizeOf(commands, this.at);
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
 * Returns the edges that each fill shares with a later fill on the other side. The keys are the commands that begin the
 * earlier fills.
 */
export function sharedEdges(commands: readonly Command[], asMask: boolean): ReadonlyMap<BeginFill, readonly Edge[]> {
  const shared = new Map<BeginFill, Edge[]>();
  const drawn = new Map<number, Direction>();
  let fill: Fill | null = null;
  for (let i = 0; i < commands.length; i++) {
    const command = commands[i]!;
    if (beginsFill(command)) fill = asMask || isSolid(command) ? new Fill(command, i) : null;
    else if (command.opcode === Opcode.END_FILL) fill = null;
    else if (fill && isSegment(command)) {
      const { from, x, y } = command;
      const direction = fill.directions[from.x < x || (from.x === x && from.y < y) ? 1 : 0];
      const key = edgeKey(command);
      const earlier = drawn.get(key);
      drawn.set(key, direction);
      if (!earlier || earlier.fill === fill) continue;
      const one = earlier.fill.measure(commands);
      const other = fill.measure(commands);
      const areOnBothSides = earlier.sign * one.turn * direction.sign * other.turn < 0;
      if (!areOnBothSides) continue;
      const edges = shared.get(earlier.fill.command) ?? [];
      edges.push({ segment: command, thickness: Math.min(one.thickness, other.thickness) });
      shared.set(earlier.fill.command, edges);
    }
  }
  return shared;
}

/** Returns true if a fill is opaque everywhere. */
function isSolid(fill: BeginFill): boolean {
  if (fill.opcode === Opcode.BEGIN_FILL) return fill.alpha === 1;
  if (fill.opcode === Opcode.BEGIN_BITMAP_FILL) return !fill.bitmap._transparent;
  return fill.alphas.every((alpha) => alpha === 1);
}
/** Measures the fill that begins at index `at`. */
function sizeOf(commands: readonly Command[], at: int): Size {
  let area = 0; // twice the area; negative if the outline runs counter-clockwise
  let outline = 0;
  let start: PathCommand | null = null;
  let fromX = 0; // relative to `start`
  let fromY = 0;
  const addSide = ({ x: startX, y: startY }: PathCommand, x: number, y: number) => {
    const toX = x - startX;
    const toY = y - startY;
    area += fromX * toY - toX * fromY;
    outline += Math.sqrt((toX - fromX) ** 2 + (toY - fromY) ** 2);
    fromX = toX;
    fromY = toY;
  };
  for (let i = at + 1; i < commands.length; i++) {
    const command = commands[i]!;
    if (beginsFill(command) || command.opcode === Opcode.END_FILL) break;
    if (!isSegment(command)) continue;
    if (!start || command.from.opcode === Opcode.MOVE_TO) {
      start = command.from;
      fromX = fromY = 0;
    }
    if (command.opcode !== Opcode.LINE_TO) addSide(start, command.x1, command.y1);
    if (command.opcode === Opcode.CUBIC_CURVE_TO) addSide(start, command.x2, command.y2);
    addSide(start, command.x, command.y);
  }
  return { turn: Math.sign(area), thickness: outline && Math.abs(area) / outline };
}
/** Returns a hash that is the same for both directions of an edge. Different edges hardly ever get the same hash. */
function edgeKey(segment: Segment): number {
  const { x, y } = segment.from;
  let controlX = 0;
  let controlY = 0;
  if (segment.opcode !== Opcode.LINE_TO) {
    controlX = segment.x1;
    controlY = segment.y1;
  }
  if (segment.opcode === Opcode.CUBIC_CURVE_TO) {
    controlX += segment.x2;
    controlY += segment.y2;
  }
  const ends = (x + segment.x) * 7919.13 + (y + segment.y) * 104.729;
  const slope = Math.abs(x - segment.x) * 15.485863 + (x - segment.x) * (y - segment.y) * 1.299709;
  return ends + slope + controlX * 32.452843 + controlY * 49.979687;
}
