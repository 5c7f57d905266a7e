/*
 * Checks the pixels that colour matrices, convolutions, displacement maps and noise produce. For
 * the first three, a picture goes through the filter and through an equivalent SVG filter of the
 * browser, and both results are compared. Further cases compare with values worked out by hand,
 * such as rows of blue values or the bounds of the covered area. Tests run by `testOnBothVersions`
 * call `startContext` before they create bitmaps; the phone test draws on a `Screen` and changes a
 * global property for its duration.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { areAlike, filtered, filteredByPage, isNear, picture, pixelAt } from '../../../tools/testing/filters';
import { testOnBothVersions } from '../../../tools/testing/gl';
import { startContext } from '../../../tools/testing/renderer';
import { Screen } from '../../../tools/testing/screen';
import { BitmapData } from '../display/BitmapData';
import { Shape } from '../display/Shape';
import { ColorTransform } from '../geom/ColorTransform';
import { Matrix } from '../geom/Matrix';
import { Point } from '../geom/Point';
import { Rectangle } from '../geom/Rectangle';
import { ColorMatrixFilter } from './ColorMatrixFilter';
import { ConvolutionFilter } from './ConvolutionFilter';
import { DisplacementMapFilter } from './DisplacementMapFilter';
import type { NoiseFilter } from './NoiseFilter';

/** Draws a gradient of several colours that becomes transparent towards the lower right. */
const rainbow = () =>
  picture(32, 24, (pen) => {
    const colors = pen.createLinearGradient(0, 0, 32, 24);
    // The five stops lie at 0, 0.25, 0.5, 0.75 and 1. The fourth digit of the last two colours is
    // their alpha, 8/15 and 1/15, so partly transparent pixels are compared, too.
    ['#f40', '#4c2', '#26f', '#c3c8', '#fff1'].forEach((color, i) => void colors.addColorStop(i / 4, color));
    pen.fillStyle = colors;
    pen.fillRect(0, 0, 32, 24);
  });

testOnBothVersions("a colour matrix has the same effect as the browser's filter", () => {
  startContext();
  const rows = [
    [0.2, 0.5, 0.1, 0.1, 20],
    [0.4, -0.3, 0.6, 0, 0],
    [1, 0, 0.3, 0, -30],
    [0, 0, 0.2, 0.8, 10],
  ];
  // SVG expects offsets as fractions of full intensity, while the filter takes them on a scale to
  // 255: 20 becomes 20 / 255, about 0.078.
  const values = rows.map(([r, g, b, a, offset]) => [r, g, b, a, offset! / 255].join(' ')).join(' ');
  const source = rainbow();
  const filter = new ColorMatrixFilter(rows.flat());
  areAlike(filtered(source.bitmap, filter), filteredByPage(source, `<feColorMatrix values="${values}"/>`), 2);

  const { bitmap } = source;
  const before = pixelAt(bitmap, 20, 12);
  filter.matrix = new ColorMatrixFilter().matrix;
  filter.matrix[0] = 64; // counts as 0
  // Index 6 is the second row and second column (1 * 5 + 1), the share of the old green in the new
  // one. So green is halved, red vanishes, and blue and alpha stay.
  filter.matrix[6] = 0.5;
  isNear(pixelAt(filtered(bitmap, filter), 20, 12), [0, before[1]! / 2, ...before.slice(2)]);
  filter.matrix = null!;
  areAlike(filtered(bitmap, filter), bitmap, 1);
  // This changes the bitmap itself, so it must come after the comparisons that need the original.
  // Red becomes 0 times its old value plus 255, limited to the pixel's alpha in the expected
  // result. The pixel (20, 12) lies inside the rectangle, while (2, 2) lies outside and must keep
  // its colour.
  bitmap.colorTransform(new Rectangle(4, 4, 20, 20), new ColorTransform(0, 1, 1, 1, 255));
  const [, green, blue, alpha] = before;
  isNear(pixelAt(bitmap, 20, 12), [alpha, green, blue, alpha] as number[]);
  isNear(pixelAt(bitmap, 2, 2), pixelAt(rainbow().bitmap, 2, 2));
});

