import { type b2Body, b2Vec2 } from '../../../../physics/box2d';
import type { int } from '../../../kernel/asc';
import { Battle } from '../../battlefield/battleState';
import { SOLID } from '../../battlefield/layers';
import type { CrackableBlock } from '../../box2dTiles/CrackableBlock';
import { Config } from '../../general/Config';
import type { ArmyUnitInPlay } from '../ArmyUnitInPlay';
import { stopSeeking } from '../camera';
import { testForBlock_layer, testForBlock_layer_grid, testForUnit } from '../pointQueries';
import { Hover } from './Hover';
import { JetPack } from './JetPack';

const SCALE = Config.m_physScale;
/** Units stay at least this far from the left and right edges of the map, in pixels. */
export const MAP_EDGE = 56;
/** Flying units rise no further when they are this close to the top of the map, in pixels. */
export const TOP_EDGE = 28;
/** A unit moves ahead only if the point at this distance from its centre is free, in pixels. */
const AHEAD = 19;
/** A unit moves up or down only if the point at this distance above or below its centre is free, in pixels. */
const ABOVE = 16;
/** How far one order moves a hovering unit up or down, in pixels. */
const STEP = 7;
// vertical speeds in metres a second: of a jump, of hovering units that rise, and of flying units that sink
const JUMP = -8;
const CLIMB = -7;
const SINK = 5;
/** The value of `jumpFrame` at which a jump can't get any higher. */
const JUMP_END = 8;
/** After a jump, a unit that follows the selected one looks ahead this many times before it jumps again. */
const JUMP_PAUSE = 20;
/**
 * Upward speed that a unit gains in each frame of walking uphill, in metres a second. It almost compensates for
 * gravity.
 */
const LIFT = 0.78;
// where a unit looks for walls and holes, in pixels from its centre
const WALL_AHEAD = 60.25;
const HOLE_AHEAD = [90.5, 95.5, 100.5, 105.5] as const;
const HOLE_BELOW = [32, 40, 48, 56, 64] as const;
/** Units step down to ground at this depth. If there is none either, it is a hole. */
const STEP_DOWN = 104;
/** The steepest slope that a block can have, in degrees. */
const STEEP = 42;

const probe = new b2Vec2();
const push = new b2Vec2();

/** What is ahead of a unit that follows the selected one. */
interface Way {
  /** True if an obstacle or a hole is ahead. */
  readonly isBlocked: boolean;
  /** True if the unit can jump over the obstacle, or up the slope. */
  readonly canJump: boolean;
}
const FREE: Way = { isBlocked: false, canJump: false };
const BLOCKED: Way = { isBlocked: true, canJump: false };
const STEEP_SLOPE: Way = { isBlocked: false, canJump: true };
const WALL: Way = { isBlocked: true, canJump: true };

/** Returns true if the block stops a unit. Units can move through the invisible blocks at which enemies turn round. */
const stops = (block: CrackableBlock | null): boolean => block !== null && !block.type.isSensor;

/** Moves a unit. All units walk or fly to the sides. Upwards, they jump, use a jet pack, or hover. */
export class Movement {
  /** The number of the current frame of a jump, which gets higher until `JUMP_END`; 0: the unit doesn't jump. */
  jumpFrame: int = 0;
  /** How many times the unit still looks ahead before it can jump again, if it follows the selected one. */
  private jumpPause: int = 0;
  readonly hover: Hover | null;
  readonly jetPack: JetPack | null;
  constructor(private readonly unit: ArmyUnitInPlay) {
    const { flies, hovers } = unit.type;
    this.hover = hovers ? new Hover() : null;
    this.jetPack = flies && !hovers ? new JetPack(unit) : null;
  }

  /** True if the unit can't obey: it is teleporting, inside a transport, paralysed by lightning, or a busy mech. */
  private get isHeld(): boolean {
    const { zapCountDown, teleport, inTransport, mech } = this.unit;
    return zapCountDown > 0 || teleport.isRunning || inTransport || (mech?.isBusy ?? false);
  }
  /** Called once a frame. */
  update(body: b2Body): void {
    const { isAlive, feet } = this.unit;
    if (this.hover) body.m_linearDamping = isAlive ? 4 : 0;
    else body.m_linearDamping = feet.inSwamp ? 10 : 1;
    if (isAlive) this.hover?.update(body);
  }

