// What stands at a point of the map.
import type { b2Vec2 } from '../../../physics/box2d';
import { Point } from '../../playerglobal/flash';
import { blockGrid } from '../box2dTiles/blockGrid';
import type { CrackableBlock } from '../box2dTiles/CrackableBlock';
import { Cor } from '../Cor';
import type { ArmyUnitInPlay } from './ArmyUnitInPlay';
import { BuildingDestructorMain } from './BuildingDestructorMain';

const byShape = (block: CrackableBlock, point: b2Vec2): boolean => block.testPoint(point);
const byCell = (block: CrackableBlock, point: b2Vec2): boolean => block.testPointGrid(point);
const isAlive = (unit: ArmyUnitInPlay): boolean => unit.armyUnitStat.currentHealth > 0;
const pointer = new Point();

BuildingDestructorMain.__provide({
  testForBlock: (point) => blockGrid.findInAnyLayer(point, byShape),
  testForBlock_layer: (point, layer) => blockGrid.find(point, layer, byShape),
  testForBlock_layer_grid: (point, layer) => blockGrid.find(point, layer, byCell),
  testForBaddie: (point, except = null) =>
    BuildingDestructorMain.levelBadUnits.find((object) => object !== except && object.testPoint(point)) ?? null,
  testForUnit: (point) =>
    BuildingDestructorMain.levelUnits.find((unit) => isAlive(unit) && unit.testPoint(point)) ?? null,

  /** The one that lies on top. */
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