testOnBothVersions('a filter has the same effect if the context has a colour transform', () => {
  const ctx = startContext();
  const source = new BitmapData(4, 4, true, 0xff204060);
  const target = new BitmapData(4, 4, true, 0);
  // The first row takes blue and the third takes red, so 0x204060 becomes 0x604020.
  const swapped = new ColorMatrixFilter([0, 0, 1, 0, 0, 0, 1, 0, 0, 0, 1, 0, 0, 0, 0, 0, 0, 0, 1, 0]);
  // These multipliers of 0 would make the drawn picture fully transparent if they still applied
  // while the filter's shader is selected.
  ctx
    .save()
    .setRenderToBitmapData(target)
    .colorTransform(new ColorTransform(0, 0, 0, 0));
  swapped.__setup(ctx);
  ctx.drawImage(source, false);
  ctx.restore();
  isNear(pixelAt(target, 1, 1), [0x60, 0x40, 0x20, 255]);
});

testOnBothVersions("a convolution has the same effect as the browser's filter, and covers the expected area", () => {
  startContext();
  const source = rainbow();
  // The weights add up to 7, the divisor used below, so areas of a single colour keep their
  // brightness.
  const weights = [1, 2, 0, -1, 3, 1, 0, 2, -1];
  const turned = [...weights].reverse().join(' '); // the browser applies the weights in reverse order
  for (const isAlphaKept of [true, false])
    areAlike(
      filtered(source.bitmap, new ConvolutionFilter(3, 3, weights, 7, 0, isAlphaKept)),
      filteredByPage(
        source,
        `<feConvolveMatrix order="3" kernelMatrix="${turned}" divisor="7" edgeMode="duplicate" preserveAlpha="${isAlphaKept}"/>`,
      ),
      2,
      1,
    );
  const dot = picture(9, 9, (pen) => pen.fillRect(4, 4, 1, 1)).bitmap;
  // Finds the bounds of all pixels whose alpha isn't 0, which shows how far the single opaque
  // pixel at (4, 4) spreads.
  const coveredBy = (filter: ConvolutionFilter) =>
    String(filtered(dot, filter).getColorBoundsRect(0xff000000, 0, false));
  const ones = (count: number) => Array(count).fill(1);
  assert.equal(coveredBy(new ConvolutionFilter(3, 3, ones(9), 9, 0, false)), '(x=3, y=3, w=3, h=3)');
  assert.equal(
    coveredBy(new ConvolutionFilter(4, 2, ones(8), 0, 0, false)),
    '(x=2, y=3, w=4, h=2)',
    'with an even size, a pixel spreads farther to the left and upwards',
  );
  // Takes each pixel from one horizontal neighbour only. Clamping is off, so half-transparent red
  // would appear for positions outside of the picture.
  const around = new ConvolutionFilter(3, 1, [1, 0, 0], 1, 0, false, false, 0xff0000, 0.5);
  const row = new BitmapData(1, 1, true, 0xff0000ff);
  // the neighbour isn't red, because `applyFilter` adds a transparent border, so that it isn't outside of the picture
  isNear(pixelAt(filtered(row, around), 0, 0), [0, 0, 0, 0]);
  // A matrix without any values leaves the picture unchanged, whatever size is given, and so does
  // a filter with default settings.
  areAlike(filtered(source.bitmap, new ConvolutionFilter(255, 255, [])), source.bitmap, 0);
  areAlike(filtered(source.bitmap, new ConvolutionFilter()), source.bitmap, 1);
});

