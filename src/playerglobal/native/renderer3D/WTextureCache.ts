import { define, type int } from '../../../kernel/asc';
import type { WContext3D } from './WContext3D';
import type { WTexture } from './WTexture';

const BYTES_PER_PIXEL = 4;
const bytesOf = (texture: WTexture): int => texture.__width * texture.__height * BYTES_PER_PIXEL;

/** Keeps unused textures, so that new bitmaps of the same size can reuse them. */
export class WTextureCache {
  static readonly MAX_BYTES = 128 * 1024 * 1024;
  /** A texture may be deleted after it has been unused for this many seconds. */
  static readonly UNUSED_TIME = 5;
  /** The unused textures by size (see `keyOf`). */
  private readonly textures = new Map<int, WTexture[]>();
  /** The bytes that the unused textures occupy. */
  vramUsed = 0;
  constructor(private readonly context: WContext3D) {}

  /** Adds an unused texture. Returns false if the cache refuses it: then the caller must dispose of it. */
  pushTexture(texture: WTexture): boolean {
    if (texture.__fromDOMElement) return false;
    const key = keyOf(texture.__width, texture.__height);
    const list = this.textures.get(key);
    if (!list) this.textures.set(key, [texture]);
    else if (list.includes(texture)) return true;
    else list.push(texture);
    this.vramUsed += bytesOf(texture);
    if (this.vramUsed > WTextureCache.MAX_BYTES) this.clearUnused();
    return true;
  }
  /** Returns a texture that wasn't used in this frame, or null. It still has the pixels of its previous owner. */
  popTexture(width: int, height: int, optimizeForRenderToTexture: boolean, streamingLevels: int = 0): WTexture | null {
    const list = this.textures.get(keyOf(width, height));
    if (!list) return null;
    const frame = this.context.__frameNumber;
    for (let i = 0; i < list.length; i++) {
      const texture = list[i] as WTexture;
      if (
        texture.__lastFrame < frame &&
        texture.__optimizeForRenderToTexture === optimizeForRenderToTexture &&
        texture.__streamingLevels === streamingLevels
      )
        return this.take(list, i);
    }
    return null;
  }
  /** Deletes textures that have been unused for `UNUSED_TIME`, small ones first, until half of `MAX_BYTES` is free. */
  clearUnused(): void {
    const oldest = this.context.__frameNumber - WTextureCache.UNUSED_TIME * this.context.__frameRate;
    for (const key of [...this.textures.keys()].sort((a, b) => a - b)) {
      const list = this.textures.get(key) as WTexture[];
      for (let i = 0; i < list.length; ) {
        if (this.vramUsed < WTextureCache.MAX_BYTES / 2) return;
        if ((list[i] as WTexture).__lastFrame < oldest) this.take(list, i).dispose();
        else i++;
      }
    }
  }
  private take(list: WTexture[], index: int): WTexture {
    const texture = list[index] as WTexture;
    const last = list.pop() as WTexture;
    if (last !== texture) list[index] = last;
    this.vramUsed -= bytesOf(texture);
    return texture;
  }
  static {
    define(this, 'flash.__native.renderer3D.textures::WTextureCache', { plain: true });
  }
}

const keyOf = (width: int, height: int): int => (width << 16) | height;
