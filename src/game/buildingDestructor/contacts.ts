// Applies the effects of the contacts that `ContactDetector` has recorded during the physics step.
import type { b2Vec2 } from '../../../physics/box2d';
import { addRubbleParticles } from '../battlefield/effects';
import { type ContactRecord, takeContacts } from '../box2dTiles/ContactDetector';
import type { CrackableBlock } from '../box2dTiles/CrackableBlock';
import { type Tile, tileOf } from '../box2dTiles/Tile';
import { Config } from '../general/Config';
import { perBattle } from '../general/perBattle';
import { SoundController } from '../sound/SoundController';
import type { ArmyUnitInPlay } from './ArmyUnitInPlay';
import type { CannonBall } from './CannonBall';
import type { FragileBlock } from './FragileBlock';
import { noteHit } from './hints';
import { enterWarp } from './warps';
import { isHitAt } from './weakSpots';

/** Blocks damage each other only if they collide faster than this, in metres a second. */
const HARD_COLLISION = 10;
/** Blocks damage what they fall on only if they are faster than this, in metres a second. */
const FALLING = 1;
/** Blocks damage a unit only if they hit it from at least this far above its centre, in metres. */
const ABOVE_UNIT = 0.3;
/** Blocks damage an object below them only if the speeds of both add up to more than this, in metres a second. */
const HARD_FALL = 5;
/** The damage of a collision for each metre per second of its speed. */
const DAMAGE_PER_SPEED = 1 / 5;

/** A point where a shot has hit. Enemies nearby turn to where it came from. */
interface BulletContact {
  /** The position on the map, in metres. */
  readonly x: number;
  readonly y: number;
  /** The shot's horizontal movement in this frame, in pixels. Negative: to the left. */
  readonly vx: number;
}
const state = perBattle(() => ({ bulletContactPositions: [] as BulletContact[] }));
/** Where shots have hit in this frame. */
export const impacts: { readonly bulletContactPositions: readonly BulletContact[] } = state;

export function processContacts(): void {
  state.bulletContactPositions = [];
  for (const record of takeContacts()) {
    const tile1 = tileOf(record.body1);
    const tile2 = tileOf(record.body2);
    if (!tile1 || !tile2) continue;
    const ball = tile2.kind === 'ball' ? tile2 : tile1.kind === 'ball' ? tile1 : null;
    const other = ball === tile2 ? tile1 : tile2;
    if (ball && enterWarp(ball, other, record)) continue;
    if (ball && isSolid(record)) handleShot(ball, other, record);
    else handleTouch(tile1, tile2, record);
  }
}

/** Returns true if the contact is solid. Otherwise, a shape has only entered the sensor of another tile. */
const isSolid = ({ shape1, shape2 }: ContactRecord): boolean => !shape1.IsSensor() && !shape2.IsSensor();
function handleShot(ball: CannonBall, other: Tile, record: ContactRecord): void {
  const { type } = ball;
  if (!ball.hasEnded) {
    const [at] = record.stateOf(ball.box2dBody);
    if (!type.bounces) ball.moveTo(record.contactPoint.position);
    state.bulletContactPositions.push({ x: at.x, y: at.y, vx: ball.x - ball.posBefore.x });
    applyHit(ball, other, at);
    if (!type.bounces) ball.end();
  }
  if (!type.bounces && other.kind === 'chunk') other.destroy();
}
function applyHit(ball: CannonBall, other: Tile, at: b2Vec2): void {
  const hurts = !ball.type.bounces && !ball.type.startsFire;
  if (other.kind === 'block') {
    if (ball.melee) return;
    if (hurts) {
      other.applyShot(ball.power);
      addRubbleParticles(at.x * Config.m_physScale, at.y * Config.m_physScale);
    }
    noteHit(ball, other);
    SoundController.playSound('impact');
  } else if (other.kind === 'object' && hurts && !(ball.melee && other.isPerson())) {
    if (isHitAt(other, ball.x, ball.y)) other.applyDamage(ball.power, ball.posBefore.x > other.x ? 1 : -1);
    else if (other.enemy) other.enemy.noteWeakHit();
  } else if (other.kind === 'unit' && hurts) other.applyDamage(ball.power);
}

/**
 * Applies the effects of a contact in which no shot has hit anything. Tiles also touch if one has only entered a sensor
 * of the other, such as the wide one around a barrel.
 */
function handleTouch(tile1: Tile, tile2: Tile, record: ContactRecord): void {
  if (tile1.kind === 'object' && tile2.kind === 'object') {
    touchObjects(tile1, tile2);
    return;
  }
  const speed = record.contactPoint.velocity.Length();
  if (tile1.kind === 'block' && tile2.kind === 'block') {
    if (!tile1.joints.meetAtCorner(tile2)) touchBlocks(tile1, tile2, speed);
    return;
  }
  const block = tile1.kind === 'block' ? tile1 : tile2.kind === 'block' ? tile2 : null;
  const other = block === tile1 ? tile2 : tile1;
  if (!block) return;
  if (other.kind === 'unit') fallOnUnit(block, other, record, speed);
  else if (other.kind === 'object') fallOnObject(block, other, record, speed);
}
/** Blows up a barrel or another explosive object if it touches an object without health, such as a dead enemy. */
function touchObjects(object1: FragileBlock, object2: FragileBlock): void {
  if (object1.isAlive === object2.isAlive) return;
  const live = object1.isAlive ? object1 : object2;
  if (live.type.class === 'explosive') live.applyDamage(100);
}
function touchBlocks(block1: CrackableBlock, block2: CrackableBlock, speed: number): void {
  if (block1.type.isLava) block2.setOnFire(true);
  else if (block2.type.isLava) block1.setOnFire(true);
  if (speed <= HARD_COLLISION) return;
  block1.applyDamage(speed * DAMAGE_PER_SPEED);
  block2.applyDamage(speed * DAMAGE_PER_SPEED);
  SoundController.playSound('impact');
}
/** Damages a unit if a moving block has hit it from above. */
function fallOnUnit(block: CrackableBlock, unit: ArmyUnitInPlay, record: ContactRecord, speed: number): void {
  unit.movement.hover?.giveWay();
  const [at, velocity] = record.stateOf(block.box2dBody);
  const unitY = unit.box2dBody!.GetPosition().y;
  if (velocity.Length() <= FALLING || at.y > unitY - ABOVE_UNIT) return;
  block.applyDamage(speed * DAMAGE_PER_SPEED);
  unit.applyDamage(speed * DAMAGE_PER_SPEED);
}
/**
 * Damages an object if a moving block has hit it from above. An object that jumps against a resting block isn't hurt.
 */
function fallOnObject(block: CrackableBlock, object: FragileBlock, record: ContactRecord, speed: number): void {
  const [at, velocity] = record.stateOf(block.box2dBody);
  const objectY = object.box2dBody!.GetPosition().y;
  const isHard = velocity.Length() > FALLING && record.body1Vec.Length() + record.body2Vec.Length() > HARD_FALL;
  if (object.collected || !isHard || at.y > objectY) return;
  block.applyDamage(speed * DAMAGE_PER_SPEED);
  object.applyDamage(speed * DAMAGE_PER_SPEED);
}
