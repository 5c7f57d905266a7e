// Lets enemies find a target, aim at it and attack.
import type { b2Body } from '../../../../physics/box2d';
import type { int } from '../../../kernel/asc';
import { Config } from '../../general/Config';
import { Trig } from '../../general/Trig';
import { SoundController } from '../../sound/SoundController';
import { Battle } from '../battleState';
import type { FragileBlock } from '../FragileBlock';
import { type ObjectClip, placeOf, scale } from './clips';
import { leap } from './movement';
import { fireVolley } from './shots';

type Unit = (typeof Battle.levelUnits)[number];

/** An enemy that shoots stands still until it has had no target for this many frames. */
const PAUSE = 30;
/** A hopping enemy that finds a target hops within this many frames. */
const SOON = 20;
// limits of a gun's angle in degrees: 0 is straight ahead, -90 is up
const HIGHEST = -65;
const LOWEST = 55;
/** The fixed angle of a flyer's gun, in degrees. */
const FLYER_ANGLE = 20;
/** Enemies notice shots that hit something closer than this, in metres. */
const HEARING = 150 / Config.m_physScale;
/** An enemy that blows itself up starts its countdown only if the unit's height differs by at most this many pixels. */
const LEVEL = 60;
/** Makes an enemy look for a target, aim at it and attack. Called each frame for living enemies that are armed. */
export function aimAndShoot(enemy: FragileBlock): void {
  const { clip, type } = enemy;
  if (enemy.stunTime > 0 || !clip?.parent) return;
  if (type.isBoss) {
    if (isLoaded(enemy) && enemy.__state === 'normal' && clip.unitstate.bossAttack?.attacking) fireVolley(enemy);
    reload(enemy);
    return;
  }
  enemy.unitDistance = Number.POSITIVE_INFINITY;
  enemy.__unitHeight = Number.POSITIVE_INFINITY;
  findTarget(enemy, clip, false);
  if (hasTarget(enemy)) engage(enemy, clip);
  if (type.attack !== 'spawns') noticeShots(enemy);
  if (type.attack === 'selfDestructs' && enemy.selfDestructCountDown > 0) findTarget(enemy, clip, true);
  reload(enemy);
  if (enemy.nest) enemy.nest.update(clip);
  else if (type.attack === 'selfDestructs') countDown(enemy, clip);
  else showGun(enemy, clip);
}
const isLoaded = ({ reloadCount, type }: FragileBlock): boolean => reloadCount === type.reloadTime;
function reload(enemy: FragileBlock): void {
  enemy.reloadCount++;
  if (enemy.reloadCount > enemy.type.reloadTime) enemy.reloadCount = 0;
}
const hasTarget = ({ nearestUnit, unitDistance, type }: FragileBlock): boolean =>
  nearestUnit?.__isAlive === true && unitDistance <= type.range;

/**
 * Finds the nearest unit ahead and stores it in `nearestUnit`. If the selected unit is in range, the search ends with
 * it. If `tracks` is true, units behind the enemy are found as well, and the enemy turns towards the unit.
 */
function findTarget(enemy: FragileBlock, { x, y }: ObjectClip, tracks: boolean): void {
  let isNew = false;
  for (const unit of Battle.levelUnits) {
    const at = unit.clip;
    if (at && (tracks || isAhead(enemy, unit, at.x - x)) && unit.__canBeAttacked) {
      const distance = Math.abs(at.x - x);
      const height = Math.abs(at.y - y);
      if (distance + height < enemy.unitDistance + enemy.__unitHeight) {
        enemy.nearestUnit = unit;
        enemy.unitDistance = distance;
        enemy.__unitHeight = height;
        isNew = true;
        if (unit.selected && distance <= enemy.type.range) return;
      }
    }
    if (tracks && isNew) enemy.__face((enemy.nearestUnit?.clip?.x ?? x) < x ? -1 : 1);
  }
}
const isAhead = ({ blockDir }: FragileBlock, { zapCountDown }: Unit, way: number): boolean =>
  !zapCountDown && way * blockDir > 0;

