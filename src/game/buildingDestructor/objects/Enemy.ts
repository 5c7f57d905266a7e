import type { b2Body } from '../../../../physics/box2d';
import type { int } from '../../../kernel/asc';
import { battleChance } from '../../battlefield/battleChance';
import { Battle } from '../../battlefield/battleState';
import { cornersOf } from '../../box2dTiles/basicTile';
import { Config } from '../../general/Config';
import { START, WORM_ATTACK } from '../../general/labels';
import { Trig } from '../../general/Trig';
import { SoundController } from '../../sound/SoundController';
import type { ArmyUnitInPlay } from '../ArmyUnitInPlay';
import type { FragileBlock } from '../FragileBlock';
import { Bomb } from './Bomb';
import { type ObjectClip, placeOf } from './clips';
import { EnemyLightning, SweepingLightning } from './EnemyLightning';
import { Nest } from './Nest';
import { Hops, Patrol } from './Patrol';
import { fireVolley, isBehindBlocks, randomBossAngle } from './shots';
import { findTarget, isInRange } from './targets';

// units wake an enemy only if their height differs from its own by at most this many pixels
const NEAR = 60;
const NEAR_FLYER = 240;
/** Number of enemies that leave a nest when it wakes. */
const HATCHED_AT_WAKING = 3;
// limits of a gun's angle in degrees: 0 is straight ahead, -90 is up
const HIGHEST = -65;
const LOWEST = 55;
/** The fixed angle of a flyer's gun, in degrees. */
const FLYER_ANGLE = 20;
/** The number of ineffective hits after which an enemy shows the player a tip. */
const TIP_AFTER = 10;
/** Enemies notice shots that hit something closer than this, in metres. */
const HEARING = 150 / Config.m_physScale;

/** What only enemies do: they sleep until a unit comes near. Then they move, aim and attack. */
export class Enemy {
  /** True if the mini map and the arrows show the enemy: nests always, others once they are awake. */
  activated: boolean;
  /** Number of frames for which the enemy is still stunned. It neither moves nor attacks then. */
  stunTime: int = 0;
  /** Number of ineffective hits since the last tip. */
  private bossTipCount: int = 0;
  /** The nest that has released this enemy. */
  spawnedFrom: FragileBlock | null = null;
  /**
   * The unit that was selected when a hit took the last health. It gets the credit in the next frame, even if it has
   * blown itself up meanwhile.
   */
  killer: ArmyUnitInPlay | null = null;
  /** False if the gun can't turn far enough to point at the target. */
  canShoot = true;
  // null if the enemy doesn't do this
  readonly patrol: Patrol | null;
  readonly hops: Hops | null;
  readonly lightning: EnemyLightning | null = null;
  readonly bomb: Bomb | null;
  readonly nest: Nest | null;
  /** Counts the frames up to `reloadTime`. Then the enemy can shoot, and the count starts again. */
  private reloadCount: int = 0;
  /** The battle's frame in which the enemy's waking animation ends. Infinite until the enemy has noticed a unit. */
  private wakeFrame = Number.POSITIVE_INFINITY;
  /** The enemy's aim sways up and down. This is its current deviation, in degrees. */
  private sway = 2 * battleChance.random() - 1;
  /** 1 while `sway` grows, -1 while it shrinks. */
  private swayDirection: int = battleChance.random() > 0.5 ? -1 : 1;
  constructor(readonly object: FragileBlock) {
    const { movement, attack, weapon, sweeps, wakeDistance, isMarkedAsleep } = object.type;
    this.patrol = movement === 'drives' || movement === 'flies' ? new Patrol(this) : null;
    this.hops = movement === 'hops' ? new Hops(this) : null;
    this.bomb = attack === 'selfDestructs' ? new Bomb(object) : null;
    this.nest = attack === 'spawns' ? new Nest(this) : null;
    if (weapon.attack === 'lightning') this.lightning = sweeps ? new SweepingLightning() : new EnemyLightning();
    this.activated = isMarkedAsleep || wakeDistance === Number.POSITIVE_INFINITY;
  }
  /** Loads the weapon. Called once, when the enemy has been added to the map. */
  load(): void {
    this.reloadCount = this.object.type.reloadTime;
  }
  /** Called when the enemy has landed after a leap. It then needs some more time until the next one. */
  rest(): void {
    this.reloadCount = -10;
  }

