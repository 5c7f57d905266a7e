// Draws the map of the level that the loading screen shows, while the level is built.
import { Bitmap, BitmapData, Matrix, type MovieClip } from '../../playerglobal/flash';
import { Battle } from '../battlefield/battleState';
import type { FrameRecord } from '../battlefield/ClipPreRenderer';
import { type ClipName, make } from '../general/make';
import { screen } from '../general/screen';

/** The size of the map in pixels. */
const WIDTH = 422;
const HEIGHT = 94;
/** The map shows only the lower two thirds of the level. This is the height of the missing part, in pixels of the map. */
const TOP = 47;
/** The scale of blocks on the map. They are a little enlarged, so that no gaps show between them. */
const BLOCK_SCALE = 1.1;

/** Null until a loading screen has shown the map. All battles use the same bitmap. */
let map: Bitmap | null = null;
// pixels of the map for each pixel of the level
const scaleX = (): number => WIDTH / Battle.MAPPIXELWIDTH;
const scaleY = (): number => (1.5 * HEIGHT) / Battle.MAPPIXELHEIGHT;
/** The result of `placeOnMap`, which is reused for all drawings. */
const onMap = new Matrix();

/** Adds an empty map of the current level to the loading screen. */
export function openLoadingMap(): void {
  const holder = screen.battleScreen.pleaseWaitMessage.genScreen?.miniMap?.dynamicObjects;
  if (!holder) return;
  map ??= new Bitmap(new BitmapData(WIDTH, HEIGHT, true, 0));
  map.bitmapData?.fillRect(map.bitmapData.rect, 0);
  holder.addChild(map);
}
function placeOnMap(x: number, y: number, width: number, height: number): Matrix {
  onMap.a = width;
  onMap.d = height;
  onMap.tx = x * scaleX();
  onMap.ty = y * scaleY() - TOP;
  return onMap;
}
const draw = (source: MovieClip | BitmapData, matrix: Matrix): void =>
  map?.bitmapData?.draw(source, matrix, null, null, null, true);
export const drawOnMap = (clip: MovieClip, x: number, y: number): void =>
  draw(clip, placeOnMap(x, y, scaleX(), scaleY()));
/** Draws the cached bitmap of a block directly. That is faster than drawing a clip for each of the many blocks. */
export function drawBlockOnMap(frame: FrameRecord | null, x: number, y: number): void {
  if (!frame) return;
  const size = BLOCK_SCALE / frame.scale;
  const left = x + BLOCK_SCALE * frame.x;
  const top = y + BLOCK_SCALE * frame.y;
  draw(frame.bitmapData, placeOnMap(left, top, size * scaleX(), size * scaleY()));
}
export function markOnMap(symbol: ClipName, x: number, y: number): void {
  if (map) draw(make(symbol), placeOnMap(x, y, 1, 1));
}
