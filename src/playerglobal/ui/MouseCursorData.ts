import { define } from '../../kernel/asc';
import type { BitmapData } from '../display/BitmapData';
import type { Point } from '../geom/Point';
import { vectorOf } from '../vec/Vector';

/** A cursor that a program defines by pictures. Animations aren't supported: only the first picture is shown. */
export class MouseCursorData {
  data = new (vectorOf<BitmapData>('flash.display::BitmapData'))();
  frameRate = 0;
  hotSpot: Point | null = null;
  /** The picture as a base64 text. Null until the cursor is registered. */
  base64: string | null = null;
  static {
    define(this, 'flash.ui::MouseCursorData', { final: true });
  }
}