  /** Moves the unit to the right if `direction` is 1, and to the left if it is -1. */
  walk(direction: int): void {
    const { unit } = this;
    const { x, box2dBody: body } = unit;
    if (!body || this.isHeld) return;
    const isAtEdge = direction < 0 ? x <= MAP_EDGE : x >= Battle.MAPPIXELWIDTH - MAP_EDGE;
    if (!isAtEdge) {
      if (stops(testForBlock_layer(unit.pointBeside(AHEAD * direction, 0), SOLID))) return;
      this.push(body, direction);
      if (unit.type.facesAhead) unit.face(direction);
    }
    stopSeeking();
  }
  private push(body: b2Body, direction: int): void {
    const { type, feet } = this.unit;
    const { speed, flies, hovers } = type;
    const force = hovers ? 10 : flies ? 3 : 6;
    push.Set(force * speed * direction, !hovers && feet.isUphill(direction) ? -LIFT * body.m_mass : 0);
    body.ApplyImpulse(push, body.GetWorldCenter());
    const { m_linearVelocity: velocity } = body;
    if (!hovers && velocity.x * direction > 2 * speed) velocity.x = 2 * speed * direction;
  }
  /**
   * Makes the unit jump, or rise if it can fly. `strength`: 1 for a normal jump. Returns false if the unit doesn't
   * jump, because it flies or something prevents the jump.
   */
  rise(strength = 1): boolean {
    const { unit } = this;
    const { clip, box2dBody: body, type } = unit;
    if (!clip || !body || this.isHeld) return false;
    stopSeeking();
    const find = type.flies ? testForBlock_layer_grid : testForBlock_layer;
    if (stops(find(unit.pointBeside(0, -ABOVE), SOLID))) return false;
    body.WakeUp();
    if (!type.flies) {
      this.jump(body, JUMP * strength * type.jumpSpeed);
      return true;
    }
    if (unit.y <= TOP_EDGE) return false;
    this.jetPack?.thrust(clip, body);
    unit.mech?.jump(clip);
    if (this.hover?.canClimb) this.fly(body, -STEP, CLIMB);
    return false;
  }
  get canJumpHigher(): boolean {
    return this.jumpFrame > 0 && this.jumpFrame < JUMP_END;
  }
  /** Called once the player no longer holds the jump key. */
  endJump(): void {
    this.jumpFrame = 0;
  }
  /** Starts a jump if the unit stands on the ground, or makes the current jump higher. */
  private jump({ m_linearVelocity: velocity }: b2Body, speed: number): void {
    const { type, feet } = this.unit;
    this.jumpPause = JUMP_PAUSE;
    if (this.canJumpHigher) {
      this.jumpFrame = velocity.y < 0 ? this.jumpFrame + 1 : JUMP_END;
      if (velocity.y < 0) velocity.y = speed;
    } else if (feet.canJump) {
      velocity.y = speed;
      this.jumpFrame = JUMP_END + 1 - type.jumpTime;
    }
  }
  /** Makes a flying unit sink. A mech strikes instead. */
  sink(): void {
    const { unit } = this;
    const { clip, box2dBody: body } = unit;
    if (!clip || !body || this.isHeld) return;
    if (unit.mech) {
      unit.mech.attack(clip);
      return;
    }
    if (stops(testForBlock_layer_grid(unit.pointBeside(0, ABOVE), SOLID))) return;
    body.WakeUp();
    if (unit.type.flies && unit.y < Battle.MAPPIXELHEIGHT) this.fly(body, STEP, SINK);
  }
  private fly(body: b2Body, way: number, speed: number): void {
    body.m_linearVelocity.y = speed;
    this.hover?.moveTo(body.GetPosition().y + way / SCALE);
  }

  /** Shortens the pause after a jump. Called each time that a unit which follows the selected one looks ahead. */
  shortenJumpPause(): void {
    if (this.jumpPause > 0 && --this.jumpPause === 0) this.endJump();
  }
  /**
   * Returns what is ahead. `direction`: 1 right, -1 left. `avoidsUnits`: other units of the group also block the way.
   */
  lookAhead(direction: int, avoidsUnits: boolean): Way {
    const { box2dBody: body, feet } = this.unit;
    if (!body) return BLOCKED;
    const { x, y } = body.GetPosition();
    probe.Set(x + (WALL_AHEAD * direction) / SCALE, y);
    if (avoidsUnits && testForUnit(probe)?.armyUnitStat.grouped) return BLOCKED;
    const block = testForBlock_layer_grid(probe, SOLID);
    const isWall = block?.type.slope === 0;
    const isBlocked = isWall || (!this.hover && !hasGround(x, y, direction));
    if (!isWall && feet.slope !== -STEEP * direction) return isBlocked ? BLOCKED : FREE;
    if (block?.type.isLava) return BLOCKED;
    return isBlocked ? WALL : STEEP_SLOPE;
  }
}

const isSafe = (block: CrackableBlock | null): boolean => block !== null && !block.isBurning && !block.type.isLava;
/**
 * Returns true if there is safe ground ahead of a point. Searches several columns of points for blocks. One column is
 * enough if its lowest block neither burns nor is lava.
 */
function hasGround(x: number, y: number, direction: int): boolean {
  for (const ahead of HOLE_AHEAD) {
    let isGround = false;
    for (const below of HOLE_BELOW) {
      probe.Set(x + (ahead * direction) / SCALE, y + below / SCALE);
      const block = testForBlock_layer_grid(probe, SOLID);
      if (block) isGround = isSafe(block);
    }
    if (isGround) return true;
  }
  probe.y = y + STEP_DOWN / SCALE;
  return isSafe(testForBlock_layer_grid(probe, SOLID));
}
