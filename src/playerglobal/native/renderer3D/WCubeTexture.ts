/*
 * Uploads pixels to a square cube texture, one face and one mip level per call. Byte arrays and
 * bitmaps are first turned into typed arrays, so all uploads end in the same method, which checks
 * the arguments, calls `init` and passes the data on to `uploadLevel`.
 */
import { define, type int, type uint } from '../../../kernel/asc';
import { IllegalOperationError } from '../../errors/errors';
import type { ByteArray } from '../../utils/ByteArray';
import { fitPixels, type Pixmap } from './Pixmap';
import type { WContext3D } from './WContext3D';
import { WTextureBase } from './WTextureBase';

const FACES = 6; // in this order: +x (right), -x (left), +y (top), -y (bottom), +z (back), -z (front)

export class WCubeTexture extends WTextureBase {
  constructor(context: WContext3D, size: int) {
    const { TEXTURE_CUBE_MAP, TEXTURE_CUBE_MAP_POSITIVE_X } = context.__gl;
    const faces = Array.from({ length: FACES }, (_, i) => TEXTURE_CUBE_MAP_POSITIVE_X + i);
    super(context, TEXTURE_CUBE_MAP, faces, size, size);
  }
  uploadFromTypedArray(data: Uint8Array | null, side: int, level: int = 0): void {
    // Levels below 1x1 are ignored: with width 4, level 2 gives 1, but level 3 gives 0. Such calls
    // return before the side is checked, so even a wrong side doesn't throw here.
    if (!data || !(this.__width >> level)) return;
    if (!(side >= 0 && side < FACES)) throw new IllegalOperationError();
    this.init();
    this.uploadLevel(level, data, side);
  }
  uploadFromByteArray(bytes: ByteArray | null, offset: uint, side: int, level: int = 0): void {
    if (bytes) this.uploadFromTypedArray(bytes.__bytes.subarray(offset), side, level);
  }
  uploadFromBitmapData(bitmap: Pixmap | null, side: int, level: int = 0): void {
    const size = Math.max(this.__width >> level, 1);
    if (bitmap) this.uploadFromTypedArray(fitPixels(bitmap, size, size), side, level);
  }
  static {
    define(this, 'flash.__native.renderer3D.textures::WCubeTexture', { plain: true });
  }
}
