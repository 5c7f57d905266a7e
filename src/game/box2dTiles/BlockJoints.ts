import { type b2Body, b2RevoluteJointDef, b2Vec2, type b2World } from '../../../physics/box2d';
import type { int } from '../../kernel/asc';
import { Battle } from '../battlefield/battleState';
import { SOLID } from '../battlefield/layers';
import { blockQueues } from './blockQueues';
import type { CrackableBlock } from './CrackableBlock';
import { areBeside } from './joining';
import { tileOf } from './Tile';

/**
 * The `m_userData` of joints between blocks that lie side by side. Only these joints hold a block in its place; joints
 * at corners don't.
 */
export const HOLDS = 'holds';
/** For this many frames after a block has been freed, its neighbours can still hold it in its place. */
const STEADYING = 30;
/** The largest angle between a bridge and the block beside it, in radians. */
const SWING = 0.3;
/** The damping of a block's movements, by the number of joints that hold it: from 0 to `FIRM` or more. */
const DAMPING = [0, 0, 0, 2, 4] as const;
/** A block that is held by at least this many joints returns to its original position if it has hardly moved. */
const FIRM = 4;
/**
 * Blocks crack if they are rotated against a neighbour by more than these angles, in degrees. `looseSolid`: solid blocks
 * without cracks that are held by one or two joints.
 */
const CRACKING = { wall: 8, solid: 16, looseSolid: 15 } as const;
/** Blocks wear down if they are rotated by more than this angle, in degrees, less 1 for each of their cracks. */
const WEARING = 10;

const world = (): b2World => Battle.world!;
/**
 * Returns true if two blocks aren't aligned: `twist`, the difference between their rotations in degrees, lies between 0
 * and 90 and is more than `degrees` away from both.
 */
const isTwisted = (twist: number, degrees: number): boolean => twist > degrees && twist < 90 - degrees;

/** The physics joints between a block and its neighbours. They hold the block in its place, until it or they crack. */
export class BlockJoints {
  /**
   * Definitions of the joints to neighbours that are held as well. A joint is created only when one of its two blocks
   * is freed.
   */
  waiting: b2RevoluteJointDef[] = [];
  /** True if there is ground directly below the block. A square block then never moves, even once it is free. */
  standsOnGround = false;
  /** Neighbours that touch the block at a corner. */
  private readonly corners: CrackableBlock[] = [];
  /** Number of frames for which neighbours can still hold the newly freed block in its place. */
  private steadying: int = 0;
  /** Velocity in the previous frame, in metres a second. Null until the block is free. */
  private lastVelocity: b2Vec2 | null = null;
  constructor(private readonly block: CrackableBlock) {}

  /** Joins the block to a neighbour while the level is built. */
  join(other: CrackableBlock): void {
    const { block } = this;
    const direct = areBeside(block, other);
    const { box2dBody: body } = block;
    const { box2dBody: otherBody } = other;
    if (!body || !otherBody) return;
    if (other.phase === 'fixed') {
      if (block.phase === 'fixed') return;
      if (other.y > block.y) {
        if (direct) this.standsOnGround = true; // a corner alone doesn't carry the block
        return;
      }
    }
    if (!direct && !this.corners.includes(other)) this.corners.push(other);
    if (!direct && block.phase !== 'fixed' && other.phase !== 'fixed') return;
    if (body.IsConnected(otherBody) || this.waiting.some((def) => def.body1 === otherBody || def.body2 === otherBody))
      return;

    const def = new b2RevoluteJointDef();
    def.Initialize(body, otherBody, body.GetWorldCenter());
    def.enableLimit = true;
    if (direct) def.userData = HOLDS;
    if (other.phase === 'held') {
      this.waiting.push(def);
      other.joints.waiting.push(def);
      return;
    }
    world().CreateJoint(def);
    if (direct) otherBody.PutToSleep();
  }
  /** Hangs a bridge on the block beside it, while the level is built. The hinge is halfway between them. */
  hinge(other: CrackableBlock): void {
    const { box2dBody: body } = this.block;
    const { box2dBody: otherBody } = other;
    if (!body || !otherBody || body.IsConnected(otherBody)) return;
    const anchor = body.GetWorldCenter().Copy();
    anchor.x = (anchor.x + otherBody.GetWorldCenter().x) / 2;
    const def = new b2RevoluteJointDef();
    def.Initialize(body, otherBody, anchor);
    def.enableLimit = true;
    def.lowerAngle = -SWING;
    def.upperAngle = SWING;
    def.userData = HOLDS;
    world().CreateJoint(def);
  }
  /** Returns true if the blocks touch at a corner and both are joined to the same third block. */
  meetAtCorner(other: CrackableBlock): boolean {
    const { box2dBody: otherBody } = other;
    if (!otherBody || !this.corners.includes(other)) return false;
    for (let edge = this.block.box2dBody?.m_jointList; edge; edge = edge.next)
      if (edge.other.IsConnected(otherBody)) return true;
    return false;
  }

