import { Battle } from '../../battlefield/battleState';
import { isNear } from '../../general/place';
import type { ArmyUnitInPlay } from '../ArmyUnitInPlay';
import type { FragileBlock } from '../FragileBlock';
import type { ObjectClip } from './clips';

/** Only units closer than this can rescue people or pick up gems, in pixels along each axis. */
const REACH = 75;

function isReachedBy(clip: ObjectClip, unit: ArmyUnitInPlay): boolean {
  const area = clip.unitstate.collectHitArea;
  if (!area || !unit.clip || !unit.onScreen || !unit.isAlive) return false;
  return isNear(unit.clip, clip, REACH) && area.hitTestObject(unit.clip.unitSelectArea);
}
/** Collects a person or a gem if a unit touches it. Returns true in this case. */
export function collect(object: FragileBlock, clip: ObjectClip): boolean {
  if (!object.onScreen || !Battle.levelUnits.some((unit) => isReachedBy(clip, unit))) return false;
  object.show('collected');
  object.bringToFront();
  return true;
}
