// Finds the tile at a point of the map.
import type { b2Vec2 } from '../../../physics/box2d';
import { Point } from '../../playerglobal/flash';
import { blockGrid } from '../box2dTiles/blockGrid';
import type { CrackableBlock } from '../box2dTiles/CrackableBlock';
import { Cor } from '../Cor';
import { Config } from '../game/Config';
import type { ArmyUnitInPlay } from './ArmyUnitInPlay';
import { BuildingDestructorMain } from './BuildingDestructorMain';
import { isAlive } from './command';
import type { FragileBlock } from './FragileBlock';
import { FragileBlockConfig as Kind } from './FragileBlockConfig';

const byShape = (block: CrackableBlock, point: b2Vec2): boolean => block.testPoint(point);
const byCell = (block: CrackableBlock, point: b2Vec2): boolean => block.testPointGrid(point);
/** No corner of an object's shape is further away from the object's position than this, in metres. */
const REACH =
  (Math.SQRT2 / Config.m_physScale) *
  Math.max(
    ...Kind.ALLFRAGILEBLOCKS.flatMap((row) => [row[Kind.SHAPE], ...(row[Kind.ADDEXTRASHAPES] ?? [])])
      .flat()
      .map(Math.abs),
  );
function isNear({ box2dBody }: FragileBlock, point: b2Vec2): boolean {
  const place = box2dBody?.GetPosition();
  return place !== undefined && Math.abs(place.x - point.x) <= REACH && Math.abs(place.y - point.y) <= REACH;
}
const pointer = new Point();

BuildingDestructorMain.__provide({
  testForBlock: (point) => blockGrid.findInAnyLayer(point, byShape),
  testForBlock_layer: (point, layer) => blockGrid.find(point, layer, byShape),
  testForBlock_layer_grid: (point, layer) => blockGrid.find(point, layer, byCell),
  testForBaddie(point, except = null) {
    const { levelBadUnits: objects } = BuildingDestructorMain;
    for (let i = 0; i < objects.length; i++) {
      const object = objects[i] as FragileBlock;
      if (object !== except && isNear(object, point) && object.testPoint(point)) return object;
    }
    return null;
  },
  testForUnit: (point) =>
    BuildingDestructorMain.levelUnits.find((unit) => isAlive(unit) && unit.testPoint(point)) ?? null,

  /** Returns the living unit under the pointer. If there are several, returns the one that is drawn on top. */
  testForUnit_mouse(): ArmyUnitInPlay | null {
    const { mouseXGlobal, mouseYGlobal } = BuildingDestructorMain;
    pointer.x = Cor.corX(mouseXGlobal);
    pointer.y = Cor.corY(mouseYGlobal);
    let found: ArmyUnitInPlay | null = null;
    let highest = -1;
    for (const unit of BuildingDestructorMain.levelUnits) {
      const { clip } = unit;
      if (!clip?.parent || !isAlive(unit) || !clip.unitSelectArea.hitTestPoint(pointer.x, pointer.y)) continue;
      const height = clip.parent.getChildIndex(clip);
      if (height <= highest) continue;
      found = unit;
      highest = height;
    }
    return found;
  },
});
