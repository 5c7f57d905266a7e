// Finds the units that enemies attack.

import { Battle } from '../../battlefield/battleState';
import type { Place } from '../../general/place';
import type { ArmyUnitInPlay } from '../ArmyUnitInPlay';
import type { FragileBlock } from '../FragileBlock';
import type { ObjectClip } from './clips';

/** Returns the horizontal plus the vertical distance from a place to a unit's clip, in pixels. */
const distanceTo = (unit: ArmyUnitInPlay | null, { x, y }: Place): number =>
  unit?.clip ? Math.abs(unit.clip.x - x) + Math.abs(unit.clip.y - y) : Number.POSITIVE_INFINITY;
/** Returns true if a unit can be attacked and is nearer than the present target. */
export const isBetterTarget = (unit: ArmyUnitInPlay, target: ArmyUnitInPlay | null, from: Place): boolean =>
  unit.canBeAttacked && distanceTo(unit, from) < distanceTo(target, from);
export const isInRange = ({ type }: FragileBlock, { x }: ObjectClip, { clip }: ArmyUnitInPlay): boolean =>
  clip !== null && Math.abs(clip.x - x) <= type.range;

/** Returns the nearest unit ahead. If the selected unit is in range, the search ends with it. */
export function findTarget(object: FragileBlock, clip: ObjectClip): ArmyUnitInPlay | null {
  let target: ArmyUnitInPlay | null = null;
  for (const unit of Battle.levelUnits) {
    const isAhead = ((unit.clip?.x ?? 0) - clip.x) * object.blockDir > 0;
    if (!isAhead || unit.zapCountDown || !isBetterTarget(unit, target, clip)) continue;
    target = unit;
    if (unit.selected && isInRange(object, clip, unit)) break;
  }
  return target;
}
/** Turns an enemy towards units that are nearer than its target, even if they are behind it. */
export function turnToNearest(object: FragileBlock, clip: ObjectClip, target: ArmyUnitInPlay | null): void {
  for (const unit of Battle.levelUnits) {
    if (!unit.clip || !isBetterTarget(unit, target, clip)) continue;
    target = unit;
    if (unit.selected && isInRange(object, clip, unit)) return;
    object.face(unit.clip.x < clip.x ? -1 : 1);
  }
}
