import type { b2Body } from '../../../../physics/box2d';
import type { int } from '../../../kernel/asc';
import { Battle } from '../../battlefield/battleState';
import { cornersOf } from '../../box2dTiles/basicTile';
import { tiles } from '../../box2dTiles/tileLists';
import { Config } from '../../general/Config';
import { START } from '../../general/labels';
import type { ObjectType } from '../../tables/FragileBlockConfig';
import type { ArmyUnitInPlay } from '../ArmyUnitInPlay';
import { impacts } from '../contacts';
import type { FragileBlock } from '../FragileBlock';
import { Attack } from './attacks/Attack';
import { Bomb } from './attacks/Bomb';
import { EnemyAim } from './attacks/EnemyAim';
import { Gun } from './attacks/Gun';
import { Leap } from './attacks/Leap';
import { LightningAttack, SweepingLightning } from './attacks/LightningAttack';
import { Nest } from './attacks/Nest';
import { findTarget, isInRange } from './attacks/targets';
import { WormStrikes } from './attacks/WormStrikes';
import type { ObjectClip } from './clips';
import { Hops, Patrol } from './Patrol';

// units wake an enemy only if their height differs from its own by at most this many pixels
const NEAR = 60;
const NEAR_FLYER = 240;
/** The number of ineffective hits after which an enemy shows the player a tip. */
const TIP_AFTER = 10;
/** Enemies notice shots that hit something closer than this, in metres. */
const HEARING = 150 / Config.m_physScale;

/** The class of each way of attacking. */
const ATTACKS: Readonly<Record<ObjectType['attack'], new (enemy: Enemy) => Attack>> = {
  none: Attack,
  shoots: Gun,
  zaps: LightningAttack,
  leaps: Leap,
  selfDestructs: Bomb,
  spawns: Nest,
  sweeps: SweepingLightning,
  strikes: WormStrikes,
};

/** What only enemies do: they sleep until a unit comes near. Then they move and attack. */
export class Enemy {
  /** True if the mini map and the arrows show the enemy: nests always, others once they are awake. */
  isMarked: boolean;
  /** Number of frames for which the enemy is still stunned. It neither moves nor attacks then. */
  stunTime: int = 0;
  /** Number of ineffective hits since the last tip. */
  private bossTipCount: int = 0;
  /** The nest that has released this enemy. */
  spawnedFrom: Nest | null = null;
  /**
   * The unit that was selected when a hit took the last health. It gets the credit in the next frame, even if it has
   * blown itself up meanwhile.
   */
  killer: ArmyUnitInPlay | null = null;
  /** True if the enemy has blown itself up. The player gets no points for its death then. */
  blewItselfUp = false;
  readonly aim: EnemyAim;
  readonly attack: Attack;
  // null if the enemy doesn't move in this way
  readonly patrol: Patrol | null;
  readonly hops: Hops | null;
  /** The battle's frame in which the enemy's waking animation ends. Infinite until the enemy has noticed a unit. */
  private wakeFrame = Number.POSITIVE_INFINITY;
  constructor(readonly object: FragileBlock) {
    const { movement, attack, wakeDistance, isMarkedAsleep } = object.type;
    this.aim = new EnemyAim(object);
    this.attack = new ATTACKS[attack](this);
    this.patrol = movement === 'drives' || movement === 'flies' ? new Patrol(this) : null;
    this.hops = movement === 'hops' ? new Hops(this) : null;
    this.isMarked = isMarkedAsleep || wakeDistance === Number.POSITIVE_INFINITY;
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
  /** Wakes the enemy if a unit is near or if it burns. Called in each frame until its waking animation has ended. */
  tryToWake(): void {
    if (this.object.isBurning || this.isNearUnit()) this.wake();
  }
  /** Wakes the enemy if it sleeps. It moves and attacks once its waking animation has ended. */
  wake(): void {
    const { object } = this;
    if (this.wakeFrame === Number.POSITIVE_INFINITY) {
      this.wakeFrame = Battle.frame + object.type.wakingTime;
      this.isMarked = true;
      object.clip?.unitstate.popup?.play();
      this.attack.wake();
      for (const outline of object.type.extraShapes) object.solidShapes.push(object.makePoly(cornersOf(outline)));
    }
    this.endWaking();
  }
  private endWaking(): void {
    if (Battle.frame >= this.wakeFrame) this.object.show('normal');
  }
  private isNearUnit(): boolean {
    const { x, y, type } = this.object;
    return tiles.levelUnits.some((unit) => {
      if (Math.abs(unit.x - x) > type.wakeDistance) return false;
      return type.wakesAtAnyHeight || Math.abs(unit.y - y) <= (unit.type.flies ? NEAR_FLYER : NEAR);
    });
  }

  /** Called each frame unless the enemy is asleep, dead or paralysed. */
  update(clip: ObjectClip, body: b2Body): void {
    const { object, attack } = this;
    attack.proceed(clip);
    this.patrol?.update(body);
    this.hops?.update(body);
    if (this.stunTime > 0) {
      this.stunTime--;
      attack.hide();
    }
    if (this.stunTime > 0 || !object.isActive) return;
    const nearest = findTarget(object);
    if (nearest && isInRange(object, nearest)) {
      this.hops?.noticeUnit();
      attack.engage(nearest, clip);
    }
    if (object.type.noticesShots) this.noticeShots();
    attack.update(clip, nearest);
  }
  /** Turns the enemy towards the place that a shot came from, if the shot has hit something nearby. */
  private noticeShots(): void {
    const { object } = this;
    const place = object.box2dBody!.GetPosition();
    for (const { x, y, vx } of impacts.bulletContactPositions) {
      if (Math.hypot(x - place.x, y - place.y) > HEARING) continue;
      const direction: int = x > place.x ? (vx < 0 ? 1 : 0) : vx > 0 ? -1 : 0;
      if (!direction || direction === object.blockDir) continue;
      object.face(direction);
      object.clip?.exclaimMark?.gotoAndPlay(START);
    }
  }
}