  /** Called when a hit has done little or no damage, because it has missed the enemy's weak spot or its weak back. */
  noteWeakHit(): void {
    this.bossTipCount++;
  }
  /** Called once a frame, even while the enemy sleeps or can't move. */
  countDown(clip: ObjectClip): void {
    this.patrol?.countDown();
    if (this.object.state === 'idle') this.endWaking();
    if (this.bossTipCount < TIP_AFTER || !this.object.isActive || !clip.tip) return;
    clip.tip.play();
    this.bossTipCount = 0;
  }
  /**
   * Wakes a sleeping enemy if a unit is near, if it burns, or if `force` is true. It moves and attacks once its waking
   * animation has ended.
   */
  activate(force = false): void {
    const { object } = this;
    if (this.wakeFrame === Number.POSITIVE_INFINITY) {
      if (!force && !object.isBurning && !this.isNearUnit()) return;
      this.wakeFrame = Battle.frame + object.type.wakingTime;
      this.activated = true;
      object.clip?.unitstate.popup?.play();
      this.nest?.disturb(HATCHED_AT_WAKING);
      for (const outline of object.type.extraShapes) object.solidShapes.push(object.makePoly(cornersOf(outline)));
    }
    this.endWaking();
  }
  private endWaking(): void {
    if (Battle.frame >= this.wakeFrame) this.object.show('normal');
  }
  private isNearUnit(): boolean {
    const { x, y, type } = this.object;
    return Battle.levelUnits.some((unit) => {
      if (Math.abs(unit.x - x) > type.wakeDistance) return false;
      return type.wakesAtAnyHeight || Math.abs(unit.y - y) <= (unit.type.flies ? NEAR_FLYER : NEAR);
    });
  }

  /** Called each frame unless the enemy is asleep, dead or paralysed. */
  update(clip: ObjectClip, body: b2Body): void {
    const { object } = this;
    this.lightning?.updateStrike(object, clip);
    this.patrol?.update(body);
    this.hops?.update(body);
    if (this.stunTime > 0) {
      this.stunTime--;
      this.lightning?.hide();
    }
    this.canShoot = true;
    if (this.stunTime > 0 || !object.isActive || object.type.sweeps) return;
    if (object.type.isArmoured) {
      this.strike(clip);
      return;
    }
    const nearest = findTarget(object);
    const target = nearest && isInRange(object, nearest) ? nearest : null;
    if (target) this.engage(target, clip);
    if (this.nest) {
      this.nest.update(clip);
      return;
    }
    if (object.type.noticesShots) this.noticeShots();
    if (this.bomb) this.bomb.update(clip, nearest);
    else {
      this.reloadCount = this.isLoaded ? 0 : this.reloadCount + 1;
      this.showGun(clip, target !== null);
    }
  }
  /** Lets the worm shoot during its strikes. */
  private strike(clip: ObjectClip): void {
    const { object } = this;
    const frame = 1 + ((Battle.frame - object.stateStart) % WORM_ATTACK.end);
    if (frame === 1) clip.unitstate.bossAttack?.gotoAndPlay(1); // it has played on while the battle was paused
    if (this.isLoaded && frame >= WORM_ATTACK.shoots && frame < WORM_ATTACK.end)
      fireVolley(object, clip, randomBossAngle());
    this.reloadCount = this.isLoaded ? 0 : this.reloadCount + 1;
  }
  private get isLoaded(): boolean {
    return this.reloadCount === this.object.type.reloadTime;
  }

