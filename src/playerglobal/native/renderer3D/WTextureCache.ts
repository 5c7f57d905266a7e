import { define, type int } from '../../../kernel/asc';
import { current } from '../now';
import { isIdle } from '../utils/isIdle';
import type { WTexture } from './WTexture';

const BYTES_PER_PIXEL = 4;
const bytesOf = (texture: WTexture): int => texture.__width * texture.__height * BYTES_PER_PIXEL;
const keyOf = (width: int, height: int): int => (width << 16) | height;

interface Unused {
  readonly texture: WTexture;
  readonly sinceFrame: int;
}
/** Keeps unused textures for a short time, so that new bitmaps of the same size can reuse them. */
export class WTextureCache {
  static readonly MAX_BYTES = 128 * 1024 * 1024;
  /** The unused textures by size (see `keyOf`), the latest ones last. */
  private readonly textures = new Map<int, Unused[]>();
  /** The bytes that the unused textures occupy. */
  vramUsed = 0;

  /** Adds an unused texture, or deletes it if the cache is full. */
  pushTexture(texture: WTexture): void {
    if (texture.__fromDOMElement || this.vramUsed + bytesOf(texture) > WTextureCache.MAX_BYTES) {
      texture.dispose();
      return;
    }
    const key = keyOf(texture.__width, texture.__height);
    const unused = { texture, sinceFrame: current.frame };
    const list = this.textures.get(key);
    if (list) list.push(unused);
    else this.textures.set(key, [unused]);
    this.vramUsed += bytesOf(texture);
  }
  /** Returns a texture of this size, or null. It still has the pixels of its previous owner. */
  popTexture(width: int, height: int): WTexture | null {
    const texture = this.textures.get(keyOf(width, height))?.pop()?.texture;
    if (!texture) return null;
    this.vramUsed -= bytesOf(texture);
    return texture;
  }
  /** Deletes textures that haven't been reused for a while. */
  clearUnused(): void {
    for (const list of this.textures.values())
      while (list[0] && isIdle(list[0].sinceFrame)) {
        const { texture } = list.shift()!;
        this.vramUsed -= bytesOf(texture);
        texture.dispose();
      }
  }
  static {
    define(this, 'flash.__native.renderer3D.textures::WTextureCache', { plain: true });
  }
}
