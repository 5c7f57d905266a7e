import type { BitmapData } from '../src/playerglobal/display/BitmapData';
import { Graphics } from '../src/playerglobal/display/Graphics';
import { Matrix } from '../src/playerglobal/geom/Matrix';
import type { DisplayObjectInternal } from '../src/playerglobal/native/display/DisplayObjectInternal';
import { bitmaps } from '../src/playerglobal/native/renderer/bitmaps';
import { CanvasRenderer } from '../src/playerglobal/native/renderer/canvas/CanvasRenderer';
import { bench } from '../tools/testing/bench';
import { FakeBitmap } from '../tools/testing/fakes/bitmap';
import { canvas } from '../tools/testing/fakes/canvas';

const gl = document.createElement('canvas').getContext('webgl2') as WebGL2RenderingContext;
gl.pixelStorei(gl.UNPACK_PREMULTIPLY_ALPHA_WEBGL, true);
const scratch = canvas(64, 64);
/** A raster with a texture of its own. */
class Raster extends FakeBitmap {
  private readonly gpuTexture = gl.createTexture();
  override __fromGraphics(...drawing: Parameters<BitmapData['__fromGraphics']>): this {
    scratch.clearRect(0, 0, 64, 64);
    CanvasRenderer.renderGraphics(scratch, ...drawing);
    gl.bindTexture(gl.TEXTURE_2D, this.gpuTexture);
    gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA, gl.RGBA, gl.UNSIGNED_BYTE, scratch.canvas);
    return this;
  }
  override __resize(): this {
    return this;
  }
}
bitmaps.create = () => new Raster(64, 64) as unknown as BitmapData;

const SHAPES = 1000;
let frame = 0;
interface Pen {
  moveTo(x: number, y: number): void;
  lineTo(x: number, y: number): void;
}
/** A turning star of 20 pixels. */
function star(pen: Pen, x: number, y: number): void {
  const turn = frame / 10;
  pen.moveTo(x + 20 * Math.sin(turn), y - 20 * Math.cos(turn));
  for (let i = 1; i <= 10; i++) {
    const angle = turn + (i * Math.PI) / 5;
    const radius = i % 2 ? 8 : 20;
    pen.lineTo(x + radius * Math.sin(angle), y - radius * Math.cos(angle));
  }
}

const drawings = Array.from({ length: SHAPES }, () => new Graphics());
const object = {} as DisplayObjectInternal;
const matrix = new Matrix();
const pixel = new Uint8Array(4);
const page = canvas(1280, 720);
bench(
  '1,000 vector shapes that change every frame',
  {
    drawings() {
      frame++;
      drawings.forEach((g, i) => {
        g.clear();
        g.beginFill(i * 999);
        star(g, 0, 0);
        g.endFill();
        g.__getCache(object, matrix);
      });
      gl.readPixels(0, 0, 1, 1, gl.RGBA, gl.UNSIGNED_BYTE, pixel);
    },
    "the page's canvas"() {
      frame++;
      page.clearRect(0, 0, 1280, 720);
      drawings.forEach((_, i) => {
        page.fillStyle = `#${(i * 999).toString(16).padStart(6, '0')}`;
        page.beginPath();
        star(page, (i * 37) % 1280, (i * 53) % 720);
        page.fill('evenodd');
      });
      page.getImageData(0, 0, 1, 1);
    },
  },
  3,
);
