// Fires the shots of enemies.

import { b2Segment, type b2Shape } from '../../../../../physics/box2d';
import type { int } from '../../../../kernel/asc';
import { positionIn } from '../../../../playerglobal/extensions';
import { battleChance } from '../../../battlefield/battleChance';
import { Battle } from '../../../battlefield/battleState';
import { SOLID } from '../../../battlefield/layers';
import { allExcept, CollisionFilterDefs as Filter } from '../../../box2dTiles/CollisionFilterDefs';
import { tileOf } from '../../../box2dTiles/Tile';
import { Config } from '../../../general/Config';
import type { ObjectType } from '../../../tables/FragileBlockConfig';
import type { ArmyUnitInPlay } from '../../ArmyUnitInPlay';
import { CannonBall } from '../../CannonBall';
import type { FragileBlock } from '../../FragileBlock';
import type { ObjectClip } from '../clips';

/** Base speed of shots, in metres a second. */
const SPEED = 25;
/** The angle between the shots of a volley, in radians. */
const SPREAD = 0.05;
/** The search for blocks between an enemy and its target finds at most this many shapes. Others are ignored. */
const MOST_SHAPES = 25;
const line = new b2Segment();
const met: b2Shape[] = [];

/** Changes a shot before it is launched. `index` is its number in the volley, counted from 0. */
type Change = (shot: CannonBall, index: int) => void;

/** Fires one shot or three. `angle` is their direction in radians. 0: straight ahead, positive: down. */
export function fireVolley(enemy: FragileBlock, clip: ObjectClip, angle: number, change?: Change): void {
  const { container, type } = enemy;
  const { badgun, bossAttack } = clip.unitstate;
  const muzzle = badgun?.shootPoint ?? bossAttack?.shootPoint;
  const { x, y } = muzzle && container ? positionIn(container, muzzle) : enemy;
  const count = type.isTripleShot ? 3 : 1;
  for (let i = 0; i < count; i++) {
    const shot = createShot(enemy);
    change?.(shot, i);
    launch(shot, enemy, x, y, angle + SPREAD * (i - (count - 1) / 2));
  }
}
/** Returns true if a solid block lies between the enemy and a unit. */
export function isBehindBlocks(enemy: FragileBlock, { aimPoint }: ObjectClip, unit: ArmyUnitInPlay): boolean {
  const { container, box2dBody } = enemy;
  if (!unit.box2dBody) return true;
  line.p1.SetV(box2dBody!.GetPosition());
  if (aimPoint && container) {
    const { x, y } = positionIn(container, aimPoint);
    line.p1.Set(x / Config.m_physScale, y / Config.m_physScale);
  }
  line.p2.SetV(unit.box2dBody.GetPosition());
  const count = Battle.world?.Raycast(line, met, MOST_SHAPES, true) ?? 0;
  for (let i = 0; i < count; i++) {
    const tile = tileOf(met[i]!.m_body);
    if (tile?.kind === 'unit') return false;
    if (tile?.kind === 'block' && tile.blockLayer === SOLID && !tile.isSensor) return true;
  }
  return false;
}

function createShot({ type, container }: FragileBlock): CannonBall {
  const ball = CannonBall.of(type.weapon, container);
  ball.shapeCollisionFilterCat = Filter.BADBULLETSCAT;
  ball.shapeCollisionFilterMask = allExcept(
    Filter.BACKLAYERBLOCKSCAT,
    Filter.BLOCKCHUNKFILTERCAT,
    Filter.FRONTLAYERBLOCKSCAT,
    Filter.BADBULLETSCAT,
  );
  return ball;
}
function launch(ball: CannonBall, { type, blockDir }: FragileBlock, x: number, y: number, angle: number): void {
  const speed = SPEED * type.shotSpeed * spreadOfSpeed(ball, type);
  const clip = ball.launch(x, y, Math.cos(angle) * blockDir * speed, Math.sin(angle) * speed);
  clip.scaleX = type.weapon.scale;
  clip.scaleY = type.weapon.scale;
}
/** Returns a random factor for the speed of a shot, so that the shots of a volley spread. 1 for single shots. */
function spreadOfSpeed({ homer, homeInTime }: CannonBall, { isTripleShot }: ObjectType): number {
  if (homer && homeInTime > 0) return 0.3 + 0.7 * battleChance.random();
  return isTripleShot ? 0.6 + 0.4 * battleChance.random() : 1;
}
