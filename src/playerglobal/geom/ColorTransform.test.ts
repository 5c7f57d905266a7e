/*
 * Checks how colour transforms are combined, recoloured and queried, using plain numbers without
 * any drawing.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { ColorTransform } from './ColorTransform';

test('`concat` applies its argument before this transform', () => {
  const c = new ColorTransform(2, 1, 1, 0.5, 10, 0, 0, 20);
  c.concat(new ColorTransform(1, 1, 1, 0.5, 4, 0, 0, 8));
  // The red offset is 2 · 4 + 10 = 18, and the alpha offset is 0.5 · 8 + 20 = 24.
  assert.deepEqual([c.redMultiplier, c.redOffset, c.alphaMultiplier, c.alphaOffset], [2, 18, 0.25, 24]);
});

test('setting `color` replaces all colours, but not alpha', () => {
  const c = new ColorTransform(1, 1, 1, 0.5, 0, 0, 0, 7);
  // The highest byte, 0xff, must be dropped and not end up in alpha.
  c.color = 0xff102030;
  assert.ok(c.__equals(new ColorTransform(0, 0, 0, 0.5, 0x10, 0x20, 0x30, 7)), String(c));
  assert.equal(c.color, 0x102030);
});

test('`__getIsMultiplier`, `__getIsOffset` and `__getIsAlphaOnlyMultiplier` tell what a transform changes', () => {
  const asked = (...v: number[]) => {
    const c = new ColorTransform(...v);
    return [c.__getIsAlphaOnlyMultiplier(), c.__getIsMultiplier(), c.__getIsOffset()].map(Number).join('');
  };
  // The digits stand for alpha-only multiplier, multiplier and offset. '111' shows that the
  // alpha-only query ignores offsets.
  assert.deepEqual(
    [asked(), asked(1, 1, 1, 0.5, 10), asked(1, 0), asked(1, 1, 1, 1, 0, 0, 0, 1)],
    [...['000', '111', '010', '001']],
  );
});
