import { type b2Body, b2Vec2 } from '../../../../physics/box2d';
import type { int } from '../../../kernel/asc';
import { battleChance } from '../../battlefield/battleChance';
import { Battle } from '../../battlefield/battleState';
import { SOLID } from '../../battlefield/layers';
import { Config } from '../../general/Config';
import { testForBaddie, testForBlock_layer, testForBlock_layer_grid } from '../pointQueries';
import type { Enemy } from './Enemy';

const SCALE = Config.m_physScale;
// how far enemies move away from their starting point, in pixels; those that drive go further
const RANGE = 350;
const DRIVING_RANGE = 2000;
/** Enemies turn round at this x, because the drop ship stands left of it. In pixels of the map. */
const LEFT_END = 600;
/** Enemies turn round at this distance from the right edge of the map, in pixels. */
const RIGHT_END = 80;
/** An enemy that has turned round can turn again after this many frames. */
const TURN_DELAY = 5;
/** The length of a pause in frames. */
const PAUSE = 30;
/** Speeds in metres a second. */
const WALK = 2;
const LEAP_SPEED = 3;
/**
 * An enemy sees a hole ahead if there is no ground at any of these points. They are offsets in pixels from the point
 * ahead of its feet, and aren't mirrored if it faces left.
 */
const GAP = { across: [-4, 1, 6, 11], down: [-4, 4, 12, 20, 28] } as const;
/** A hopping enemy that sees a unit hops within this many frames. */
const SOON = 20;
const BELOW_FEET = Config.ARMYUNITGRIDSIZE / 2 + 5;
const AHEAD = Config.ARMYUNITGRIDSIZE / 2 + 20;
const UP = new b2Vec2(0, -12);
const LEAP = new b2Vec2(0, -75);
const probe = new b2Vec2();
const ground = new b2Vec2();

/**
 * Makes an enemy drive or fly to and fro. It turns round at obstacles, holes and the ends of its range. Attacks call
 * `pause`, `halt`, `backOff`, `moveOn` and `leap`.
 */
export class Patrol {
  /** The slope of the ground below the enemy, in degrees. Positive: it falls to the right. */
  slope: int = 0;
  /**
   * True until the first update, in which every enemy turns round: drivers set out against the direction of their type,
   * flyers to the left.
   */
  private isNew = true;
  /** Number of frames until the enemy can turn round again. */
  private turnDelay: int = 0;
  /** Number of frames until the enemy moves again. */
  private pauseTime: int = 0;
  private isHalted = false;
  /** The speed that an attack demands in the next update, in metres a second. Null: none does. */
  private demandedSpeed: number | null = null;
  /** The battle's frame in which the last leap began. */
  private leapStart: int = -1;
  constructor(private readonly enemy: Enemy) {}

  /** Called once a frame, even while the enemy can't move. */
  countDown(): void {
    if (this.turnDelay > 0) this.turnDelay--;
  }
  /** Lets the enemy stand still for some time. */
  pause(): void {
    this.pauseTime = PAUSE;
  }
  /** Lets the enemy stand still for the rest of its life. */
  halt(): void {
    this.isHalted = true;
  }
  /** Moves the enemy backwards in the next frame, even during a pause, unless its way is blocked. */
  backOff(): void {
    this.demandedSpeed = -WALK;
  }
  /** Moves the enemy forwards in the next frame, even if it has been halted, unless its way is blocked. */
  moveOn(): void {
    this.demandedSpeed = WALK;
  }
  /** Has no effect during a leap. */
  leap(): void {
    const { object } = this.enemy;
    const body = object.box2dBody!;
    if (this.isLeaping) return;
    body.ApplyImpulse(LEAP, body.GetWorldCenter());
    object.show('attack');
    this.leapStart = object.stateStart;
  }
  /** True from a leap until the enemy's state changes, because it has landed, is paralysed or has died. */
  get isLeaping(): boolean {
    return this.enemy.object.stateStart === this.leapStart;
  }
  /** Updates `slope`. Ends a leap if the enemy has landed. */
  probeGround(body: b2Body): void {
    const { object } = this.enemy;
    const { x, y } = body.GetPosition();
    probe.Set(x, y + BELOW_FEET / SCALE);
    while (object.testPoint(probe)) probe.y += 2 / SCALE;
    const block = testForBlock_layer_grid(probe, SOLID);
    if (!block?.type.isFloor) return;
    this.slope = block.type.slope;
    if (!this.isLeaping) return;
    object.show('normal');
    this.enemy.attack.rest();
  }

