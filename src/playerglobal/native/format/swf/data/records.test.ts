/*
 * Checks how matrices, colour transforms and rectangles are packed into bits. The expected data
 * are written as groups of binary digits, one for each field, which `bits` turns into real data.
 * Records are read from these, compared by value, published with `written` and compared as
 * hexadecimal text. Several cases show that the writer picks the smallest width that holds the
 * values, and that it throws if no width does.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Matrix } from '../../../../geom/Matrix';
import { SWFData } from '../SWFData';
import { SWFColorTransform } from './SWFColorTransform';
import { SWFColorTransformWithAlpha } from './SWFColorTransformWithAlpha';
import { SWFMatrix } from './SWFMatrix';
import { SWFRectangle } from './SWFRectangle';

/** Returns data that consist of the given groups of bits. Groups that start with "x" are hexadecimal bytes. */
const bits = (text: string): SWFData => {
  const data = new SWFData();
  for (const group of text.split(' '))
    if (group.startsWith('x'))
      for (const byte of group.match(/[0-9a-f]{2}/g) ?? []) data.writeUI8(Number.parseInt(byte, 16));
    else for (const bit of group) data.writeUB(1, Number(bit));
  // Both resets are needed: the position returns to the first byte, and bits left over from the
  // last byte written must not be taken for input.
  data.position = 0;
  data.bitsPending = 0;
  return data;
};
const written = (record: { publish(data: SWFData): void }): SWFData => {
  const data = new SWFData();
  record.publish(data);
  data.position = 0;
  data.bitsPending = 0;
  return data;
};
const hex = (data: SWFData): string => data.fromArray(data);
const sixOf = ({ a, b, c, d, tx, ty }: Matrix) => [a, b, c, d, tx, ty];

test('a matrix has its translation in pixels, and is written without scale or skew if these have no effect', () => {
  // The third text is given only if the record isn't written as it was read. The widths in front
  // of the values have five bits, and the values are signed: 101100 is -20 twips, or -1 pixel.
  const cases: [stored: string, values: number[], rewritten?: string][] = [
    ['0 0 00000', [1, 0, 0, 1, 0, 0]],
    ['0 0 00110 101100 010100', [1, 0, 0, 1, -1, 1]],
    // 18 bits hold 1.0 and -1.0
    ['1 10010 010000000000000000 110000000000000000 0 00000', [1, 0, 0, -1, 0, 0]],
    ['1 00000 0 00000', [0, 0, 0, 0, 0, 0], '1 00001 0 0 0 00000'],
    ['0 1 10001 01000000000000000 11000000000000000 00010 01 00', [1, 0.5, -0.5, 1, 0.05, 0]],
  ];
  for (const [stored, values, rewritten = stored] of cases) {
    const matrix = new SWFMatrix(bits(stored));
    assert.deepEqual(sixOf(matrix), values);
    assert.equal(hex(written(matrix)), hex(bits(rewritten)), stored);
  }
  // Divides scale and skew, but leaves the translation at 10.
  assert.deepEqual(sixOf(new SWFMatrix().__setTo(20, 0, 0, 40, 10, 0).divideByUnits(20)), [1, 0, 0, 2, 10, 0]);
  // As a 16.16 number, 40000 needs 33 bits with its sign, but a five-bit width ends at 31.
  assert.throws(() => written(new SWFMatrix().__setTo(40000, 0, 0, 1, 0, 0)), /can't hold/);
});

test('a colour transform is written without terms that have no effect; only one of its classes has alpha', () => {
  const neutral = new SWFColorTransform(bits('0 0 0000'));
  assert.ok(neutral.isIdentical());
  // The multipliers are in units of 1/256: 0010000000 is 128, or 0.5, and 1100000000 is -256, or
  // -1.
  const half = new SWFColorTransform(bits('0 1 1010 0010000000 1100000000 0100000000'));
  assert.deepEqual([half.redMultiplier, half.greenMultiplier, half.blueMultiplier], [0.5, -1, 1]);
  assert.deepEqual([half.alphaMultiplier, half.hasAddTerms, half.isIdentical()], [1, false, false]);

  const made = new SWFColorTransformWithAlpha();
  made.alphaMultiplier = 0.25;
  made.redOffset = -255;
  // One width serves all terms. The neutral multiplier 256 needs ten bits with its sign, so the
  // offset -255, which would fit in nine, gets ten as well.
  assert.equal(
    hex(written(made)),
    hex(bits('1 1 1010 0100000000 0100000000 0100000000 0001000000 1100000001 0000000000 0000000000 0000000000')),
  );
  const read = new SWFColorTransformWithAlpha(written(made));
  assert.deepEqual([read.alphaMultiplier, read.redOffset, read.redMultiplier], [0.25, -255, 1]);
  assert.deepEqual(read.clone(), read);
});

test('a rectangle keeps its values in twips, and has them in pixels, too, rounded to hundredths', () => {
  const rect = new SWFRectangle().__setTwips(-20, 11000, 0, 8001);
  const read = new SWFRectangle(written(rect));
  // The width is the difference of the edges: 11000 + 20 twips are 551 pixels.
  assert.deepEqual([read.x, read.y, read.width, read.height], [-1, 0, 551, 400.05]);
  assert.deepEqual(read.clone(), rect);
  // The value 1 takes two bits, because the first is the sign.
  assert.equal(hex(written(new SWFRectangle().__setTwips(0, 1, 0, 1))), hex(bits('00010 00 01 00 01')));
  assert.throws(() => written(new SWFRectangle().__setTwips(0, 2 ** 31, 0, 0)), /can't hold/);
});
