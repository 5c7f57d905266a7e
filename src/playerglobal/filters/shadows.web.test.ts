/*
 * Draws small pictures, runs them through the blur, shadow, glow, bevel and gradient filters, and
 * checks single pixels of the results. Each test calls `startContext` before it filters anything.
 * Most tests use the orange square of `box`, and some derive the wanted values from a plain blur
 * of the same shape, so an error in the blur can also show up in the shadow and glow tests.
 * Colours are compared in premultiplied form: a half transparent white is [128, 128, 128, 128].
 */
import assert from 'node:assert/strict';
import { areAlike, filtered, filteredByPage, isNear, picture, pixelAt } from '../../../tools/testing/filters';
import { testOnBothVersions } from '../../../tools/testing/gl';
import { startContext } from '../../../tools/testing/renderer';
import type { BitmapData } from '../display/BitmapData';
import { Rectangle } from '../geom/Rectangle';
import { BevelFilter } from './BevelFilter';
import { BlurFilter } from './BlurFilter';
import { DropShadowFilter } from './DropShadowFilter';
import { GlowFilter } from './GlowFilter';
import { GradientBevelFilter } from './GradientBevelFilter';
import { GradientGlowFilter } from './GradientGlowFilter';

const SIZE = 60;
const BLACK = [0, 0, 0, 255];
const WHITE = [255, 255, 255, 255];
const NOTHING = [0, 0, 0, 0];
/** Draws an orange square that reaches from 20 to 40 on both axes. */
const box = (alpha = 1) =>
  picture(SIZE, SIZE, (pen) => {
    pen.globalAlpha = alpha;
    pen.fillStyle = '#f80';
    pen.fillRect(20, 20, 20, 20);
  });
const alphaAt = (bitmap: BitmapData, x: number, y: number) => pixelAt(bitmap, x, y)[3]!;

testOnBothVersions("a blur of high quality looks like the browser's; a radius up to 1 has no effect", () => {
  startContext();
  const dot = picture(SIZE, SIZE, (pen) => {
    pen.fillStyle = '#28f';
    // The end angle 7 is more than 2π (about 6.28), so the arc is a full circle.
    pen.arc(30, 30, 12, 0, 7);
    pen.fill();
  });
  // for the radius 10, the weights are the binomial coefficients of order 100, whose standard deviation is 5
  const smooth = filtered(dot.bitmap, new BlurFilter(10, 10, 3));
  areAlike(smooth, filteredByPage(dot, '<feGaussianBlur stdDeviation="5"/>'), 3);
  // Quality 2 must already give the same pixels as quality 3, with no difference allowed.
  areAlike(smooth, filtered(dot.bitmap, new BlurFilter(10, 10, 2)), 0);
  areAlike(filtered(dot.bitmap, new BlurFilter(1, 1)), dot.bitmap, 0);
  // A negative radius and NaN must behave like no blur at all.
  areAlike(filtered(dot.bitmap, new BlurFilter(-3, Number.NaN)), dot.bitmap, 0);
  const plain = picture(SIZE, SIZE, (pen) => pen.fillRect(0, 0, SIZE, SIZE)).bitmap;
  // In an evenly black picture, the middle stays opaque black if the weights of the blur add up to
  // 1. A smaller sum would lower its alpha.
  for (const radius of [3, 8, 30]) isNear(pixelAt(filtered(plain, new BlurFilter(radius, radius)), 30, 30), BLACK);
  const sideways = filtered(box().bitmap, new BlurFilter(12, 0));
  // Both places lie 3 pixels outside the square. Only the one at its left gets colour, because the
  // vertical radius is 0.
  assert.deepEqual([alphaAt(sideways, 17, 30) > 0, alphaAt(sideways, 30, 17)], [true, 0]);
});

