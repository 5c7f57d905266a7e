import { define } from '../../../kernel/asc';
import type { Context2D } from '../renderer/Context2D';
import { DisplayObjectInternal } from './DisplayObjectInternal';

export class ShapeInternal extends DisplayObjectInternal {
  /** Sets no matrix, because `drawGraphics` sets one for each drawing. */
  override __updateContext(ctx: Context2D): void {
    this.__updateContextColor(ctx);
  }
  static {
    define(this, 'flash.__native.display::ShapeInternal', { plain: true });
  }
}
