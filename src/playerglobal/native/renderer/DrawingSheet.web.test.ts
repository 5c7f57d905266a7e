/*
 * Draws small vector pictures through the atlas and its shared canvas, then reads pixels back to
 * check them. Each test first makes a new context the current one, because the rasters and
 * drawings are never handed a context themselves. Two tests compare a raster with one rendered by
 * another route, within a tolerance; the others expect exact colours at chosen pixels. The random
 * drawings come from one fixed sequence that all tests share.
 */
import assert from 'node:assert/strict';
import { testOnBothVersions } from '../../../../tools/testing/gl';
import { BitmapData } from '../../display/BitmapData';
import { Graphics } from '../../display/Graphics';
import { Matrix } from '../../geom/Matrix';
import { BitmapStore } from '../bitmap/BitmapStore';
import { current } from '../now';
import type { Drawing } from './Drawing';
import { WebGLContext2D } from './WebGLContext2D';

/**
 * With its borders a drawing takes 96 pixels, but the next one starts 93 further on because they
 * share a border. So a page of 512 × 256 holds 2 rows of 5, and the four pages hold 40.
 */
const SIDE = 90; // pixels; a few drawings of this size fill the sheet
const CORNER = new Matrix();

function startContext(): WebGLContext2D {
  const ctx = new WebGLContext2D(document.createElement('canvas'));
  ctx.configureBackBuffer(SIDE, SIDE);
  // Must be set before the first drawing, since the atlas takes its size from the level when it is
  // created.
  ctx.atlas.level = 1;
  current.frame++;
  current.ctx = ctx;
  return ctx;
}
const newRaster = (width = SIDE, height = SIDE) => new BitmapData(width, height, true, 0);
function square(color: number, side = SIDE): Drawing {
  const g = new Graphics();
  g.beginFill(color);
  g.drawRect(0, 0, side, side);
  return g.__drawing;
}

/**
 * Never reset, so a drawing depends on all calls of `random` before it, and a new call changes the
 * later ones.
 */
let seed = 1;
const random = (range: number): number => {
  // The product stays below 2^53, so it is exact. The first call gives 48271, and `random(20)`
  // then returns 48271 % 200 / 10 = 7.1.
  seed = (seed * 48271) % 2147483647;
  return (seed % (10 * range)) / 10;
};
/** Returns a drawing of lines with corners, gradients, and fills that touch. */
function randomDrawing(i: number): Drawing {
  const g = new Graphics();
  // `i` selects the features: 15 gives an outline and a translucent plain fill, 4 a gradient
  // without outline.
  if (i % 3 === 0) g.lineStyle(1 + random(2), random(0xffffff), 1, false, 'normal', 'square', 'miter', 4);
  if (i % 4) g.beginFill(random(0xffffff), i % 5 ? 1 : 0.4);
  else g.beginGradientFill('radial', [0xff0000, 0x0000ff], [1, 0.5], [0, 255], new Matrix(0.02, 0, 0, 0.02, 20, 20));
  g.moveTo(10, 10);
  for (let k = 0; k < 5; k++) g.lineTo(10 + random(20), 10 + random(20));
  g.beginFill(random(0xffffff));
  g.drawEllipse(5 + random(10), 5 + random(10), 20, 20);
  return g.__drawing;
}

testOnBothVersions('drawings look the same in the atlas and in textures of their own', () => {
  startContext();
  // More drawings than the 40 places of the sheet, with heights from 84 to 90, so that rows are
  // uneven.
  const drawn = Array.from({ length: 50 }, (_, i) => {
    const [together, alone] = [newRaster(SIDE, SIDE - (i % 7)), newRaster(SIDE, SIDE - (i % 7))];
    const drawing = randomDrawing(i);
    assert.ok(together.__fromGraphicsInAtlas(drawing, CORNER, false));
    alone.__fromGraphics(drawing, CORNER, false, true);
    return [together, alone] as const;
  });
  // Compares only after everything is drawn, so a drawing that overwrote an earlier one is
  // noticed.
  for (const [i, [together, alone]] of drawn.entries()) {
    const expected = alone.__getPixels();
    const differences = together.__getPixels().map((value, at) => Math.abs(value - expected[at]!));
    assert.ok(Math.max(...differences) < 16, `drawing ${i}`); // the canvas rounds differently at different positions
  }
});

