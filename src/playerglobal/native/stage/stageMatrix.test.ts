/*
 * Checks `placeStage` for a stage of 500 × 400 on a canvas of 1000 × 600, which gives the scales 2
 * and 1.5, by comparing the scales and offsets of the matrix.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Matrix } from '../../geom/Matrix';
import { placeStage } from './stageMatrix';

const place = (mode: string, align = '') => {
  const m = placeStage(new Matrix(), mode, align, { width: 500, height: 400 }, { width: 1000, height: 600 }, 3);
  return [m.a, m.d, m.tx, m.ty];
};

test('each scale mode scales the stage and places it on the canvas', () => {
  assert.deepEqual(place('exactFit', 'BR'), [2, 1.5, 0, 0]);
  // At 1.5 the stage is 750 wide and leaves 250, half of it on each side. `noBorder` makes it 800
  // high, 200 too much, hence -100.
  assert.deepEqual(place('showAll'), [1.5, 1.5, 125, 0]);
  assert.deepEqual(place('noBorder'), [2, 2, 0, -100]);
  assert.deepEqual(place('noScale'), [1, 1, 250, 100]);
  assert.deepEqual(place('autoScale', 'TL'), [3, 3, 0, 0]);
});

test('the alignment moves the stage to an edge or a corner of the canvas', () => {
  const corners = { T: [250, 0], B: [250, 200], L: [0, 100], R: [500, 100], TL: [0, 0], TR: [500, 0] };
  for (const [align, offset] of Object.entries({ ...corners, BL: [0, 200], BR: [500, 200], '': [250, 100] }))
    assert.deepEqual(place('noScale', align).slice(2), offset, align);
});
