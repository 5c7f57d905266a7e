// Finds drawings that waste memory: those with very large rasters, and those with only invisible fills. The
// debug mode highlights them.

import type { uint } from '../../../kernel/asc';
import type { Graphics } from '../../display/Graphics';
import { ColorTransform } from '../../geom/ColorTransform';
import type { BitmapStore } from '../bitmap/BitmapStore';
import { Command, nextCommand } from '../renderer/commands';

/** Rasters that are wider or higher than this are highlighted, in pixels. */
const MAX_SIDE: uint = 1024;
export const TOO_LARGE_TINT = new ColorTransform(1, 1, 1, 1, 0, 0, 122);
export const isTooLarge = ({ _width, _height }: BitmapStore): boolean => _width > MAX_SIDE || _height > MAX_SIDE;

/** The largest alpha that counts as invisible: 1/255, rounded to four decimals. */
const MAX_INVISIBLE_ALPHA = 0.0039;
const isInvisible = (alpha: unknown): boolean => Number((alpha as number).toFixed(4)) <= MAX_INVISIBLE_ALPHA;
const RED = 0xff0000;
const RED_ALPHA = 0.3;

/**
 * If all fills of the drawing are invisible, returns a copy with red fills, which the debug mode shows instead.
 * Otherwise returns null.
 */
export function revealClearFills(g: Graphics): Graphics | null {
  const list = g._commands.slice(0, g._commandsLength);
  let hasFill = false;
  for (let i = 0; i < list.length; i = nextCommand(list, i)) {
    if (list[i] === Command.BEGIN_BITMAP_FILL) return null;
    if (list[i] === Command.BEGIN_FILL) {
      if (!isInvisible(list[i + 2])) return null;
      list[i + 1] = RED;
      list[i + 2] = RED_ALPHA;
      hasFill = true;
    } else if (list[i] === Command.BEGIN_GRADIENT_FILL) {
      const alphas = list[i + 3] as number[];
      if (!alphas.every(isInvisible)) return null;
      list[i + 2] = alphas.map(() => RED);
      list[i + 3] = alphas.map(() => RED_ALPHA);
      hasFill = true;
    }
  }
  return hasFill ? Object.create(g, { _commands: { value: list } }) : null;
}
