// Explosions are shown as rows of pictures. As drawings they would be drawn in the very frames that have no time for it.
import type { int } from '../../kernel/asc';
import type { Bitmap, MovieClip } from '../../playerglobal/flash';
import { chance } from '../chance';
import { make } from '../symbols/make';
import { BuildingDestructorMain as Battle } from './BuildingDestructorMain';
import { ClipPreRenderer, type FrameRecord, showFrame } from './ClipPreRenderer';

const KINDS = 4;
/** Twice as large as it is drawn. */
const SIZE = 2;
/** Nobody looks closely at what is gone so soon: they take a quarter of the memory. */
const SHARPEST = 1.5;

const pictures: FrameRecord[][] = [];
/** Takes them, one with each step. Each kind scatters other pieces. */
export function* prepareExplosions(): Generator<void> {
  for (let kind = 0; kind < KINDS; kind++) {
    const clip = make<MovieClip>('ExplosionAnim');
    const row: FrameRecord[] = [];
    for (let frame = 1; frame < clip.totalFrames; frame++) {
      clip.gotoAndStop(frame);
      row.push(ClipPreRenderer.preRenderAFrame(clip, SIZE, SHARPEST));
      yield;
    }
    pictures.push(row);
  }
}

interface Explosion {
  readonly bitmap: Bitmap;
  readonly row: readonly FrameRecord[];
  readonly x: number;
  readonly y: number;
  readonly scale: number;
  frame: int;
}
let explosions: Explosion[] = [];

export function showExplosion(x: number, y: number, scale: number): void {
  const row = pictures[chance.below(KINDS)];
  const [first] = row ?? [];
  if (!row || !first) return;
  const explosion = { bitmap: showFrame(first), row, x, y, scale, frame: 0 };
  explosion.bitmap.scaleX *= scale;
  explosion.bitmap.scaleY *= scale;
  Battle.explosionContainer?.addChild(explosion.bitmap);
  explosions.push(explosion);
  showNext(explosion);
}
/** False: that was all. */
function showNext(explosion: Explosion): boolean {
  const { bitmap, row, x, y, scale } = explosion;
  const picture = row[explosion.frame++];
  if (!picture) {
    bitmap.parent?.removeChild(bitmap);
    return false;
  }
  bitmap.bitmapData = picture.bitmapData;
  bitmap.smoothing = true;
  bitmap.x = x + picture.x * scale;
  bitmap.y = y + picture.y * scale;
  return true;
}
/** Once a frame. */
export function updateExplosions(): void {
  if (explosions.length) explosions = explosions.filter(showNext);
}
export function forgetExplosions(): void {
  explosions = [];
}
