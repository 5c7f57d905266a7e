import type { WTexture } from '../renderer3D/WTexture';
import { isIdle } from '../utils/isIdle';
import { BitmapStore } from './BitmapStore';

/** The pictures that have a texture. */
const withTexture = new Set<FilmPicture>();

/**
 * A picture of a film. It never changes: objects of the film show copies of it. Its texture is released while nothing
 * uses it, and made again when it is needed.
 */
export class FilmPicture extends BitmapStore {
  override __createTexture(whole = false): WTexture | null {
    withTexture.add(this);
    return super.__createTexture(whole);
  }
}
export function releaseIdlePictures(): void {
  for (const picture of withTexture) {
    if (!isIdle(picture._usedInFrame)) continue;
    picture.__releaseTexture();
    withTexture.delete(picture);
  }
}