/** Aims at the target, and attacks it if the weapon is loaded. */
function engage(enemy: FragileBlock, clip: ObjectClip): void {
  const { type } = enemy;
  const unit = enemy.nearestUnit as Unit;
  if (type.attack === 'shoots' && type.movement !== 'hops') enemy.movementPaused = PAUSE;
  if (enemy.jumpDelay > SOON) {
    enemy.jumpDelay = SOON;
    enemy.jumpBack = true;
  }
  sway(enemy);
  aimAt(enemy, clip, unit);
  const { badgun, badhead } = clip.unitstate;
  const angle = limitAngle(enemy, enemy.fireAngle * Trig.RADCONVERT - clip.rotation * enemy.blockDir);
  if (badgun) badgun.rotation = angle;
  if (badhead) badhead.rotation = angle / 2;
  if (!enemy.canShoot) return;
  if (isLoaded(enemy) && !unit.isHidden) attack(enemy, unit);
  if (type.attack === 'leaps' && enemy.__state !== 'attack' && isLoaded(enemy)) leap(enemy);
  else if (type.attack === 'selfDestructs' && enemy.selfDestructCountDown < 0 && Math.abs(unit.y - enemy.y) <= LEVEL)
    enemy.selfDestructCountDown = type.reloadTime;
  else enemy.nest?.noticeUnit();
}
function sway(enemy: FragileBlock): void {
  enemy.aimWave += 0.3 * enemy.aimWaveDir;
  if (enemy.aimWave > 0.6) enemy.aimWaveDir = -1;
  else if (enemy.aimWave < -3.2) enemy.aimWaveDir = 1;
}
/** Sets `fireAngle`. The further away the unit is, the higher the enemy aims. */
function aimAt(enemy: FragileBlock, clip: ObjectClip, unit: Unit): void {
  const { aimPoint } = clip;
  const from = aimPoint && enemy.container ? placeOf(aimPoint, enemy.container) : clip;
  const target = unit.clip ?? unit;
  const straight = Math.atan2(target.y - from.y, (target.x - from.x) * enemy.blockDir);
  enemy.fireAngle = straight + (enemy.aimWave - enemy.unitDistance / 40) / Trig.RADCONVERT;
}
/**
 * Returns the angle limited to the range of the enemy's gun, in degrees. Sets `canShoot` to false if the angle had to
 * be limited.
 */
function limitAngle(enemy: FragileBlock, angle: number): number {
  const { movement, attack } = enemy.type;
  if (movement === 'flies') return FLYER_ANGLE;
  if (attack === 'leaps') return angle;
  const [highest, lowest] = movement === 'fixed' ? [-180, 0] : [HIGHEST, LOWEST];
  const limited = Math.min(Math.max(angle, highest), lowest);
  enemy.canShoot = limited === angle;
  return movement === 'drives' ? Math.min(limited, 0) : limited;
}
function attack(enemy: FragileBlock, unit: Unit): void {
  const { type } = enemy;
  if (type.weapon.attack === 'lightning') {
    enemy.lightning.strike(unit);
    SoundController.playSound('teslaFire');
  } else if (type.weapon.attack === 'shot' && (enemy.__state === 'normal' || enemy.__state === 'attack'))
    fireVolley(enemy);
}

/** Turns the enemy towards the place that a shot came from, if the shot has hit something nearby. */
function noticeShots(enemy: FragileBlock): void {
  const place = (enemy.box2dBody as b2Body).GetPosition();
  for (const { x, y, vx } of Battle.bulletContactPositions) {
    if (Math.hypot(x - place.x, y - place.y) > HEARING) continue;
    const direction: int = x > place.x ? (vx < 0 ? 1 : 0) : vx > 0 ? -1 : 0;
    if (!direction || direction === enemy.blockDir) continue;
    enemy.__face(direction);
    enemy.clip?.exclaimMark?.gotoAndPlay(2);
  }
}

// animating guns, exploding enemies and nests

/**
 * Makes the gun tremble just before it shoots. Without a target, the gun slowly turns back until it points straight
 * ahead.
 */
function showGun(enemy: FragileBlock, { unitstate: { badgun, badhead } }: ObjectClip): void {
  if (!badgun) return;
  const { type, reloadCount } = enemy;
  const charge = reloadCount / type.reloadTime;
  const isReady = enemy.canShoot && hasTarget(enemy);
  const scale = type.gunScale * (isReady && charge > 0.6 ? 1 + 0.05 * Math.sin(50 * charge) : 1);
  if (badgun.scaleX !== scale) {
    badgun.scaleX = scale;
    badgun.scaleY = scale;
  }
  if (isReady) return;
  enemy.reloadCount = 0;
  const { rotation } = badgun;
  if (!rotation) return;
  badgun.rotation = Math.sign(rotation) * Math.max(Math.abs(rotation) - 3, 0);
  if (badhead) badhead.rotation = badgun.rotation / 2;
}
/** Makes an enemy that blows itself up swell while its countdown runs, and lets it explode at the end. */
function countDown(enemy: FragileBlock, { unitstate }: ObjectClip): void {
  if (enemy.selfDestructCountDown <= 0) return;
  const time = enemy.type.reloadTime;
  const left = --enemy.selfDestructCountDown;
  if (left > 0) {
    scale(unitstate, 1 + (time - left) / time / 2);
    return;
  }
  enemy.__queueToExplode();
  enemy.blockHealth = 0;
}