  private engage(unit: ArmyUnitInPlay, clip: ObjectClip): void {
    if (this.object.type.attack === 'shoots') this.patrol?.stop();
    this.hops?.noticeUnit();
    const angle = this.aimAt(unit, clip);
    if (!this.canShoot) return;
    if (this.nest) this.nest.noticeUnit();
    else if (this.bomb) this.bomb.noticeUnit(unit);
    else if (this.isLoaded) this.attack(unit, clip, angle);
  }
  /**
   * Points the gun at a unit. Returns the direction for shots in radians. 0: straight ahead, positive: down. The further
   * away the unit is, the higher the enemy aims.
   */
  private aimAt(unit: ArmyUnitInPlay, clip: ObjectClip): number {
    const { object } = this;
    const { container, blockDir } = object;
    const { aimPoint } = clip;
    this.sway += 0.3 * this.swayDirection;
    if (this.sway > 0.6) this.swayDirection = -1;
    else if (this.sway < -3.2) this.swayDirection = 1;
    const from = aimPoint && container ? placeOf(aimPoint, container) : object;
    const straight = Math.atan2(unit.y - from.y, (unit.x - from.x) * blockDir);
    const angle = straight + (this.sway - Math.abs(unit.x - object.x) / 40) / Trig.RADCONVERT;
    this.turnGun(clip, angle * Trig.RADCONVERT - object.rotation * blockDir);
    return angle;
  }
  /** Turns the gun to an angle in degrees. If it can't turn that far, sets `canShoot` to false. */
  private turnGun({ unitstate: { badgun, badhead } }: ObjectClip, angle: number): void {
    const { movement, attack } = this.object.type;
    let turned = angle;
    if (movement === 'flies') turned = FLYER_ANGLE;
    else if (attack !== 'leaps') {
      const [highest, lowest] = movement === 'fixed' ? [-180, 0] : [HIGHEST, LOWEST];
      turned = Math.min(Math.max(angle, highest), lowest);
      this.canShoot = turned === angle;
      if (movement === 'drives') turned = Math.min(turned, 0);
    }
    if (badgun) badgun.rotation = turned;
    if (badhead) badhead.rotation = turned / 2;
  }
  private attack(unit: ArmyUnitInPlay, clip: ObjectClip, angle: number): void {
    const { object } = this;
    const leaps = object.type.attack === 'leaps';
    if (leaps && object.state !== 'attack') this.patrol?.leap();
    if (unit.isHidden) return;
    if (this.lightning) {
      this.lightning.strike(unit);
      SoundController.playSound('teslaFire');
    } else if (!leaps && isBehindBlocks(object, clip, unit)) this.reloadCount = 0;
    else fireVolley(object, clip, angle);
  }

  /** Turns the enemy towards the place that a shot came from, if the shot has hit something nearby. */
  private noticeShots(): void {
    const { object } = this;
    const place = object.box2dBody!.GetPosition();
    for (const { x, y, vx } of Battle.bulletContactPositions) {
      if (Math.hypot(x - place.x, y - place.y) > HEARING) continue;
      const direction: int = x > place.x ? (vx < 0 ? 1 : 0) : vx > 0 ? -1 : 0;
      if (!direction || direction === object.blockDir) continue;
      object.face(direction);
      object.clip?.exclaimMark?.gotoAndPlay(START);
    }
  }
  /**
   * Makes the gun tremble just before it shoots. Without a target, the gun slowly turns back until it points straight
   * ahead.
   */
  private showGun({ unitstate: { badgun, badhead } }: ObjectClip, hasTarget: boolean): void {
    if (!badgun) return;
    const { type } = this.object;
    const charge = this.reloadCount / type.reloadTime;
    const isReady = this.canShoot && hasTarget;
    const scale = type.gunScale * (isReady && charge > 0.6 ? 1 + 0.05 * Math.sin(50 * charge) : 1);
    if (badgun.scaleX !== scale) {
      badgun.scaleX = scale;
      badgun.scaleY = scale;
    }
    if (isReady) return;
    this.reloadCount = 0;
    const { rotation } = badgun;
    if (!rotation) return;
    badgun.rotation = Math.sign(rotation) * Math.max(Math.abs(rotation) - 3, 0);
    if (badhead) badhead.rotation = badgun.rotation / 2;
  }
}
