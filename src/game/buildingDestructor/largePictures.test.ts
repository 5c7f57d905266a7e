/*
 * Runs the placement of large pictures on a map of one row of air, one of turf and two of earth,
 * and checks the frame numbers stored for each cell. The choice is pseudo-random, so the tests
 * look for complete copies instead of fixed positions.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { SOLID } from '../battlefield/layers';
import { cellKey, placeLargePictures } from './largePictures';

/** The solid block ids of a small level, row by row. 0: air, 1: turf, 5: earth. */
const MAP = ['0000000000000000', '1111111111111111', '5555555555555555', '5555555555555555'];
/**
 * Cells outside the map count as empty, so a picture two cells wide can't begin in column 15.
 */
const idAt = (layer: number, x: number, y: number) => (layer === SOLID ? Number(MAP[y]?.[x] ?? 0) : 0);
/** Places pictures with these labels. Returns the new frame of each replaced cell. */
function place(...labels: [name: string, frame: number][]): Map<number, number> {
  const frames = new Map<number, number>();
  const named = labels.map(([name, frame]) => ({ name, frame }));
  // The generator works only while it is iterated, so the empty loop runs it to its end.
  for (const _ of placeLargePictures(frames, named, 1, { columns: 16, rows: 4, idAt }));
  return frames;
}

test('a large picture is placed only where all blocks match its pattern', () => {
  const frames = place(['TT/EE roots', 70], ['EE stones', 74]);
  assert.ok(frames.size > 0);
  const starts = Array.from({ length: 16 }, (_, x) => x).filter((x) => frames.get(cellKey(SOLID, x, 1)) === 70);
  assert.ok(starts.length > 0);
  for (const x of starts) {
    const cells = [cellKey(SOLID, x, 1), cellKey(SOLID, x + 1, 1), cellKey(SOLID, x, 2), cellKey(SOLID, x + 1, 2)];
    assert.deepEqual(
      cells.map((key) => frames.get(key)),
      [70, 71, 72, 73],
    );
  }
  // The same level and labels must give the same result.
  assert.deepEqual(frames, place(['TT/EE roots', 70], ['EE stones', 74]));
});
test('cells of air in a pattern must match, but keep their pictures; a rare picture appears only once', () => {
  assert.equal(place(['a./Cb corner', 70]).size, 0);
  // Three entries prove both rules: the air cells used up no frames, and there is no second copy.
  const frames = place(['.../TTT grass rare', 80]);
  assert.deepEqual([...frames.values()], [80, 81, 82]);
});
