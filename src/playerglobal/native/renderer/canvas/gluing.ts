// Where two fills touch, both are half transparent along the common edge, so the background shines through. To hide it,
// the later fill is drawn a little larger, over the edge of the earlier one.

import type { Matrix } from '../../../geom/Matrix';
import { Bounds } from '../../utils/Bounds';
import { type BeginFill, beginsFill, type Command, isSegment, Opcode } from '../commands';
import { FAINTEST } from '../Drawing';
import { extendBySegment } from '../segmentBounds';

/** By how much fills that touch are extended, and under which conditions. All values are in canvas pixels. */
export const PixelGluing = {
  distance: 0.095, // edges that are less than twice this many pixels apart count as touching
  overlap: 0.8, // how many pixels an opaque fill is extended over the edge of an earlier one
  // how far a fill is extended under a later one at a slanted edge, so that it fully covers all pixels there
  seam: Math.SQRT2,
  minSize: 8, // fills that are narrower or lower than this many pixels aren't enlarged in that direction
} as const;
/**
 * In drawings with more fills than this, none is enlarged. Each fill is compared with all earlier ones, which would
 * take too long.
 */
const MOST_FILLS = 512;
const MOST_COMMANDS = 20 * MOST_FILLS;

/** Returns the highest alpha of a fill. */
export function opacityOf(fill: BeginFill): number {
  if (fill.opcode === Opcode.BEGIN_FILL) return fill.alpha;
  if (fill.opcode === Opcode.BEGIN_BITMAP_FILL) return 1;
  return Math.max(0, ...fill.alphas);
}

/** The bounds of a fill, without its lines. */
class Fill extends Bounds {
  constructor(
    readonly command: BeginFill,
    readonly opacity: number,
  ) {
    super();
  }
}
/** Enlarges a fill. Applied to its points before all other transforms: x' = a·x + tx, y' = d·y + ty. */
export interface Stretch {
  readonly a: number;
  readonly d: number;
  readonly tx: number;
  readonly ty: number;
}

/**
 * Returns how to enlarge fills that touch earlier ones, so that the background doesn't shine through between them. The
 * keys are the commands that begin the fills.
 */
export function glue(commands: readonly Command[], matrix: Matrix, asMask: boolean): ReadonlyMap<BeginFill, Stretch> {
  const stretches = new Map<BeginFill, Stretch>();
  if (commands.length > MOST_COMMANDS) return stretches;
  const fills = readFills(commands, asMask);
  if (fills.length > MOST_FILLS) return stretches;
  const pixelX = 1 / matrix.__getAbsoluteScaleX();
  const pixelY = 1 / matrix.__getAbsoluteScaleY();
  const nearX = 2 * PixelGluing.distance * pixelX;
  const nearY = 2 * PixelGluing.distance * pixelY;
  const earlier: Fill[] = [];
  for (const fill of fills) {
    const { xMin, yMin, xMax, yMax, width, height } = fill;
    if (2 * width <= nearX || 2 * height <= nearY) continue;
    // on each side: the tiny gap to the first fill that counts as touching this one; undefined if there is none
    let left: number | undefined;
    let right: number | undefined;
    let top: number | undefined;
    let bottom: number | undefined;
    for (const e of earlier) {
      if (yMin < e.yMax + nearY && e.yMin < yMax + nearY) {
        if (Math.abs(xMin - e.xMax) < nearX) left ??= xMin - e.xMax;
        if (Math.abs(e.xMin - xMax) < nearX) right ??= e.xMin - xMax;
      }
      if (xMin < e.xMax + nearX && e.xMin < xMax + nearX) {
        if (Math.abs(yMin - e.yMax) < nearY) top ??= yMin - e.yMax;
        if (Math.abs(e.yMin - yMax) < nearY) bottom ??= e.yMin - yMax;
      }
    }
    earlier.push(fill);
    const [a, tx] = stretch(xMin, width, left, right, pixelX, fill.opacity);
    const [d, ty] = stretch(yMin, height, top, bottom, pixelY, fill.opacity);
    if (a !== 1 || d !== 1) stretches.set(fill.command, { a, d, tx, ty });
  }
  return stretches;
}

/** Returns the scale and shift along one axis that close the gaps to the adjacent fills and cover their edges. */
function stretch(
  start: number,
  size: number,
  before: number | undefined,
  after: number | undefined,
  pixel: number,
  opacity: number,
): [scale: number, shift: number] {
  if (size < PixelGluing.minSize * pixel) return [1, 0];
  const reach = PixelGluing.overlap * pixel * opacity;
  const out = before === undefined ? 0 : before + reach;
  const scale = 1 + (out + (after === undefined ? 0 : after + reach)) / size;
  return [scale, start * (1 - scale) - out];
}

/** Returns the bounds of each visible fill. `asMask`: true to include transparent fills, too, as masks do. */
function readFills(commands: readonly Command[], asMask: boolean): Fill[] {
  const fills: Fill[] = [];
  let fill: Fill | null = null;
  for (const command of commands) {
    if (beginsFill(command)) {
      const opacity = asMask ? 1 : opacityOf(command);
      fill = opacity < FAINTEST ? null : new Fill(command, opacity);
      if (fill) fills.push(fill);
    } else if (command.opcode === Opcode.END_FILL) fill = null;
    else if (fill && isSegment(command)) {
      fill.extendByPoint(command.from.x, command.from.y);
      extendBySegment(fill, command, 0);
    }
  }
  return fills;
}