testOnBothVersions('a large drawing looks the same when it is rendered in pieces', () => {
  startContext();
  const [whole, pieces] = [newRaster(600, 280), newRaster(600, 280)];
  const matrix = new Matrix(14, 0, 0, 7, 3.3, 2.7);
  const drawing = randomDrawing(4);
  whole.__fromGraphics(drawing, matrix, false, true);
  // Spreading runs the generator to its end; otherwise pieces would be left undrawn.
  const steps = [...pieces.__fromGraphicsInPieces(drawing, matrix)].length;
  assert.equal(steps, 3);
  const expected = whole.__getPixels();
  const differences = pieces.__getPixels().map((value, at) => Math.abs(value - expected[at]!));
  assert.ok(
    differences.every((difference) => difference < 100),
    'the pixels differ only a little, where the edge of a piece cuts a curve',
  );
});

testOnBothVersions('a drawing can be replaced in the atlas, and its place is reused after its disposal', () => {
  const ctx = startContext();
  const screen: Record<string, string> = {};
  const show = (name: string, raster: BitmapStore): void => {
    ctx.drawImage(raster, false);
    const shot = new BitmapStore(SIDE, SIDE);
    ctx.readPixels(shot);
    // Only the first pixel counts: 255, 0, 0 becomes '100'.
    screen[name] = shot
      .__allocPixels()
      .subarray(0, 3)
      .map((v) => v / 255)
      .join('');
  };
  const raster = newRaster();
  const other = newRaster();
  ctx.batchStart();
  raster.__fromGraphicsInAtlas(square(0xff0000), CORNER, false);
  ctx.enter(false);
  show('red', raster);
  // Green is replaced before it is shown, so the later drawing must win.
  raster.__fromGraphicsInAtlas(square(0x00ff00), CORNER, false);
  raster.__fromGraphicsInAtlas(square(0x0000ff), CORNER, false);
  show('blue', raster);
  // Yellow is never shown; '110' for cyan would mean that it reached the atlas too late.
  raster.__fromGraphicsInAtlas(square(0xffff00), CORNER, false);
  raster.dispose();
  other.fillRect(other.rect, 0xff00ffff);
  ctx.atlas.add(other, false); // takes the place of the disposed raster
  show('cyan', other);
  ctx.batchStop();
  assert.deepEqual(screen, { red: '100', blue: '001', cyan: '011' });

  // With borders this is 606 × 16 pixels, so the width alone exceeds the 512 of the sheet.
  const large = newRaster(600, 10);
  assert.ok(
    !large.__fromGraphicsInAtlas(square(0xff0000), CORNER, false),
    'a drawing that is wider than the sheet is not drawn into the atlas',
  );
});

testOnBothVersions('the border around a drawing in the atlas shows nothing of earlier drawings', () => {
  const ctx = startContext();
  const drawn = [SIDE, 40].map((side) => {
    const raster = newRaster(side, side);
    raster.__fromGraphicsInAtlas(square(0xff0000, side), CORNER, false);
    // Empties the sheet, so that the small drawing is rendered where the large one was.
    ctx.batch.flush();
    return raster;
  });
  const { _posX = 0, _posY = 0 } = drawn[1]?.__atlasCopy.entry ?? {};
  const atlas = BitmapData.__showing(ctx.atlas.bitmap!);
  // The picture covers rows 3 to 42 of its place, and the border below it rows 43 to 45.
  const column = [3, 42, 43, 45].map((y) => atlas.getPixel32(_posX + 20, _posY + y));
  assert.deepEqual(column, [0xffff0000, 0xffff0000, 0, 0]);
});

testOnBothVersions('a picture can be drawn over a drawing in the atlas', () => {
  startContext();
  const raster = newRaster();
  raster.__fromGraphicsInAtlas(square(0xff0000), CORNER, false);
  const picture = newRaster(20, 20);
  picture.fillRect(picture.rect, 0xff0000ff);
  // The picture covers columns 30 to 49; red on both sides shows that the drawing was kept.
  raster.__paint((ctx) => ctx.translate(30, 30).drawImage(picture, false));
  assert.deepEqual(
    [20, 30, 49, 50].map((x) => raster.getPixel(x, 40)),
    [0xff0000, 0xff, 0xff, 0xff0000],
  );
});
