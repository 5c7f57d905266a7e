// Finds drawings that waste memory: those with very large rasters, and those with only invisible fills. The
// debug mode highlights them.

import type { uint } from '../../../kernel/asc';
import { ColorTransform } from '../../geom/ColorTransform';
import type { BitmapStore } from '../bitmap/BitmapStore';
import { Opcode } from '../renderer/commands';
import type { Drawing } from '../renderer/Drawing';

/** Rasters that are wider or higher than this are highlighted, in pixels. */
const MAX_SIDE: uint = 1024;
export const TOO_LARGE_TINT = new ColorTransform(1, 1, 1, 1, 0, 0, 122);
export const isTooLarge = ({ _width, _height }: BitmapStore): boolean => _width > MAX_SIDE || _height > MAX_SIDE;

/** The largest alpha that counts as invisible: 1/255, rounded to four decimals. */
const MAX_INVISIBLE_ALPHA = 0.0039;
const isInvisible = (alpha: number): boolean => Number(alpha.toFixed(4)) <= MAX_INVISIBLE_ALPHA;
const RED = 0xff0000;
const RED_ALPHA = 0.3;

/**
 * If all fills of the drawing are invisible, returns a copy with red fills, which the debug mode shows instead.
 * Otherwise returns null.
 */
export function revealClearFills(drawing: Drawing): Drawing | null {
  const copy = drawing.copy();
  let hasFill = false;
  for (const [i, command] of copy.commands.entries()) {
    if (command.opcode === Opcode.BEGIN_BITMAP_FILL) return null;
    if (command.opcode === Opcode.BEGIN_FILL) {
      if (!isInvisible(command.alpha)) return null;
      copy.commands[i] = { ...command, color: RED, alpha: RED_ALPHA };
      hasFill = true;
    } else if (command.opcode === Opcode.BEGIN_GRADIENT_FILL) {
      const { colors, alphas } = command;
      if (!alphas.every(isInvisible)) return null;
      copy.commands[i] = { ...command, colors: colors.map(() => RED), alphas: alphas.map(() => RED_ALPHA) };
      hasFill = true;
    }
  }
  return hasFill ? copy : null;
}
