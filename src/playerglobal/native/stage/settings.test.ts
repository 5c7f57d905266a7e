/*
 * Checks how settings and variables from outside are read: the arguments of the build, the options
 * for orientation and full screen, and the variables passed to the program. The cases are mostly
 * invalid, missing or contradictory input.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { toNumber } from '../../../kernel/asc';
import { compiler } from '../../../kernel/compiler';
import { allowsFullscreen, readBuildSettings, readFlashVars, readOrientation } from './settings';

test('missing and invalid settings of the build are replaced by defaults', (t) => {
  const read = (size: string, rate: string, color: string) => {
    // Replaces the arguments for a single call. They are restored before the function returns, so
    // the cases can't affect each other.
    t.mock.getter(compiler, 'arguments', () => ({
      'default-size': size,
      'default-frame-rate': rate,
      'default-background-color': color,
    }));
    const { width, height, frameRate, color: read } = readBuildSettings();
    t.mock.restoreAll();
    return [width, height, frameRate, read];
  };
  assert.deepEqual(read('', '', ''), [500, 375, 24, 0xffffff]);
  // The frame rate is cut to a whole number: 29.97 becomes 29.
  assert.deepEqual(read('800 600', '29.97', '#102030'), [800, 600, 29, 0x102030]);
  assert.deepEqual(read('800x600', '0', '0x000000'), [500, 375, 24, 0]);
  // A height of 0 discards the valid width too. A color that can't be read gives black, while an
  // empty one gives white.
  assert.deepEqual(read('800 0', 'fast', 'red'), [500, 375, 24, 0]);
});

test('settings for orientation and full screen', () => {
  assert.equal(readOrientation('auto', 500, 375), 'landscape');
  assert.equal(readOrientation('auto', 375, 500), 'portrait');
  // A square has no longer side to decide by, so "auto" remains.
  assert.equal(readOrientation('auto', 400, 400), 'auto');
  assert.equal(readOrientation(undefined, 500, 375), null);
  // Missing settings allow full screen. The string "0" forbids it, although it counts as true in
  // JavaScript.
  assert.deepEqual([undefined, null, true, 'yes', 0, false, '0', ''].map(allowsFullscreen), [
    ...[true, true, true, true],
    ...[false, false, false, false],
  ]);
});

test('variables from the script replace those from the URL', () => {
  // The script's values for `a` replace the 0 from the URL instead of joining it, and a repeated
  // name gives an array. The copy leaves the prototype out of the comparison.
  assert.deepEqual({ ...readFlashVars('?a=0&b=%D1%8F+c', 'a=1&a=2') }, { a: ['1', '2'], b: 'я c' });
  const hostile = readFlashVars('__proto__=x&constructor=y', { a: 1 });
  assert.deepEqual(Object.keys(hostile), ['__proto__', 'constructor', 'a']);
  // A variable named "__proto__" becomes an ordinary key, so the object keeps its inherited
  // methods and still converts to a string.
  assert.ok('hasOwnProperty' in hostile && String(hostile) === '[object Object]' && Number.isNaN(toNumber(hostile)));
});
