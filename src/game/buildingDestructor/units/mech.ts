// The mech's moves: jumps, punches, and a stomp from the air.
import { type b2Body, b2Vec2 } from '../../../../physics/box2d';
import { Rectangle } from '../../../playerglobal/flash';
import type { CrackableBlock } from '../../box2dTiles/CrackableBlock';
import { SOLID } from '../../box2dTiles/layers';
import { Config } from '../../game/Config';
import type { ArmyUnitInPlay } from '../ArmyUnitInPlay';
import { Battle } from '../battleState';
import { testForBlock_layer_grid } from '../pointQueries';
import type { UnitClip } from './clips';

/** Duration of each of the three punches, in frames. */
const BLOWS = [32, 16, 57] as const;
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

const isStomping = ({ unitState: { currentLabel, mechsuitfire } }: UnitClip): boolean =>
  currentLabel === 'fire' && mechsuitfire?.currentLabel === 'stompattack';
/** Returns true while the mech can't obey orders, because it is attacking or landing. */
export const isMechBusy = ({ type, mechPaused, clip }: ArmyUnitInPlay): boolean =>
  type.isMech && (mechPaused > 0 || (clip !== null && isStomping(clip)));

export function jumpWithMech({ unitState }: UnitClip): void {
  unitState.gotoAndStop('jump');
  unitState.mechsuitjump?.gotoAndPlay(1);
}

/** Starts the next of three punches, or in the air a stomp, which lasts until the mech lands. */
export function mechMelee(unit: ArmyUnitInPlay): void {
  const { clip } = unit;
  if (!clip || !unit.type.isMech || unit.teleporting || isMechBusy(unit)) return;
  const isStomp = unit.__state === 'jump';
  clip.unitState.gotoAndStop('fire');
  clip.unitState.mechsuitfire?.gotoAndPlay(isStomp ? 'stompattack' : `attack${unit.mechAttack + 1}`);
  unit.mechPaused = isStomp ? 0 : (BLOWS[unit.mechAttack] as number);
  unit.mechAttack = isStomp ? 0 : (unit.mechAttack + 1) % BLOWS.length;
  unit.__fallSpeed = Number.POSITIVE_INFINITY;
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

/** Called each frame of a jump. Plays the animations for falling and landing. */
export function updateJump(unit: ArmyUnitInPlay, { unitState: { mechsuitjump: jump } }: UnitClip, body: b2Body): void {
  if (!jump) return;
  const { y: speed } = body.m_linearVelocity;
  const label = jump.currentLabel;
  const hasLanded = speed >= 0 && unit.bodyUnderFoot !== null;
  if (!hasLanded && speed > FALLING) {
    if (label !== 'down' && label !== 'land') jump.gotoAndPlay('down');
  } else if (hasLanded ? label !== 'land' : label === 'down') {
    jump.gotoAndPlay('land');
    unit.mechPaused = LANDING;
  }
}
/**
 * Called each frame of a stomp. Makes the mech fall faster, and cracks the blocks that it lands on. The stomp ends on
 * any ground, including the drop ship's deck, which has no blocks.
 */
export function updateStomp(unit: ArmyUnitInPlay, clip: UnitClip, body: b2Body): void {
  const fists = clip.unitState.mechsuitfire;
  if (!fists || !isStomping(clip)) return;
  const { m_linearVelocity: velocity } = body;
  const ground = velocity.y >= 0 ? blocksBelow(unit) : [];
  for (const block of ground) block.applyDamage(BLOW);
  const isStanding = Math.abs(velocity.y) < STANDING && Math.abs(unit.__fallSpeed) < STANDING;
  unit.__fallSpeed = velocity.y;
  if (ground.length || isStanding) {
    fists.gotoAndPlay('pounddown');
    fists.poundanim.gotoAndPlay('pounddown');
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