testOnBothVersions("a displacement map has the same effect as the browser's filter, with four modes for edges", () => {
  startContext();
  const source = picture(32, 24, (pen) => {
    const colors = pen.createLinearGradient(0, 0, 32, 24);
    colors.addColorStop(0, '#2a4');
    colors.addColorStop(1, '#c6e');
    pen.fillStyle = colors;
    pen.fillRect(0, 0, 32, 24);
  });
  const { bitmap } = source;
  // The picture is its own map: its red values move pixels horizontally, its green values
  // vertically.
  areAlike(
    filtered(bitmap, new DisplacementMapFilter(bitmap, null, 1, 2, 8, 6)),
    filteredByPage(
      source,
      '<feDisplacementMap in="SourceGraphic" in2="SourceGraphic" xChannelSelector="R" yChannelSelector="G" scale="8"/>',
    ),
    12,
    5,
  );

  const columns = new BitmapData(16, 1, true, 0);
  // The blue value tells from which column a pixel was read: column 3 has 48, column 12 has 192.
  for (let x = 0; x < 16; x++) columns.setPixel32(x, 0, 0xff000000 + 16 * x);
  const black = new BitmapData(8, 1, false, 0); // each pixel gets the colour that is half the scale further left
  const rowOf = (filter: DisplacementMapFilter) => {
    const result = filtered(columns, filter);
    return Array.from({ length: 10 }, (_, x) => pixelAt(result, x, 0)[2]).join(' ');
  };
  // The map starts at x = 1 and is 8 pixels wide, so it covers columns 1 to 8. With a scale of 10,
  // its black pixels make each of these read 5 columns further left.
  const map = (mode: string, color = 0, alpha = 0) =>
    new DisplacementMapFilter(black, new Point(1, 0), 1, 0, 10, 0, mode, color, alpha);
  // Columns 5 to 8 read columns 0 to 3. Column 9 is beyond the map and keeps its own value, 9 * 16
  // = 144.
  const moved = '0 16 32 48 144';
  // Columns 1 to 4 would read columns -4 to -1, so here the modes differ. `wrap` continues at the
  // other end with columns 12 to 15, `clamp` repeats column 0, `ignore` keeps the pixel's own
  // value, and `color` shows the given blue.
  assert.equal(rowOf(map('wrap')), `0 192 208 224 240 ${moved}`);
  assert.equal(rowOf(map('clamp')), `0 0 0 0 0 ${moved}`);
  assert.equal(rowOf(map('ignore')), `0 16 32 48 64 ${moved}`);
  assert.equal(rowOf(map('color', 0xff, 0.5)), `0 255 255 255 255 ${moved}`);
  areAlike(filtered(columns, new DisplacementMapFilter(null, null, 1, 1, 99, 99)), columns, 0);
  // reads between two pixels must not include pixels outside of the bitmaps, which are smaller than their textures
  const [plain, white] = [new BitmapData(20, 20, false, 0x4080c0), new BitmapData(20, 20, false, 0xffffff)];
  // White moves the reading position by almost half the scale, here about 0.3 pixels, so each read
  // mixes neighbouring pixels.
  for (const mode of ['wrap', 'clamp', 'ignore', 'color'])
    areAlike(filtered(plain, new DisplacementMapFilter(white, null, 1, 2, 0.6, 0.6, mode)), plain, 1);
  const onTripleScreen = (filter: DisplacementMapFilter) =>
    BitmapData.__showing(filter.__forDrawing(3).__apply(columns._ctx as never, columns));
  // At triple scale, the map covers columns 3 to 26 and the movement is 15 pixels, so column 15
  // reads column 0. Unscaled, it would lie beyond the map and show 240.
  isNear(pixelAt(onTripleScreen(map('clamp')), 15, 0), [0, 0, 0, 255]);
  // At triple scale, this map covers columns 0 to 11 and moves by about 3 pixels, so its last
  // column reads column 14.
  const toTheRight = new DisplacementMapFilter(new BitmapData(4, 1, false, 0xffffff), null, 1, 0, 2);
  // at the edge of the map, the movement is as large as in its middle
  isNear(pixelAt(onTripleScreen(toTheRight), 11, 0), [0, 0, 16 * 14, 255]);
});