  /**
   * Creates the joints to neighbours that are still held. Those that the block carries will be freed as well. Called
   * when the block is freed or destroyed.
   */
  createWaiting(): void {
    const { block, waiting } = this;
    this.waiting = [];
    for (const def of waiting) {
      const other = tileOf(def.body1 === block.box2dBody ? def.body2 : def.body1);
      // ground that is surrounded by other ground has no body to be joined to
      if (other?.kind !== 'block' || !other.box2dBody) continue;
      world().CreateJoint(def);
      other.joints.waiting = other.joints.waiting.filter((one) => one !== def);
      if (this.carries(other) || other.blockLayer !== SOLID) blockQueues.toFree.add(other);
    }
  }
  /**
   * Returns true if a neighbour must fall when this block falls. In the solid layer, that is true only for neighbours
   * at the same height or higher.
   */
  private carries(other: CrackableBlock): boolean {
    const { block } = this;
    return other.y + other.yOff <= block.y + block.yOff || block.blockLayer !== SOLID;
  }

  /**
   * Called in each frame, except while the block rests. Cracks the block if it is rotated against its neighbours. Returns
   * false if it has cracks or if nothing holds it, so that it must be freed.
   */
  update(body: b2Body): boolean {
    const { block } = this;
    let holding = this.waiting.length;
    for (let edge = body.m_jointList; edge; edge = edge.next) if (edge.joint.m_userData === HOLDS) holding++;
    const isSound = holding > 0 && !block.cracks;
    if (holding) this.strain(body, holding, isSound);
    else while (body.m_jointList) world().DestroyJoint(body.m_jointList.joint);
    if (this.steadying > 0) {
      this.steadying--;
      this.steady(body);
    }
    if (block.phase === 'free') this.settle(body, holding);
    return isSound;
  }
  /** Frees and weakens the neighbours of a cracked block, and damages a block that is rotated against them. */
  private strain(body: b2Body, holding: int, isSound: boolean): void {
    const { block } = this;
    const damping = DAMPING[Math.min(holding, FIRM)]!;
    body.m_linearDamping = damping;
    body.m_angularDamping = damping;
    const solidLimit = isSound && holding < 3 ? CRACKING.looseSolid : CRACKING.solid;
    const limit = block.blockLayer === SOLID ? solidLimit : CRACKING.wall;
    for (let edge = body.m_jointList; edge; edge = edge.next) {
      const other = tileOf(edge.other);
      if (other?.kind !== 'block') continue;
      if (!isSound) other.free();
      const weakens = block.cracks > 0 && (!isSound || block.phase === 'free');
      if (weakens && !other.cracks && this.carries(other)) other.weakenByNeighbour();
      if (edge.joint.m_userData !== HOLDS) continue;
      const twist = Math.abs((block.rotation % 90) - (other.rotation % 90));
      if (isTwisted(twist, limit)) block.applyDamage(1, false);
      else if (isTwisted(twist, WEARING - block.cracks)) block.wearByTwist();
    }
    if (block.crumbles && block.cracks) block.applyDamage(1, false);
  }
  /** Moves a firm block back to its original position if it has hardly moved. */
  private settle(body: b2Body, holding: int): void {
    const { block, lastVelocity: last } = this;
    if (!last) {
      this.lastVelocity = new b2Vec2();
      return;
    }
    const isNear = Math.abs(block.x - block.initialClipX) < 2 && Math.abs(block.y - block.initialClipY) < 2;
    const isUpright = Math.abs(block.rotation) < 5 && Math.abs(body.m_angularVelocity) < 2;
    const isSlow = last.x !== 0 && Math.abs(last.x) < 5 && last.y > -5 && last.y < 2;
    if (holding >= FIRM && isNear && isUpright && isSlow) block.returnToStart(body);
    last.SetV(body.m_linearVelocity);
  }
  /** Called when the block has been freed. */
  beginSteadying(body: b2Body): void {
    this.steadying = STEADYING;
    this.steady(body);
  }
  /**
   * Keeps a newly freed block in its place while it is joined to more than two blocks that are held or newly freed.
   */
  private steady(body: b2Body): void {
    let steady = 0;
    for (let edge = body.m_jointList; edge; edge = edge.next) {
      const other = tileOf(edge.other);
      if (other?.kind === 'block' && (other.phase === 'held' || other.joints.steadying > 0)) steady++;
    }
    if (steady > 2) this.block.returnToStart(body);
    else this.steadying = 0;
  }
}
