/*
 * Allocates level 0 on construction, through the inherited `init`, and tells samplers not to use
 * mipmaps, so the smaller levels are not needed for drawing.
 */
import { define, type int } from '../../../kernel/asc';
import type { WContext3D } from './WContext3D';
import { WTexture } from './WTexture';

/** A texture of any size, without mipmaps. */
export class WRectangleTexture extends WTexture {
  constructor(context: WContext3D, width: int, height: int) {
    super(context, width, height);
    this.init();
  }
  override get __hasMipmaps(): boolean {
    return false;
  }
  static {
    define(this, 'flash.__native.renderer3D.textures::WRectangleTexture', { plain: true });
  }
}
