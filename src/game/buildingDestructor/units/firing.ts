// Fires the weapons of the player's units.
import { ArmyUnit } from '../../campaign/ArmyUnit';
import { Config } from '../../general/Config';
import { screen } from '../../general/screen';
import { SoundController } from '../../sound/SoundController';
import type { ArmyUnitInPlay } from '../ArmyUnitInPlay';
import { battleChance } from '../battleChance';
import { Battle, results } from '../battleState';
import { CannonBall } from '../CannonBall';
import { explode } from '../explosions';
import type { FragileBlock } from '../FragileBlock';
import { placeOf } from '../objects/clips';
import type { UnitClip } from './clips';

/** Base speed of shots, in metres a second. */
const SPEED = 12;
// factors of the speed for shots with and without a fuse
const WITH_FUSE = 1.4;
const WITHOUT_FUSE = 1.2;
/** The angle between the shots of a volley, in radians. Also the largest random deviation of each shot. */
const SPREAD = 0.05;
/** The starting points of a volley's shots are spread at random over this many pixels. */
const JITTER = 10;
/** Range of a unit's lightning, in pixels. */
const ZAP_REACH = 250;
/** Lightning starts this many pixels above the unit's position, at the top of its weapon. */
const COIL = 40;
/** Damage that kills any unit. */
const DEADLY = 1000;

export function fireWeapon(unit: ArmyUnitInPlay): void {
  const { clip, type } = unit;
  const { attack } = type.ammo;
  if (unit.reloadCount > 0 || !clip?.parent || unit.teleporting) return;
  // a mech can't shoot while it strikes; paralysed tanks and aircraft can
  if ((type.isMech || attack === 'selfDestruct') && (unit.__state === 'fire' || unit.__state === 'shock')) return;
  if (attack === 'blow') hitNearby(unit, clip);
  else if (attack === 'lightning') pickTarget(unit, clip);
  else if (attack === 'selfDestruct') boom(unit, clip);
  else if (attack === 'shot' && (type.firesOnTheMove || unit.__state === 'aiming')) shootVolley(unit, clip);
}
function hideArrows(): void {
  screen.battleScreen.arrows_overlay.gotoAndStop('off');
}
function reload(unit: ArmyUnitInPlay): void {
  unit.reloadCount = unit.type.reloadTime;
  results.combo = 0;
  results.levelAmmoCost += unit.type.ammo.cost;
}

// attacking with projectiles

function shootVolley(unit: ArmyUnitInPlay, clip: UnitClip): void {
  hideArrows();
  for (const spread of unit.type.isTripleShot ? [-SPREAD, 0, SPREAD] : [0]) shoot(unit, clip, spread);
  reload(unit);
  if (unit.type.isMech) return;
  unit.__show('fire');
  const { choppa } = clip.unitState;
  if (choppa && choppa.currentLabel !== 'fire') choppa.gotoAndStop('fire');
}
function shoot(unit: ArmyUnitInPlay, clip: UnitClip, spread: number): void {
  const { ammo, isTripleShot: isTriple } = unit.type;
  const { unitRank: rank } = unit.armyUnitStat;
  const ball = CannonBall.__of(ammo, unit.container);
  ball.power *= ArmyUnit.SHOTPOWERMULT[rank] as number;
  ball.friendly = true;
  ball.__spareFriends();
  if (ammo.bounces) {
    ball.friction = 5;
    ball.restitution = 0.2;
  }

  const jitter = (): number => (isTriple ? battleChance.below(JITTER) - JITTER / 2 : 0);
  const { x, y } = muzzleOf(unit, clip);
  const angle = unit.fireAngle + spread + (isTriple ? 2 * SPREAD * battleChance.random() - SPREAD : 0);
  const speed = speedOfShots(unit) * (isTriple ? 0.6 + 0.4 * battleChance.random() : 1);
  const ahead = Math.cos(angle) * clip.scaleX;
  const picture = ball.__launch(x + jitter(), y + jitter(), ahead * speed, Math.sin(angle) * speed);
  picture.ammo?.gotoAndStop(ArmyUnit.SHOTAMMOFRAME[rank] as number);
  if (ammo.sound) SoundController.playSound(ammo.sound);
}
/** Returns the initial speed of the unit's shots, in metres a second. */
export function speedOfShots({ type, fireRatio }: ArmyUnitInPlay): number {
  const push = type.ammo.fuseTime > 0 ? WITH_FUSE * fireRatio : WITHOUT_FUSE;
  return SPEED * type.shotSpeed * push;
}
export function muzzleOf({ container }: ArmyUnitInPlay, clip: UnitClip): { readonly x: number; readonly y: number } {
  const { gun, bazooka, choppa } = clip.unitState;
  const muzzle = gun?.shootPoint ?? bazooka?.shootPoint ?? choppa?.shootPoint;
  return muzzle && container ? placeOf(muzzle, container) : clip;
}

// attacking with lightning

/** Starts a lightning strike on the nearest enemy within reach. */
function pickTarget(unit: ArmyUnitInPlay, clip: UnitClip): void {
  let nearest = ZAP_REACH;
  let target: FragileBlock | null = null;
  for (const enemy of Battle.levelBadUnits) {
    if (!enemy.clip || !enemy.__isAlive) continue;
    const distance = Math.hypot(enemy.clip.x - clip.x, enemy.clip.y - clip.y);
    if (distance > nearest || (target && distance === nearest)) continue;
    nearest = distance;
    target = enemy;
  }
  if (!target) return;
  unit.lightning.strike(target);
  reload(unit);
  SoundController.playSound('teslaFire');
}
/** Continues the unit's strike on an enemy, which paralyses the enemy for another frame. Called each frame. */
export function zap(unit: ArmyUnitInPlay, clip: UnitClip): void {
  if (!unit.__isAlive || unit.teleporting || unit.zapCountDown) unit.lightning.stop();
  else unit.lightning.update(clip.x, clip.y - COIL);
}

// attacking at close range

/** Makes the unit explode. */
function boom(unit: ArmyUnitInPlay, { unitState: { sonicboomer } }: UnitClip): void {
  if (!unit.selected) return;
  sonicboomer?.gotoAndStop('fire');
  explode(unit, unit.type.ammo.power, 2);
  unit.invincibility = 0;
  unit.applyDamage(DEADLY);
  reload(unit);
}
/** Hits the enemies just ahead. Enemies that can't move are damaged, others only turn towards the unit. */
function hitNearby(unit: ArmyUnitInPlay, clip: UnitClip): void {
  reload(unit);
  unit.__show('fire');
  hideArrows();
  for (const enemy of Battle.levelBadUnits) {
    const { clip: target, type } = enemy;
    if (!target || !enemy.__isAlive) continue;
    const way = target.x - clip.x;
    if (way * clip.scaleX <= 0 || Math.abs(way) > Config.GRIDSIZE || Math.abs(target.y - clip.y) > Config.GRIDSIZE)
      continue;
    if (type.movement === 'stands') enemy.applyDamage(unit.type.ammo.power);
    else if (type.movement !== 'fixed') {
      enemy.__face(way > 0 ? -1 : 1);
      target.exclaimMark?.gotoAndPlay(2);
    }
  }
}
