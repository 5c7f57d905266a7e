import { SystemBitmapData } from '../../../src/playerglobal/native/display/SystemBitmapData';
import { BitmapKind } from '../../../src/playerglobal/native/renderer/bitmaps';
import type { WTexture } from '../../../src/playerglobal/native/renderer3D/WTexture';
import { NullTexture } from './device';

/**
 * A bitmap for tests without a GPU. It has real pixels, but its texture only counts uploads. Unlike real bitmaps, it
 * keeps its size after `dispose`.
 */
export class FakeBitmap extends SystemBitmapData {
  readonly texture = new NullTexture(this.__textureSide(this._width), this.__textureSide(this._height));
  constructor(width: number, height: number, transparent = true, fillColor = 0xffffffff) {
    super(BitmapKind.DISPLAY, width, height, transparent, fillColor);
  }
  override dispose(): void {
    this._invalid = true;
  }
  override __getTexture(): WTexture | null {
    return this._invalid ? null : (this.texture as unknown as WTexture);
  }
  override __fromGraphics(..._: Parameters<SystemBitmapData['__fromGraphics']>): this {
    return this;
  }
  override *__fromGraphicsInPieces(...[graphics, matrix]: Parameters<SystemBitmapData['__fromGraphicsInPieces']>) {
    yield;
    this.__fromGraphics(graphics, matrix, false, true);
  }
}
