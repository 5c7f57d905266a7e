import type { WebGLContext2D } from '../../../contracts/context2d';
import { define } from '../../../kernel/asc';
import { DisplayObjectInternal } from './DisplayObjectInternal';

export class ShapeInternal extends DisplayObjectInternal {
  /** The context places a drawing by itself. */
  override __updateContext(ctx: WebGLContext2D): void {
    this.__updateContextColor(ctx);
  }
  override __draw(ctx: WebGLContext2D, smoothing: boolean): void {
    const isSmooth = this.__isSmooth(smoothing);
    if (this._cache && !this._cacheCreating) this.__drawCache(ctx, isSmooth);
    else this.__drawGraphics(ctx, isSmooth);
  }
  static {
    define(this, 'flash.__native.display::ShapeInternal', { plain: true });
  }
}
