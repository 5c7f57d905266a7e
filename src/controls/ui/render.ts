// Looks are drawn as pixels, once for each layout: a press then only changes the bitmap that is shown.
import { BitmapData } from '../../playerglobal/display/BitmapData';
import type { DisplayObject } from '../../playerglobal/display/DisplayObject';
import { Sprite } from '../../playerglobal/display/Sprite';
import { Matrix } from '../../playerglobal/geom/Matrix';
import { Capabilities } from '../../playerglobal/system/Capabilities';

export interface Render {
  readonly bitmapData: BitmapData;
  /** Puts it where the picture stands in its component. */
  readonly matrix: Matrix;
}

/** Never on the stage. */
const easel = new Sprite();

/** As sharp as the screen, whose pixels are smaller than the stage's. */
export function render(picture: DisplayObject, scale: number): Render {
  const ratio = Capabilities.pixelAspectRatio;
  const k = scale * ratio;
  easel.addChild(picture);
  const bounds = picture.getBounds(easel);
  const x = Math.floor(bounds.x * k);
  const y = Math.floor(bounds.y * k);
  const width = Math.max(Math.ceil(bounds.right * k) - x, 1);
  const height = Math.max(Math.ceil(bounds.bottom * k) - y, 1);
  const bitmapData = new BitmapData(width, height, true, 0);
  bitmapData.draw(easel, new Matrix(k, 0, 0, k, -x, -y), null, null, null, true);
  easel.removeChild(picture);
  return { bitmapData, matrix: new Matrix(1 / ratio, 0, 0, 1 / ratio, x / ratio, y / ratio) };
}
