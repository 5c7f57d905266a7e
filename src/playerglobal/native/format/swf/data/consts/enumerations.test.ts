/*
 * Checks number-to-text and number-to-rate lookups, both for listed values and for values without
 * an entry.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import {
  GradientInterpolationMode,
  GradientSpreadMode,
  LineCapsStyle,
  LineJointStyle,
  SoundCompression,
  SoundRate,
} from './enumerations';

test('enumerations convert the numbers in a film to texts', () => {
  // 3 has no entry in any of these four, so the second column shows each one's fallback text.
  assert.deepEqual(
    [LineJointStyle, LineCapsStyle, GradientSpreadMode, GradientInterpolationMode].map((e) => [
      e.toString(1),
      e.toString(3),
    ]),
    [
      ['bevel', 'null'],
      ['none', 'unknown'],
      ['reflect', 'unknown'],
      ['linearRGB', 'rgb'],
    ],
  );
  assert.deepEqual([SoundRate.toNumber(SoundRate.KHZ_5), SoundRate.toNumber(7)], [5512, 44100]);
  assert.deepEqual([SoundCompression.toString(11), SoundCompression.toString(8)], ['Speex', 'unknown']);
});
