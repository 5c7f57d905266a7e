import { define } from '../../../kernel/asc';
import type { WebGLContext2D } from '../renderer/WebGLContext2D';
import { DisplayObjectInternal } from './DisplayObjectInternal';

export class ShapeInternal extends DisplayObjectInternal {
  /** Sets no matrix, because `__draw` sets the matrix of the drawing or of the bitmap cache. */
  override __updateContext(ctx: WebGLContext2D): void {
    this.__updateContextColor(ctx);
  }
  static {
    define(this, 'flash.__native.display::ShapeInternal', { plain: true });
  }
}
