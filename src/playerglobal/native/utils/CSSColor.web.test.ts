/*
 * Checks the conversions in both directions; the last test needs a real `document` and computed
 * styles.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { ColorTransform } from '../../geom/ColorTransform';
import { CSSColor } from './CSSColor';

test('CSS colours are converted to numbers', () => {
  // "rgba" and upper-case "RGB" don't match the pattern, so they give 0.
  assert.deepEqual(
    ['rgb(255, 0, 128)', 'a rgb( 1 ,2,3 )', 'rgba(1, 2, 3, 0.5)', 'RGB(1,2,3)', ''].map(CSSColor.stringToHex),
    [0xff0080, 0x010203, 0, 0, 0],
  );
  assert.deepEqual(
    ['#FF0000', 'ff', '0x10', '#0x10', '', 'red', '123456789'].map(CSSColor.numberStringToHex),
    [0xff0000, 255, 16, 16, 0, 0, 0x23456789],
  );
});

test('numbers are converted to CSS colours', () => {
  assert.equal(CSSColor.hexToString(0xff8000), 'rgb(255,128,0)');
  assert.equal(CSSColor.hexToString(0xff8000, 0.5), 'rgba(255,128,0,0.5)');
  // Red is 127.5 without its fraction, green is 128 + 2.
  assert.equal(CSSColor.hexToString(0xff8000, 1, new ColorTransform(0.5, 1, 1, 0.25, 0, 2)), 'rgba(127,130,0,0.25)');
  assert.equal(CSSColor.hexToStringSimple(0x80ff0000), 'rgba(255,0,0,0.5019607843137255)');
});

test('colour names are converted by the browser', () => {
  const before = document.body.childElementCount;
  // The unknown name comes right after "orange" to show that no colour is carried over.
  assert.deepEqual(
    ['orange', 'no such colour', '#123', 'transparent'].map(CSSColor.keywordToHex),
    [0xffa500, 0, 0x112233, 0],
  );
  // Four conversions add one element, provided that nothing has converted a keyword before this
  // test.
  assert.equal(document.body.childElementCount, before + 1);
});
