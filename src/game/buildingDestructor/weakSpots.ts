// Finds out whether a shot or an explosion damages a level object.
import { type DisplayObject, Point } from '../../playerglobal/flash';
import { Battle } from '../battlefield/battleState';
import type { FragileBlock } from './FragileBlock';

const place = new Point();

/** Returns the area where hits damage the object. Null: it has no such area, or hides it at the moment. */
export function weakSpotOf({ clip }: FragileBlock): DisplayObject | null {
  const { badgun, bossAttack } = clip?.unitstate ?? {};
  return clip?.vulnerableArea ?? badgun?.vulnerableArea ?? bossAttack?.vulnerableArea ?? null;
}
/**
 * Returns true if a hit at a point of the map damages the object. Objects without a weak spot can be damaged
 * everywhere.
 */
export function isHitAt(object: FragileBlock, x: number, y: number): boolean {
  const spot = weakSpotOf(object);
  if (!spot && object.type.isArmoured) return object.state === 'idle';
  if (!spot) return true;
  place.x = x;
  place.y = y;
  const seen = Battle.mapContainer.localToGlobal(place);
  return spot.hitTestPoint(seen.x, seen.y, true);
}
