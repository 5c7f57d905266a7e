import { define, type int, type uint } from '../../../kernel/asc';
import type { ByteArray } from '../../utils/ByteArray';
import { ModuleCPP } from '../codec/ModuleCPP';
import { fitPixels, type Pixmap } from './Pixmap';
import type { WContext3D } from './WContext3D';
import { WTextureBase } from './WTextureBase';

/**
 * The maximum number of canvas pixels that are uploaded in one call. For larger uploads, browsers allocate new memory
 * each time, which takes several times as long as the upload.
 */
const PIXELS_AT_ONCE = 65536;

/**
 * A 2D texture. If it was taken from the texture cache, it still has the pixels of its previous owner, so all of it
 * must be cleared or overwritten.
 */
export class WTexture extends WTextureBase {
  /** True if the texture was filled from an element of the page. Such textures are not kept for reuse. */
  __fromDOMElement = false;
  constructor(context: WContext3D, width: int, height: int) {
    const { TEXTURE_2D } = context.__gl;
    super(context, TEXTURE_2D, [TEXTURE_2D], width, height);
  }
  /** Replaces a whole mipmap level. `data`: pixels that are premultiplied already; if null, nothing happens. */
  uploadFromTypedArray(data: Uint8Array | null, level: int = 0): void {
    if (data) this.uploadLevel(level, data);
  }
  uploadFromByteArray(bytes: ByteArray | null, offset: uint, level: int = 0): void {
    if (bytes) this.uploadFromTypedArray(bytes.__bytes.subarray(offset), level);
  }
  /** Replaces a part of a mipmap level. A width or height of -1 means that of the whole level. */
  fragmentUploadFromTypedArray(
    data: Uint8Array | null,
    x: int = 0,
    y: int = 0,
    width: int = -1,
    height: int = -1,
    level: int = 0,
    premultiply: boolean = false,
  ): void {
    if (data) this.uploadPart(data, x, y, width, height, level, premultiply);
  }
  uploadFromCppMemory(address: uint, byteLength: uint): void {
    this.uploadFromTypedArray(heapBytes(address, byteLength));
  }
  fragmentUploadFromCPPMemory(
    address: uint,
    byteLength: uint,
    x?: int,
    y?: int,
    width?: int,
    height?: int,
    level?: int,
    premultiply?: boolean,
  ): void {
    this.fragmentUploadFromTypedArray(heapBytes(address, byteLength), x, y, width, height, level, premultiply);
  }
  /**
   * Copies the upper `rows` rows of the canvas; the rest of the texture becomes transparent. If the canvas doesn't have
   * the texture's size, it is resized first, which clears it.
   */
  uploadFromElement(element: HTMLCanvasElement, rows: int = this.__height): void {
    if (element.width !== this.__width) element.width = this.__width;
    if (element.height !== this.__height) element.height = this.__height;
    this.__uploadCorner(element, rows);
  }
  /** Copies a smaller canvas to the top left corner of the texture. The rest becomes transparent. */
  __uploadCorner(canvas: HTMLCanvasElement, rows?: int): void {
    this.clear();
    this.uploadCanvas(canvas, 0, rows);
  }
  /**
   * Copies the upper `rows` rows of the canvas to the left edge of the texture, from its row `y` on. In WebGL 1, all
   * rows are copied.
   */
  uploadCanvas(canvas: HTMLCanvasElement, y: int, rows: int = canvas.height): void {
    const { __gl: gl, __textureTarget: target } = this;
    this.init();
    this.prepareUpload(0, true);
    this.__fromDOMElement = true;
    if (!('UNPACK_SKIP_ROWS' in gl)) {
      gl.texSubImage2D(target, 0, 0, y, gl.RGBA, gl.UNSIGNED_BYTE, canvas);
      return;
    }
    const { width } = canvas;
    const step = Math.ceil(PIXELS_AT_ONCE / width);
    for (let row = 0; row < rows; row += step) {
      gl.pixelStorei(gl.UNPACK_SKIP_ROWS, row);
      gl.texSubImage2D(target, 0, 0, y + row, width, Math.min(step, rows - row), gl.RGBA, gl.UNSIGNED_BYTE, canvas);
    }
    gl.pixelStorei(gl.UNPACK_SKIP_ROWS, 0);
  }
  /** Makes the texture transparent and discards its smaller mipmap levels. */
  clear(): void {
    this.uploadLevel(0, null);
    this.invalidateLevels();
  }
  /**
   * Uploads a whole mipmap level in a compressed format of the GPU. `extension`: the end of the WebGL extension's name.
   * `format`: the name of its constant for the format. Returns false if the extension isn't supported.
   */
  uploadCompressedLevel(data: Uint8Array, level: int, extension: string, format: string): boolean {
    const { __gl: gl, __width, __height } = this;
    const name = `WEBGL_compressed_texture_${extension}`;
    const formats = gl.getExtension(name) ?? gl.getExtension(`WEBKIT_${name}`);
    if (!formats) return false;
    const [width, height] = [Math.max(__width >> level, 1), Math.max(__height >> level, 1)];
    this.prepareUpload(level, false, true);
    gl.compressedTexImage2D(this.__textureTarget, level, formats[format], width, height, 0, data);
    return true;
  }
  /** Copies a part of the render target to the top left corner of this texture. */
  copyFromTarget(x: int, y: int, width: int, height: int): void {
    this.init();
    this.prepareUpload(0, false);
    this.__gl.copyTexSubImage2D(this.__textureTarget, 0, 0, 0, x, y, width, height);
  }
  /** Replaces a mipmap level with a bitmap. If the bitmap has another size, it is cropped or padded. */
  uploadFromBitmapData(bitmap: Pixmap | null, level: int = 0): void {
    if (!bitmap) return;
    const width = Math.max(this.__width >> level, 1);
    const height = Math.max(this.__height >> level, 1);
    this.uploadFromTypedArray(fitPixels(bitmap, width, height), level);
  }
  static {
    define(this, 'flash.__native.renderer3D.textures::WTexture', { plain: true });
  }
}

const heapBytes = (address: uint, byteLength: uint): Uint8Array =>
  ModuleCPP.HEAPU8.subarray(address, address + byteLength);
