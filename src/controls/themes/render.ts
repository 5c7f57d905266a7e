// Controls are rasterised once per layout, each state to its own bitmap. A press then only exchanges bitmaps.
import { BitmapData } from '../../playerglobal/display/BitmapData';
import type { DisplayObject } from '../../playerglobal/display/DisplayObject';
import { Sprite } from '../../playerglobal/display/Sprite';
import { Matrix } from '../../playerglobal/geom/Matrix';
import { Capabilities } from '../../playerglobal/system/Capabilities';

export interface Render {
  readonly bitmapData: BitmapData;
  /** Moves and scales the bitmap to the picture's place in its component. */
  readonly matrix: Matrix;
}

/** A temporary parent for the picture that is being drawn. Never added to the stage. */
const temporaryParent = new Sprite();

/** Draws a picture to a new bitmap, in the resolution of the screen. */
export function render(picture: DisplayObject, scale: number): Render {
  const ratio = Capabilities.pixelAspectRatio;
  const k = scale * ratio;
  temporaryParent.addChild(picture);
  const bounds = picture.getBounds(temporaryParent);
  const x = Math.floor(bounds.x * k);
  const y = Math.floor(bounds.y * k);
  const width = Math.max(Math.ceil(bounds.right * k) - x, 1);
  const height = Math.max(Math.ceil(bounds.bottom * k) - y, 1);
  const bitmapData = new BitmapData(width, height, true, 0);
  bitmapData.draw(temporaryParent, new Matrix(k, 0, 0, k, -x, -y), null, null, null, true);
  temporaryParent.removeChild(picture);
  return { bitmapData, matrix: new Matrix(1 / ratio, 0, 0, 1 / ratio, x / ratio, y / ratio) };
}
