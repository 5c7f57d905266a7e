import { tiles } from '../../box2dTiles/tileLists';
import { isNear } from '../../general/place';
import type { ArmyUnitInPlay } from '../ArmyUnitInPlay';
import type { FragileBlock } from '../FragileBlock';

/** Only units closer than this can rescue people or pick up gems, in pixels along each axis. */
const REACH = 75;

function isReachedBy(object: FragileBlock, unit: ArmyUnitInPlay): boolean {
  const area = object.clip?.unitstate.collectHitArea;
  if (!area || !unit.clip || !unit.isActive || !unit.isAlive) return false;
  return isNear(unit, object, REACH) && area.hitTestObject(unit.clip.unitSelectArea);
}
/** Collects a person or a gem if a unit touches it. Returns true in this case. */
export function collect(object: FragileBlock): boolean {
  if (!object.isActive || !tiles.levelUnits.some((unit) => isReachedBy(object, unit))) return false;
  object.show('collected');
  object.bringToFront();
  return true;
}
