/*
 * Renders one square tile with two stamps into a bitmap and compares five pixels. The order
 * matters: `create` needs a world, `place` positions the body, and `finaliseStamps` does nothing
 * before `place` has made the picture.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { b2AABB, b2Vec2, b2World } from '../../../physics/box2d';
import { startContext } from '../../../tools/testing/renderer';
import { setFields } from '../../../tools/testing/setFields';
import { BitmapData, Matrix, MovieClip, Sprite } from '../../playerglobal/flash';
import { startPhysics } from '../../start/startPhysics';
import { Battle } from '../battlefield/battleState';
import { cornersOf } from './basicTile';
import { TexturedShapeTile } from './TexturedShapeTile';

await startPhysics();
startContext();
const stamp = (color: number, x: number, y: number, side: number): MovieClip => {
  const clip = new MovieClip();
  clip.graphics.beginFill(color);
  clip.graphics.drawRect(x, y, side, side);
  return clip;
};

test('a tile draws its shape with an outline, and stamps behind and inside it', () => {
  const area = new b2AABB();
  area.upperBound.Set(10, 10);
  setFields(Battle, { world: new b2World(area, new b2Vec2(), true) });
  const tile = new TexturedShapeTile();
  const map = new Sprite();
  setFields(tile, {
    container: map,
    fillColour: 0x00ff00,
    outlineColour: 0x0000ff,
    pointList: cornersOf([-10, -10, 10, -10, 10, 10, -10, 10]),
  });
  tile.create();
  tile.place(50, 50, Math.PI / 2);
  // The quarter turn maps a local point (x, y) to (50 - y, 50 + x), so this stamp covers 47 to 53
  // across and 30 to 36 down, above the square.
  tile.addBackStamp(stamp(0xff0000, -20, -3, 6));
  // Overlaps the square's edge on purpose: local (7, -12) lies in the stamp but outside the shape,
  // so the mask must leave map pixel (62, 57) transparent.
  tile.addMaskedStamp(stamp(0xffffff, 5, -15, 20));
  tile.finaliseStamps();
  const picture = new BitmapData(100, 100, true, 0);
  picture.draw(map, new Matrix());
  // the tile is turned by a quarter: its left side is at the top
  const colours = { middle: [50, 50], outline: [50, 39], behind: [50, 33], inside: [55, 57], outside: [62, 57] };
  const found = Object.entries(colours).map(([name, [x = 0, y = 0]]) => [name, picture.getPixel32(x, y).toString(16)]);
  assert.deepEqual(Object.fromEntries(found), {
    middle: 'ff00ff00',
    outline: 'ff0000ff',
    behind: 'ffff0000',
    inside: 'ffffffff',
    outside: '0',
  });
  tile.destroy();
  assert.equal(map.numChildren, 0);
  // Cleared last because `destroy` removes the body through this world.
  setFields(Battle, { world: null });
});
