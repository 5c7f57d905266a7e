/*
 * Cuts a plain opaque square into three pieces and adds up their alpha at each pixel. The sum must
 * stay near 255, so that a gap or an overlap shows up, and the number of partly covered pixels
 * must fit the length of the cuts.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { b2Vec2 } from '../../../physics/box2d';
import { BitmapData } from '../../playerglobal/flash';
import { Config } from '../general/Config';
import { cutPieces } from './blockPictures';

test('the pieces of a block cover it without gaps, and their edges are smooth', () => {
  const SIDE = Config.GRIDSIZE;
  const bitmapData = new BitmapData(SIDE, SIDE, true, 0xff204060);
  const corner = (x: number, y: number) => new b2Vec2(x / Config.m_physScale, y / Config.m_physScale);
  const [left, top, right, bottom, middle] = [
    [-20, 4],
    [-7, -20],
    [20, -3],
    [-20, 20],
    [2, 1],
  ].map(([x = 0, y = 0]) => corner(x, y)) as [b2Vec2, b2Vec2, b2Vec2, b2Vec2, b2Vec2];
  const outlines = [
    [left, corner(-20, -20), top, middle],
    [top, corner(20, -20), right, middle],
    [right, corner(20, 20), bottom, left, middle],
  ];
  const picture = { x: -20, y: -20, bitmapData, scale: 1 };
  const { pixels, width } = cutPieces(outlines, { picture, cracks: null, rotation: 0, brightness: 1 }).__sizedPixels();
  let parts = 0;
  for (let y = 0; y < SIDE; y++)
    for (let x = 0; x < SIDE; x++) {
      // The pieces start `width / 3` apart, which includes the gap between them. Byte 3 of a pixel
      // is its alpha.
      const alphas = [0, 1, 2].map((piece) => pixels[4 * (y * width + piece * (width / 3) + x) + 3]!);
      const sum = alphas.reduce((a, b) => a + b);
      // The tolerance leaves room for rounding and for slivers under 2%, which `cutPieces` leaves
      // out and which are worth up to 5 each.
      assert.ok(Math.abs(sum - 255) < 12, `${x}, ${y}: ${alphas}`);
      parts += Number(alphas.some((alpha) => alpha > 0 && alpha < 255));
    }
  assert.ok(parts > SIDE && parts < 4 * SIDE, `${parts} pixels lie on the cuts`);
});