testOnBothVersions('a shadow is the blurred shape, moved and coloured; `knockout` cuts out the picture', () => {
  startContext();
  const { bitmap } = box();
  const blurred = filtered(bitmap, new BlurFilter(7, 7));
  // The flags are `inner`, `knockout` and `hideObject`, in this order.
  const shadow = (...flags: boolean[]) =>
    filtered(bitmap, new DropShadowFilter(5, 90, 0x0000ff, 0.3, 7, 7, 1, 1, ...flags));
  const alone = shadow(false, false, true);
  for (const [x, y] of [
    [30, 44],
    [18, 30],
    [30, 24],
    [41, 46],
  ] as const) {
    // Angle 90 moves the shadow down by 5 pixels, so its alpha at y comes from the blurred shape
    // at y - 5. For pure blue, the premultiplied blue value equals the alpha.
    const alpha = 0.3 * alphaAt(blurred, x, y - 5);
    isNear(pixelAt(alone, x, y), [0, 0, alpha, alpha]);
  }
  const [whole, cutOut] = [shadow(), shadow(false, true)];
  // The opaque square hides the shadow behind it. Row 42 lies below its last row, 39, so only the
  // shadow is visible there, with or without `knockout`.
  isNear(pixelAt(whole, 30, 30), pixelAt(bitmap, 30, 30));
  isNear(pixelAt(whole, 30, 42), pixelAt(alone, 30, 42));
  isNear(pixelAt(cutOut, 30, 30), NOTHING);
  isNear(pixelAt(cutOut, 30, 42), pixelAt(alone, 30, 42));
  // Without blur, the shadow is an exact copy of the square, moved up to rows 15 to 34. Row 15
  // must be blue and row 14 empty.
  const sharp = filtered(bitmap, new DropShadowFilter(5, -90, 0xff, 1, 0, 0));
  assert.deepEqual([pixelAt(sharp, 30, 15), pixelAt(sharp, 30, 14)], [[0, 0, 255, 255], NOTHING]);
});

testOnBothVersions("inner glows and shadows don't change the alpha of the picture", () => {
  startContext();
  const { bitmap } = box(0.6);
  const blurred = filtered(bitmap, new BlurFilter(6, 6));
  const glow = filtered(bitmap, new GlowFilter(0x3366cc, 0.8, 6, 6, 1.5, 1, true));
  // The columns 16 to 43 include both edges of the square and some empty pixels on either side.
  for (let x = 16; x < 44; x++) {
    const [red, green, blue, alpha] = pixelAt(bitmap, x, 30) as [number, number, number, number];
    // An inner glow is strong where the blurred shape is weak. In the middle, the blurred alpha is
    // 0.6 · 255 = 153, so the glow's part is (1 - 0.6) · 1.5 · 0.8 = 0.48. The strength is capped
    // at 1 before the glow's own alpha is applied.
    const part = Math.min(1, (1 - alphaAt(blurred, x, 30) / 255) * 1.5) * 0.8;
    // 0.2, 0.4 and 0.8 are the channels of 0x3366cc. The glow colour is multiplied by the
    // picture's alpha, so that it adds nothing outside of the square.
    const mixed = [red, green, blue].map((color, i) => color * (1 - part) + [0.2, 0.4, 0.8][i]! * part * alpha);
    isNear(pixelAt(glow, x, 30), [...mixed, alpha], 2);
    // The colours may be off by rounding, but the alpha must match exactly.
    assert.equal(alphaAt(glow, x, 30), alpha);
  }
  // if the picture fills its bitmap, the inner shadow at its left edge is completely black
  const whole = picture(SIZE, SIZE, (pen) => {
    pen.fillStyle = '#fff';
    pen.fillRect(0, 0, SIZE, SIZE);
  }).bitmap;
  for (const blurY of [0, 10]) {
    // The picture has no edge within the bitmap, so the shadow can only appear if the space
    // outside counts as empty. The distance of 6 then moves it over the first columns.
    const inner = filtered(whole, new DropShadowFilter(6, 0, 0, 1, 10, blurY, 1, 1, true));
    isNear(pixelAt(inner, 0, 30), BLACK);
    isNear(pixelAt(inner, 30, 30), WHITE);
  }
  const knockout = filtered(box().bitmap, new GlowFilter(0xff, 1, 6, 6, 1, 1, true, true));
  // Only the glow is left: almost nothing in the middle, a clear alpha in the first column of the
  // square, and nothing outside.
  assert.deepEqual(
    [alphaAt(knockout, 30, 30) < 5, alphaAt(knockout, 20, 30) > 50, alphaAt(knockout, 18, 30)],
    [true, true, 0],
  );
});

testOnBothVersions('invalid settings affect only the shadow, not the picture', () => {
  startContext();
  const { bitmap } = box();
  const filters = [
    new DropShadowFilter(Number.NaN),
    new DropShadowFilter(4, 45, 0, Number.NaN),
    new GlowFilter(0, 1, 6, 6, Number.NaN, 1, true),
    new GlowFilter(0, -1, 6, 6, 2, 1, true),
  ];
  // Column 20 is the first one of the square, where an inner glow would be strongest.
  for (const filter of filters) isNear(pixelAt(filtered(bitmap, filter), 20, 30), pixelAt(bitmap, 20, 30));
});

