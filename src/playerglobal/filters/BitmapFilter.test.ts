/*
 * Checks two things that the filters have in common: the hash built from their settings, which
 * must survive `clone`, and the bounds of the filtered picture. Both tests use small tables of
 * filters with expected values, so a new filter class can be covered by adding a row.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Rectangle } from '../geom/Rectangle';
import { BevelFilter } from './BevelFilter';
import { BitmapFilter } from './BitmapFilter';
import { BlurFilter } from './BlurFilter';
import { ColorMatrixFilter } from './ColorMatrixFilter';
import { ConvolutionFilter } from './ConvolutionFilter';
import { DisplacementMapFilter } from './DisplacementMapFilter';
import { DropShadowFilter } from './DropShadowFilter';
import { GlowFilter } from './GlowFilter';
import { GradientBevelFilter } from './GradientBevelFilter';
import { GradientGlowFilter } from './GradientGlowFilter';
import { NoiseFilter } from './NoiseFilter';

test('the hash of a filter contains its settings, and is the same for a copy', () => {
  const texts: [BitmapFilter, string][] = [
    [new BlurFilter(), '4,4,1'],
    [new BlurFilter(4.5, 3.49, 2.9), '5,3,2'],
    [new DropShadowFilter(), '4,45,0,1,4,4,1,1,false,false,false'],
    [new GlowFilter(), '16711680,1,6,6,2,1,false,false,false'],
    [new BevelFilter(), '4,45,16777215,1,0,1,4,4,1,1,inner,false,false'],
    [new GradientGlowFilter(), '4,45,,,,4,4,1,1,inner,false'],
    [new GradientBevelFilter(4, 45, [1, 2], [0, 1], [0, 255]), '4,45,1,2,0,1,0,255,4,4,1,1,inner,false'],
    [new ColorMatrixFilter(), '1,0,0,0,0,0,1,0,0,0,0,0,1,0,0,0,0,0,1,0'],
    [new ConvolutionFilter(2, 1, [1, 0.5]), '2,1,1,0.5,1,0,true,true,0,0'],
    [new DisplacementMapFilter(), '0,0,0,0,0,0,(x=0, y=0),wrap,0,0'],
    [new NoiseFilter(-3), '-3,0,255,7,false'],
  ];
  for (const [filter, text] of texts) {
    assert.equal(filter.__getHash(), text);
    const copy = filter.clone();
    // Compared separately, because the hash holds only settings and doesn't name the class.
    assert.equal(copy?.constructor, filter.constructor);
    assert.equal(copy?.__getHash(), text);
  }
  // The base class itself has no settings to copy, so both results are null.
  assert.deepEqual([new BitmapFilter().clone(), new BitmapFilter().__getHash()], [null, null]);
  // A fixed hash ignores later changes to the object. The clone isn't frozen and shows the new
  // blur of 9.
  const frozen = new BlurFilter().__setFixedHash();
  frozen.blurX = 9;
  assert.deepEqual([frozen.__getHash(), frozen.clone()?.__getHash()], ['4,4,1', '9,4,1']);
  // This constructor takes other arguments than its base class. A clone that passed the settings
  // to it in order would use the colour 255 as the size.
  class Halo extends GlowFilter {
    constructor(size: number) {
      super(0xff, 1, size, size);
    }
  }
  const halo = new Halo(5).clone();
  assert.deepEqual([halo?.constructor, halo?.__getHash()], [Halo, '255,1,5,5,2,1,false,false,false']);
});

test('`__bounds` returns the bounds of the filtered picture', () => {
  // Returns the left, top, right and bottom edges, rounded to hundredths because some blurs extend
  // the bounds by fractions.
  const covered = (filter: BitmapFilter) => {
    const { x, y, width, height } = filter.__bounds(new Rectangle(0, 0, 10, 10));
    return [x, y, x + width, y + height].map((edge) => Math.round(100 * edge) / 100);
  };
  assert.deepEqual(covered(new BlurFilter(7, 14)), [-3, -5.83, 13, 15.83]);
  assert.deepEqual(covered(new BlurFilter(1, 1)), [0, 0, 10, 10]);
  // An invalid or negative blur must act like none, not shrink the rectangle or make it NaN.
  assert.deepEqual(covered(new BlurFilter(Number.NaN, -9)), [0, 0, 10, 10]);
  // Very large blurs are limited, so both filters extend the bounds equally.
  assert.deepEqual(covered(new BlurFilter(32767, 7)), covered(new BlurFilter(1020, 7)));
  // At 90 degrees the shadow moves down by 5, and the blur adds 3: the bottom is 10 + 5 + 3 = 18.
  // The top stays 0, since the shadow starts at 5 - 3 = 2 and the picture itself is included.
  assert.deepEqual(covered(new DropShadowFilter(5, 90, 0, 0.3, 7, 7)), [-3, 0, 13, 18]);
  // The last argument makes the shadow an inner one, which adds nothing outside of the picture.
  assert.deepEqual(covered(new DropShadowFilter(5, 90, 0, 0.3, 7, 7, 1, 1, true)), [0, 0, 10, 10]);
  const glow = new GlowFilter(0, 1, 7, 7);
  glow.distance = 99; // has no effect on a glow
  assert.deepEqual(covered(glow), [-3, -3, 13, 13]);
  assert.deepEqual(covered(new ConvolutionFilter(4, 3)), [-1, -1, 11, 11]);
  // Matrix sizes that are too large, zero, negative or infinite leave the rectangle unchanged.
  for (const [columns, rows] of [
    [255, 255],
    [0, 1e9],
    [-1, Number.POSITIVE_INFINITY],
  ] as const)
    assert.deepEqual(covered(new ConvolutionFilter(columns, rows)), [0, 0, 10, 10]);
});
