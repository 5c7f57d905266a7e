/*
 * Checks that filter records survive the way from stored bytes to objects and back, and that they
 * give the right arguments to the public filter classes. `read` lets the factory create the record
 * for an id and parses hexadecimal text into it; `written` publishes a record and returns its
 * bytes as hexadecimal text again. The id isn't part of either text. The last test registers a
 * class in the kernel, so its check for a missing class has to come first.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { define } from '../../../../../../kernel/asc';
import { SWFFilterFactory } from '../../factories/SWFFilterFactory';
import { SWFData } from '../../SWFData';
import { Filter } from './Filter';
import { FilterGradientGlow } from './filters';

/**
 * Spaces in the text are skipped, so the cases can group bytes by field. The position goes back to
 * 0, because parsing starts where the data stands.
 */
const bytes = (text: string): SWFData => {
  const data = new SWFData();
  for (const byte of text.match(/[0-9a-f]{2}/g) ?? []) data.writeUI8(Number.parseInt(byte, 16));
  data.position = 0;
  return data;
};
const read = (id: number, text: string): Filter => {
  const filter = SWFFilterFactory.create(id);
  const data = bytes(text);
  filter.parse(data);
  // A layout with a missing or an extra field would stop before or after the end of the bytes.
  assert.equal(data.position, data.length);
  return filter;
};
const written = (filter: Filter): string => {
  const data = new SWFData();
  filter.publish(data);
  return data.fromArray(data);
};
/**
 * Both are 16.16 fixed-point numbers with the lowest byte first: 0x00058000 / 65536 is 5.5.
 */
const BLUR = '00000400 00800500'; // 4 and 5.5
const DIRECTION = '00000000 00000300'; // angle 0, distance 3
const STRENGTH = '8000'; // 0.5
/**
 * Alpha is divided by 255, so the byte 80 gives about 0.502, while the strength 0x0080 is divided
 * by 256 and gives exactly 0.5.
 */
const grey = 128 / 255;

test('each type of filter is read, gives the arguments for its public filter, and is written unchanged', () => {
  // Distance, then angle: the public constructors take them in the opposite order to the stored
  // one.
  const light = [3, 0];
  // The last byte holds the flags. In the first case, a3 is 0x80 (inner shadow) + 0x20 (composite
  // source) + 3 passes.
  const cases: [id: number, stored: string, name: string, values: unknown[]][] = [
    // The last argument, `hideObject`, is true only if the record has neither `compositeSource` nor `knockout`.
    [
      0,
      `11223380 ${BLUR} ${DIRECTION} ${STRENGTH} a3`,
      'DropShadowFilter',
      [...light, 0x112233, grey, 4, 5.5, 0.5, 3, true, false, false],
    ],
    [
      0,
      `11223380 ${BLUR} ${DIRECTION} ${STRENGTH} 42`,
      'DropShadowFilter',
      [...light, 0x112233, grey, 4, 5.5, 0.5, 2, false, true, false],
    ],
    [
      0,
      `11223380 ${BLUR} ${DIRECTION} ${STRENGTH} 02`,
      'DropShadowFilter',
      [...light, 0x112233, grey, 4, 5.5, 0.5, 2, false, false, true],
    ],
    [1, `${BLUR} f8`, 'BlurFilter', [4, 5.5, 31]],
    [2, `11223380 ${BLUR} ${STRENGTH} 1f`, 'GlowFilter', [0x112233, grey, 4, 5.5, 0.5, 31, false, false]],
    [
      3,
      `ffffffff 00000080 ${BLUR} ${DIRECTION} ${STRENGTH} 9f`,
      'BevelFilter',
      [...light, 0xffffff, 1, 0, grey, 4, 5.5, 0.5, 15, 'full', false],
    ],
    [
      3,
      `ffffffff 00000080 ${BLUR} ${DIRECTION} ${STRENGTH} c1`,
      'BevelFilter',
      [...light, 0xffffff, 1, 0, grey, 4, 5.5, 0.5, 1, 'inner', true],
    ],
    [
      4,
      `02 000000ff 11223380 00ff ${BLUR} ${DIRECTION} ${STRENGTH} 01`,
      'GradientGlowFilter',
      [...light, [0, 0x112233], [1, grey], [0, 255], 4, 5.5, 0.5, 1, 'outer', false],
    ],
    [
      7,
      `00 ${BLUR} ${DIRECTION} ${STRENGTH} 01`,
      'GradientBevelFilter',
      [...light, [], [], [], 4, 5.5, 0.5, 1, 'outer', false],
    ],
    [
      5,
      `0201 0000803f 00000040 0000803f 000000bf 11223380 02`,
      'ConvolutionFilter',
      [2, 1, [1, -0.5], 1, 2, false, true, 0x112233, grey],
    ],
    [6, '0000803f'.repeat(20), 'ColorMatrixFilter', [Array(20).fill(1)]],
  ];
  for (const [id, stored, name, values] of cases) {
    const filter = read(id, stored);
    assert.equal(filter.filterName, name);
    assert.deepEqual(filter.getArguments(), values, stored);
    assert.equal(written(filter), stored.replaceAll(' ', ''));
    // A clone has to carry over all stored values, arrays included, to give the same bytes.
    assert.equal(written(filter.clone()), stored.replaceAll(' ', ''));
  }
  // The angle is stored in radians: 0xc910 / 65536 is about 0.7854, a quarter of pi, which makes
  // 45 degrees. The fixed-point value is rounded, hence the tolerance.
  const turned = read(0, `000000ff ${BLUR} 10c90000 00000300 ${STRENGTH} 01`);
  assert.ok(Math.abs(Number(turned.getArguments()[1]) - 45) < 0.01);
  assert.throws(() => SWFFilterFactory.create(8), /Unknown filter ID: 8/);
  assert.throws(() => new Filter().parse(new SWFData()), /Need to override/);
});

test('a filter made by code is written with the right counts, or throws if its values do not fit', () => {
  const glow = new FilterGradientGlow();
  Object.assign(glow, { gradientColors: [0xff000000], gradientRatios: [7], passes: 1 });
  // `numColors` isn't set here, so the leading 01 comes from the length of the lists. The colour
  // 0xff000000 follows with its alpha last, then the ratio 7.
  assert.equal(written(glow).slice(0, 12), '01000000ff07');
  glow.gradientRatios = [];
  assert.throws(() => written(glow), /has 1 entries, not 0/);
  // The gradient filters keep `passes` in four bits, so 15 is the highest number that fits.
  Object.assign(glow, { gradientRatios: [7], passes: 16 });
  assert.throws(() => written(glow), /passes/);
});

test('the public filter is created once, and only if its class is registered', () => {
  assert.equal(read(1, `${BLUR} 08`).filter, null);
  // Read before the class below exists, so the test passes only if the class is looked up when
  // `filter` is first used.
  const filter = read(1, `${BLUR} 08`);
  const made: unknown[] = [];
  class BlurFilter {
    constructor(...settings: unknown[]) {
      made.push(settings);
    }
    __setFixedHash(): this {
      return this;
    }
    static {
      define(this, 'flash.filters::BlurFilter');
    }
  }
  assert.ok(filter.filter instanceof BlurFilter);
  assert.equal(filter.filter, filter.filter);
  // Three uses of `filter` have made one object. The flag byte 08 is one pass, because the number
  // starts at the fourth bit.
  assert.deepEqual(made, [[4, 5.5, 1]]);
});
