// Finds the units that enemies attack.

import { tiles } from '../../../box2dTiles/tileLists';
import type { Place } from '../../../general/place';
import type { ArmyUnitInPlay } from '../../ArmyUnitInPlay';
import type { FragileBlock } from '../../FragileBlock';

/** Returns the horizontal plus the vertical distance between two places, in pixels. */
const distance = (a: Place, b: Place): number => Math.abs(a.x - b.x) + Math.abs(a.y - b.y);
/** Returns true if a unit can be attacked and is nearer than the present target. */
export const isBetterTarget = (unit: ArmyUnitInPlay, target: ArmyUnitInPlay | null, from: Place): boolean =>
  unit.canBeAttacked && (!target || distance(unit, from) < distance(target, from));
export const isInRange = (object: FragileBlock, unit: ArmyUnitInPlay): boolean =>
  Math.abs(unit.x - object.x) <= object.type.range;

/** Returns the nearest unit ahead. If the selected unit is in range, the search ends with it. */
export function findTarget(object: FragileBlock): ArmyUnitInPlay | null {
  let target: ArmyUnitInPlay | null = null;
  for (const unit of tiles.levelUnits) {
    const isAhead = (unit.x - object.x) * object.blockDir > 0;
    if (!isAhead || unit.zapCountDown || !isBetterTarget(unit, target, object)) continue;
    target = unit;
    if (unit.selected && isInRange(object, unit)) break;
  }
  return target;
}
/** Turns an enemy towards units that are nearer than its target, even if they are behind it. */
export function turnToNearest(object: FragileBlock, target: ArmyUnitInPlay | null): void {
  for (const unit of tiles.levelUnits) {
    if (!isBetterTarget(unit, target, object)) continue;
    target = unit;
    if (unit.selected && isInRange(object, unit)) return;
    object.face(unit.x < object.x ? -1 : 1);
  }
}
