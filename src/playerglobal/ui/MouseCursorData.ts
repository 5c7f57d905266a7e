import { define } from '../../kernel/asc';
import type { BitmapData } from '../display/BitmapData';
import type { Point } from '../geom/Point';
import { vectorOf } from '../vec/Vector';

/** A custom cursor. Only its first picture is shown. */
export class MouseCursorData {
  data = new (vectorOf<BitmapData>('flash.display::BitmapData'))();
  frameRate = 0;
  hotSpot: Point | null = null;
  /** The picture as base64 text; set when the cursor is registered. */
  base64: string | null = null;
  static {
    define(this, 'flash.ui::MouseCursorData', { final: true });
  }
}