testOnBothVersions('a bevel is lit from the upper left', () => {
  startContext();
  const { bitmap } = box();
  // The light is white and the shadow black. A distance of 6 at 45 degrees is about 4.2 pixels on
  // each axis, and the rows read by `colorsOf` are all closer than that to an edge.
  const bevel = (type: string, knockout = false) =>
    filtered(bitmap, new BevelFilter(6, 45, 0xffffff, 1, 0, 1, 2, 2, 2, 1, type, knockout));
  const orange = pixelAt(bitmap, 30, 30);
  /** Returns the colours above and below the orange square, then those inside of its upper and lower edge. */
  const colorsOf = (b: BitmapData) => [17, 42, 21, 38].map((y) => pixelAt(b, 30, y));
  const [inner, outer, full] = [bevel('inner'), bevel('outer'), bevel('full')];
  assert.deepEqual(colorsOf(inner), [NOTHING, NOTHING, WHITE, BLACK]);
  assert.deepEqual(colorsOf(outer), [WHITE, BLACK, orange, orange]);
  assert.deepEqual(colorsOf(full), [WHITE, BLACK, WHITE, BLACK]);
  for (const b of [inner, outer, full]) isNear(pixelAt(b, 30, 30), orange);
  isNear(pixelAt(bevel('inner', true), 30, 30), NOTHING);
  // With an unknown type, even the picture itself is missing from the result.
  isNear(pixelAt(bevel('1'), 30, 30), NOTHING);
  const filter = new BevelFilter();
  // Filtering must not change the settings that the bounds depend on. Comparing strings also works
  // if `__bounds` should return the same rectangle twice.
  const area = () => String(filter.__bounds(new Rectangle(0, 0, 9, 9)));
  const before = area();
  filtered(bitmap, filter);
  assert.equal(area(), before);
});

testOnBothVersions('the colours of gradient filters depend on the alpha of the shape', () => {
  startContext();
  const half = picture(SIZE, SIZE, (pen) => {
    pen.globalAlpha = 128 / 255;
    pen.fillRect(20, 20, 20, 20);
  }).bitmap;
  const glow = (colors: number[], alphas: number[], ratios: number[]) =>
    // the glow is moved to the right by 25 pixels, so that the picture doesn't cover it
    pixelAt(filtered(half, new GradientGlowFilter(25, 0, colors, alphas, ratios, 0, 0, 1, 1, 'outer')), 50, 30);
  // The alpha 128 of the shape selects the middle of the gradient. Colour and alpha are mixed
  // separately, to about half red, half blue and alpha 0.5, and then multiplied: 0.5 · 0.5 · 255
  // is about 64.
  isNear(glow([0xff0000, 0xff], [0, 1], [0, 255]), [64, 0, 64, 128]);
  // The last stop is at 128, so the half transparent shape gets its opaque blue.
  isNear(glow([0xff0000, 0xff00, 0xff], [1, 1, 1], [0, 64, 128]), [0, 0, 255, 255], 4);
  // The shape's alpha 128 is below the first ratio, 140, so there is no glow.
  isNear(glow([0xff0000, 0xff], [1, 1], [140, 255]), NOTHING);
  // With fewer ratios than colours, the given colours are not used: the glow is white and has the
  // alpha of the shape.
  isNear(glow([0xff0000, 0xff], [1, 1], [128]), [128, 128, 128, 128]);
  isNear(glow([0xff0000], [1], [0]), NOTHING);

  const stops = [
    [0xff, 0x808080, 0xff0000],
    [1, 0, 1],
    [0, 128, 255],
  ] as const;
  // The constant lists are readonly, so they are copied into arrays that the constructor accepts.
  const [colors, alphas, ratios] = stops.map((list) => [...list]);
  const bevel = filtered(box().bitmap, new GradientBevelFilter(6, 45, colors, alphas, ratios, 0, 0, 1, 1, 'full'));
  const places = [
    [30, 17],
    [30, 21],
    [30, 38],
    [30, 42],
  ] as const;
  // Ratio 128 is the neutral middle of a bevel. Lit places use the stops above it, which end in
  // red, and shaded places those below it, which end in blue.
  for (const [i, [x, y]] of places.entries())
    isNear(pixelAt(bevel, x, y), i < 2 ? [254, 0, 0, 254] : [0, 0, 255, 255], 3);
  // Far from the shape the neutral middle applies, so its alpha 0 must leave the pixel empty.
  isNear(pixelAt(bevel, 3, 3), NOTHING, 0);
});
