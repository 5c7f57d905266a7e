/*
 * Records the pen calls of `drawPolyline` as arrays, so that lines with and without extra starting
 * points can be compared call by call.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { drawPolyline } from './polyline';

function piecesOf(...points: number[]): unknown[][] {
  const pieces: unknown[][] = [];
  drawPolyline(points, 2, false, false, {
    quad: (...corners) => pieces.push(['quad', ...corners]),
    cap: (...place) => pieces.push(['cap', ...place]),
  });
  return pieces;
}

test('a repeated first point changes nothing about a line', () => {
  // Each list must begin at 0, 0, the point repeated below. With three points, the second line
  // counts as open.
  const lines = {
    'closed line': [0, 0, 10, 0, 10, 10, 0, 10, 0, 0],
    'line there and back': [0, 0, 10, 0, 0, 0],
    'single point': [0, 0, 0, 0],
  };
  for (const [name, points] of Object.entries(lines))
    assert.deepEqual(piecesOf(0, 0, 0, 0, ...points), piecesOf(...points), name);
});