  /** Called each frame unless the enemy is dead or paralysed. */
  update(body: b2Body): void {
    const { object, stunTime } = this.enemy;
    const { type, x, initialClipX: start } = object;
    const { demandedSpeed } = this;
    this.demandedSpeed = null;
    const flies = type.movement === 'flies';
    if (flies && !this.isNew && object.y > object.initialClipY) body.ApplyImpulse(UP, body.GetWorldCenter());
    if (this.pauseTime > 0) this.pauseTime--;
    if ((this.pauseTime > 0 || stunTime > 0) && demandedSpeed === null) return;
    body.WakeUp();
    body.SetXForm(body.GetPosition(), 0);
    const isAtEnd =
      this.isNew ||
      Math.abs(x - start) > (flies ? RANGE : DRIVING_RANGE) ||
      x < LEFT_END ||
      x > Battle.MAPPIXELWIDTH - RIGHT_END;
    this.isNew = false;
    const mustTurn = isAtEnd || this.isBlocked(body);
    if (!isAtEnd) this.leapOver(body);
    if (mustTurn && !this.turnDelay) {
      object.face(flies ? (x < start ? 1 : -1) : -object.blockDir);
      this.turnDelay = TURN_DELAY;
    }
    if (mustTurn && demandedSpeed !== null) return;
    const speed = demandedSpeed ?? (this.isHalted ? 0 : this.isLeaping ? LEAP_SPEED : WALK);
    body.m_linearVelocity.x = speed * object.blockDir * type.speed;
  }
  /** Returns true if a wall, a hole or another enemy blocks the way ahead. */
  private isBlocked(body: b2Body): boolean {
    const { object } = this.enemy;
    const { blockDir, type } = object;
    const { x, y } = body.GetPosition();
    probe.Set(x + (AHEAD * blockDir) / SCALE, y);
    while (object.testPoint(probe)) probe.x += (4 * blockDir) / SCALE;
    const block = testForBlock_layer(probe, SOLID);
    if (block?.type.slope === 0) return true;
    if (type.isSolid ? testForBaddie(probe, this.enemy.spawnedFrom?.enemy.object) : block) return true;
    return type.movement === 'drives' && !this.isLeaping && isHoleAt(probe);
  }
  /** If another enemy of the same type is at the same place, this one jumps over it and turns round. */
  private leapOver(body: b2Body): void {
    const { object } = this.enemy;
    if (!object.type.leapsOver || this.isLeaping || this.enemy.stunTime) return;
    const other = testForBaddie(body.GetPosition());
    if (!other || other === object || other.type !== object.type || other.enemy?.patrol?.isLeaping) return;
    this.leap();
    object.face(-object.blockDir);
  }
}
function isHoleAt({ x, y }: b2Vec2): boolean {
  for (const across of GAP.across)
    for (const down of GAP.down) {
      ground.Set(x + across / SCALE, y + (Config.ARMYUNITGRIDSIZE + down) / SCALE);
      if (testForBlock_layer_grid(ground, SOLID)) return false;
    }
  return true;
}

/** Makes an enemy hop at random intervals. No type of enemy does this at present. */
export class Hops {
  /** Number of frames until the next hop. */
  private delay: int = 30 + Math.round(60 * battleChance.random());
  /** True if the next hop goes backwards, to keep away from a unit. */
  private isBack = false;
  constructor(private readonly enemy: Enemy) {}

  noticeUnit(): void {
    if (this.delay <= SOON) return;
    this.delay = SOON;
    this.isBack = true;
  }
  /** Called each frame. The enemy only hops if it stands on the ground. It may turn round afterwards. */
  update(body: b2Body): void {
    const { object } = this.enemy;
    const { isBack } = this;
    const { blockDir, initialClipX: start } = object;
    if (this.enemy.stunTime > 0) return;
    body.WakeUp();
    body.SetXForm(body.GetPosition(), 0);
    if (this.delay > 0) {
      this.delay--;
      return;
    }
    this.delay = 15 + Math.round(60 * battleChance.random());
    const { x, y } = body.GetPosition();
    probe.Set(x, y + Config.ARMYUNITGRIDSIZE / SCALE);
    if (!testForBlock_layer(probe, SOLID)) return;
    const ahead = (isBack ? -1.5 * battleChance.random() : 3) * blockDir;
    body.ApplyImpulse(new b2Vec2(ahead, -10 - 50 * battleChance.random()), body.GetWorldCenter());
    this.isBack = false;
    if (isBack) return;
    if (Math.abs(object.x - start) > RANGE) object.face(object.x < start ? 1 : -1);
    else if (battleChance.random() < 0.5) object.face(-blockDir);
  }
}
