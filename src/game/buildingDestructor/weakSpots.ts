// Where shots and blasts hurt a level object.
import { type DisplayObject, type MovieClip, Point } from '../../playerglobal/flash';
import { BuildingDestructorMain as Battle } from './BuildingDestructorMain';
import type { FragileBlock } from './FragileBlock';
import { FragileBlockConfig } from './FragileBlockConfig';

interface Armed extends MovieClip {
  readonly vulnerableArea?: DisplayObject | null;
}
interface Creature extends Armed {
  readonly unitstate?: (MovieClip & { readonly badgun?: Armed | null; readonly bossAttack?: Armed | null }) | null;
}
const place = new Point();

/** Whether a shot that strikes at a place of the map hurts. Most objects have no weak spot: they are hurt everywhere. */
export function isHitAt(object: FragileBlock, x: number, y: number): boolean {
  const { vulnerableArea, unitstate } = object.clip as Creature;
  let spot = vulnerableArea ?? unitstate?.badgun?.vulnerableArea;
  if (!spot && object.blockDefArray[FragileBlockConfig.BOSSATTACK]) {
    spot = unitstate?.bossAttack?.vulnerableArea;
    if (!spot) return unitstate?.currentLabel === 'idle';
  }
  if (!spot || !Battle.gameContainer) return true;
  place.x = x;
  place.y = y;
  const seen = Battle.gameContainer.localToGlobal(place);
  return spot.hitTestPoint(seen.x, seen.y, true);
}
