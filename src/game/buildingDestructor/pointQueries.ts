// Finds the tile at a point of the map, in metres.
import type { b2Vec2 } from '../../../physics/box2d';
import type { int } from '../../kernel/asc';
import { BACK, FRONT, SOLID } from '../battlefield/layers';
import { blockGrid } from '../box2dTiles/blockGrid';
import type { CrackableBlock } from '../box2dTiles/CrackableBlock';
import { tiles } from '../box2dTiles/tileLists';
import { Config } from '../general/Config';
import { Cor } from '../general/Cor';
import { isNear } from '../general/place';
import { FragileBlockConfig as Kind } from '../tables/FragileBlockConfig';
import type { ArmyUnitInPlay } from './ArmyUnitInPlay';
import type { FragileBlock } from './FragileBlock';
import { pointer } from './input';

const byShape = (block: CrackableBlock, point: b2Vec2): boolean => block.testPoint(point);
const byCell = (block: CrackableBlock, point: b2Vec2): boolean => block.testPointGrid(point);
/** No corner of an object's shape is further away from the object's position than this, in metres. */
const REACH =
  (Math.SQRT2 / Config.m_physScale) *
  Math.max(
    ...Kind.ALLFRAGILEBLOCKS.flatMap(({ shape, extraShapes }) => [shape, ...extraShapes])
      .flat()
      .map(Math.abs),
  );

export const testForBlock_layer = (point: b2Vec2, layer: int): CrackableBlock | null =>
  blockGrid.find(point, layer, byShape);
/** Returns a block of any layer, or null. If there are several, returns the one that was built first. */
export function testForBlock(point: b2Vec2): CrackableBlock | null {
  return testForBlock_layer(point, BACK) ?? testForBlock_layer(point, SOLID) ?? testForBlock_layer(point, FRONT);
}
/** Like `testForBlock_layer`, but each block covers its whole cell of the grid, whatever its shape is. */
export const testForBlock_layer_grid = (point: b2Vec2, layer: int): CrackableBlock | null =>
  blockGrid.find(point, layer, byCell);
export function testForBaddie(point: b2Vec2, except: FragileBlock | null = null): FragileBlock | null {
  const { levelBadUnits: objects } = tiles;
  for (let i = 0; i < objects.length; i++) {
    const object = objects[i]!;
    const place = object.box2dBody?.GetPosition();
    if (object !== except && place && isNear(place, point, REACH) && object.testPoint(point)) return object;
  }
  return null;
}
export const testForUnit = (point: b2Vec2): ArmyUnitInPlay | null =>
  tiles.levelUnits.find((unit) => unit.isAlive && unit.testPoint(point)) ?? null;

/** Returns the living unit under the pointer. If there are several, returns the one that is drawn on top. */
export function testForUnit_mouse(): ArmyUnitInPlay | null {
  const x = Cor.toStageX(pointer.x);
  const y = Cor.toStageY(pointer.y);
  let found: ArmyUnitInPlay | null = null;
  let highest = -1;
  for (const unit of tiles.levelUnits) {
    const { clip } = unit;
    if (!clip?.parent || !unit.isAlive || !clip.unitSelectArea.hitTestPoint(x, y)) continue;
    const height = clip.parent.getChildIndex(clip);
    if (height <= highest) continue;
    found = unit;
    highest = height;
  }
  return found;
}