test('on a phone, a displacement is as wide as the scale of the bitmap or canvas requires', () => {
  // The original descriptor is put back in the `finally` block, so that later tests don't see the
  // changed ratio even if this one fails.
  const ratio = Object.getOwnPropertyDescriptor(globalThis, 'devicePixelRatio')!;
  Object.defineProperty(globalThis, 'devicePixelRatio', { configurable: true, value: 3 });
  try {
    const screen = new Screen(128);
    screen.stage.scaleX = screen.stage.scaleY = 3;
    const box = new Shape();
    box.graphics.beginFill(0xff);
    box.graphics.drawRect(0, 0, 20, 20);
    // each pixel shows what is 4 points further right, so the last 4 points are empty
    const map = new BitmapData(30, 30, false, 0xffffff);
    box.filters = [new DisplacementMapFilter(map, null, 1, 0, 8, 0, 'color')];
    screen.stage.addChild(box);
    screen.draw();
    // Looks at the first byte of each pixel, so that each pixel counts once: red must be 0 and
    // blue 255.
    const bluePixels = (pixels: Uint8Array) =>
      pixels.filter((value, i) => i % 4 === 0 && value === 0 && pixels[i + 2] === 255).length;
    // Of the 20 points, 16 remain visible in each row. At a stage scale of 3, that makes 48 by 60
    // pixels.
    assert.equal(bluePixels(screen.read()), 48 * 60);
    for (const scale of [1, 2, 3]) {
      const bitmap = new BitmapData(100, 100, true, 0);
      // The size depends on the matrix alone, not on the device's pixel ratio of 3.
      bitmap.draw(box, new Matrix(scale, 0, 0, scale));
      assert.equal(
        String(bitmap.getColorBoundsRect(0xff000000, 0, false)),
        `(x=0, y=0, w=${16 * scale}, h=${20 * scale})`,
      );
    }
  } finally {
    Object.defineProperty(globalThis, 'devicePixelRatio', ratio);
  }
});

testOnBothVersions('noise is random, and the same for the same seed', () => {
  startContext();
  const noise = (...settings: ConstructorParameters<typeof NoiseFilter>) => {
    const bitmap = new BitmapData(32, 16, settings[5] ?? true, 0);
    // The sixth setting only decides whether the bitmap is transparent, so it isn't passed on to
    // `noise`.
    bitmap.noise(settings[0]!, ...(settings.slice(1, 5) as []));
    return bitmap;
  };
  const range = (bitmap: BitmapData, channel: number) => {
    const values = bitmap.__getPixels().filter((_, i) => i % 4 === channel);
    return [Math.min(...values), Math.max(...values)];
  };
  const first = noise(5);
  areAlike(first, noise(5), 0);
  assert.notEqual(first.compare(noise(6)), 0);
  // `NoiseFilter` replaces the seed 0 by -1, because the sine of 0 would give every pixel the
  // lowest value.
  areAlike(noise(0), noise(-1), 0);
  const [low, high] = range(first, 0) as [number, number];
  assert.ok(low < 10 && high > 245);
  // Only green is random here, and the limits are swapped: the range is then negative, so values
  // run from 200 down to 100. Red and blue stay 0, and alpha stays 255.
  const green = noise(5, 200, 100, 2);
  assert.deepEqual(
    [range(green, 0), range(green, 2), range(green, 3)],
    [
      [0, 0],
      [0, 0],
      [255, 255],
    ],
  );
  const [lowest, highest] = range(green, 1) as [number, number];
  // The limits leave room for a rounding difference of 1.
  assert.ok(lowest >= 99 && highest <= 201 && highest - lowest > 80);
  const gray = noise(5, 0, 255, 15, true);
  // The index `i - (i % 4)` is that of the pixel's red value, which green and blue must equal.
  // Alpha stays 255 although the channel flags 15 include it.
  assert.ok(gray.__getPixels().every((value, i, all) => (i % 4 === 3 ? value === 255 : value === all[i - (i % 4)])));
  // Without transparency, the alpha flag has no effect; with it, alpha is random like the colours.
  assert.deepEqual(range(noise(5, 0, 255, 15, false, false), 3), [255, 255]);
  assert.ok(range(noise(5, 0, 255, 15), 3)[0]! < 10);
});
