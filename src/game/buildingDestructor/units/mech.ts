// The mech's moves: jumps, punches, and a stomp from the air.
import { type b2Body, b2Vec2 } from '../../../../physics/box2d';
import type { int } from '../../../kernel/asc';
import { type MovieClip, Rectangle } from '../../../playerglobal/flash';
import type { CrackableBlock } from '../../box2dTiles/CrackableBlock';
import { SOLID } from '../../box2dTiles/layers';
import { Config } from '../../general/Config';
import type { ArmyUnitInPlay } from '../ArmyUnitInPlay';
import { Battle } from '../battleState';
import { testForBlock_layer_grid } from '../pointQueries';
import type { UnitClip } from './clips';

/**
 * The mech's moves, and how many frames each lasts. The infinite ones last until the mech falls or lands. The labels of
 * its animations have the same names.
 */
const DURATION = {
  attack1: 32,
  attack2: 19,
  attack3: 89,
  stompattack: Number.POSITIVE_INFINITY,
  pounddown: 23,
  jump: Number.POSITIVE_INFINITY,
  down: Number.POSITIVE_INFINITY,
  land: 12,
} as const;
export type MechMove = keyof typeof DURATION;
const JUMPS: readonly MechMove[] = ['jump', 'down', 'land'];
/** The mech's punches, and the frames for which it can't obey orders after the start of each. */
const PUNCHES: readonly (readonly [move: MechMove, pause: int])[] = [
  ['attack1', 32],
  ['attack2', 16],
  ['attack3', 57],
];
// frames for which the mech can't obey orders after a stomp and after a jump
const POUND = 22;
const LANDING = 10;
/** Damage of a punch or stomp, to enemies and to blocks. */
const BLOW = 2;
/** A punch hits nothing that is further away than this, in pixels along each axis. */
const REACH = 150;
/** A jumping mech that moves down faster than this shows its falling animation. In metres a second. */
const FALLING = 0.5;
/** A stomp doubles the mech's falling speed in each frame until it reaches this speed, in metres a second. */
const FASTEST = 6;
/** A mech whose vertical speed is below this in two successive frames stands on the ground. In metres a second. */
const STANDING = 0.1;
/** Horizontal distance from the mech's centre to each foot, in pixels. */
const FOOT = 15;
const probe = new b2Vec2();

/** Returns true while the mech can't obey orders, because it is attacking or landing. */
export const isMechBusy = ({ type, mechPaused, __state, __mechMove }: ArmyUnitInPlay): boolean =>
  type.isMech && (mechPaused > 0 || (__state === 'fire' && __mechMove === 'stompattack'));

function begin(unit: ArmyUnitInPlay, { unitState }: UnitClip, move: MechMove): void {
  unit.__mechMove = move;
  unit.__mechMoveTime = DURATION[move];
  unit.__show(JUMPS.includes(move) ? 'jump' : 'fire');
  const body: MovieClip | null = unitState.mechsuitjump ?? unitState.mechsuitfire;
  body?.gotoAndPlay(move);
}
export const jumpWithMech = (unit: ArmyUnitInPlay, clip: UnitClip): void => begin(unit, clip, 'jump');

/** Starts the next of three punches, or in the air a stomp, which lasts until the mech lands. */
export function mechMelee(unit: ArmyUnitInPlay): void {
  const { clip } = unit;
  if (!clip || !unit.type.isMech || unit.teleporting || isMechBusy(unit)) return;
  if (unit.__state === 'jump') {
    begin(unit, clip, 'stompattack');
    unit.mechAttack = 0;
    unit.__fallSpeed = Number.POSITIVE_INFINITY;
    return;
  }
  const [move, pause] = PUNCHES[unit.mechAttack] as (typeof PUNCHES)[number];
  begin(unit, clip, move);
  unit.mechPaused = pause;
  unit.mechAttack = (unit.mechAttack + 1) % PUNCHES.length;
}
/** Called each frame. Damages everything that the mech's fists overlap. */
export function strike({ __state, clip, container }: ArmyUnitInPlay): void {
  const zone = clip?.unitState.mechsuitfire?.hitzone;
  if (__state !== 'fire' || !zone || !clip?.parent || !container) return;
  const fists = zone.getBounds(container);
  for (const tile of Battle.dynamicObjects) {
    if (Math.abs(tile.x - clip.x) > REACH || Math.abs(tile.y - clip.y) > REACH) continue;
    if (tile.kind === 'block' && fists.intersects(cellOf(tile))) {
      tile.soften();
      tile.applyDamage(BLOW);
    } else if (tile.kind === 'object' && !tile.isPerson() && !tile.isCollectible())
      if (tile.clip?.parent && fists.intersects(tile.clip.getBounds(container))) tile.applyDamage(BLOW, -clip.scaleX);
  }
}
const cell = new Rectangle();
function cellOf({ x, y }: CrackableBlock): Rectangle {
  const side = Config.GRIDSIZE;
  cell.setTo(x - side / 2, y - side / 2, side, side);
  return cell;
}

/** Called each frame while the mech jumps or attacks. */
export function updateMove(unit: ArmyUnitInPlay, clip: UnitClip, body: b2Body): void {
  if (unit.__state === 'jump') updateJump(unit, clip, body);
  else if (unit.__mechMove === 'stompattack') updateStomp(unit, clip, body);
  if (--unit.__mechMoveTime <= 0) unit.__show('idle');
}
function updateJump(unit: ArmyUnitInPlay, clip: UnitClip, body: b2Body): void {
  const { __mechMove: move } = unit;
  const { y: speed } = body.m_linearVelocity;
  const hasLanded = speed >= 0 && unit.bodyUnderFoot !== null;
  if (!hasLanded && speed > FALLING) {
    if (move === 'jump') begin(unit, clip, 'down');
  } else if (hasLanded ? move !== 'land' : move === 'down') {
    begin(unit, clip, 'land');
    unit.mechPaused = LANDING;
  }
}
/**
 * Makes the mech fall faster, and cracks the blocks that it lands on. The stomp ends on any ground, including the drop
 * ship's deck, which has no blocks.
 */
function updateStomp(unit: ArmyUnitInPlay, clip: UnitClip, body: b2Body): void {
  const { m_linearVelocity: velocity } = body;
  const ground = velocity.y >= 0 ? blocksBelow(unit) : [];
  for (const block of ground) block.applyDamage(BLOW);
  const isStanding = Math.abs(velocity.y) < STANDING && Math.abs(unit.__fallSpeed) < STANDING;
  unit.__fallSpeed = velocity.y;
  if (ground.length || isStanding) {
    begin(unit, clip, 'pounddown');
    clip.unitState.mechsuitfire?.poundanim?.gotoAndPlay('pounddown');
    unit.mechPaused = POUND;
  } else if (velocity.y > 0 && velocity.y < FASTEST) velocity.y *= 2;
}
function blocksBelow({ bottomPoint: { x, y } }: ArmyUnitInPlay): CrackableBlock[] {
  const blocks = [-FOOT, FOOT].map((aside) => {
    probe.Set(x + aside / Config.m_physScale, y);
    return testForBlock_layer_grid(probe, SOLID);
  });
  return blocks.filter((block, i) => block !== null && blocks.indexOf(block) === i) as CrackableBlock[];
}
