// Updates what a unit is doing.
import type { b2Body } from '../../../../physics/box2d';
import { chance } from '../../general/chance';
import type { ArmyUnitInPlay } from '../ArmyUnitInPlay';
import { Battle } from '../battleState';
import type { State, UnitClip } from './clips';
import { updateMove } from './mech';

/** A unit that is slower than this is considered to stand still, in metres a second. */
const WALKING = 0.5;
/** A spy with a higher vertical speed than this shows the animation of a jump. In metres a second. */
const JUMPING = 1;
/** The chance in each frame that an idle unit plays its idle animation. */
const FIDGET = 0.01;
/** The largest angle by which the jet pack tilts, in degrees. */
const LEAN = 10;

export function updateState(unit: ArmyUnitInPlay, clip: UnitClip, body: b2Body): void {
  const { unitState } = clip;
  if (unit.invincibility > 0) unit.invincibility--;
  clip.alpha = unit.invincibility % 2 ? 0 : 1;
  if (unit.mechPaused > 0) unit.mechPaused--;
  const isActing = unit.type.isMech && unit.__isAlive && (unit.__state === 'jump' || unit.__state === 'fire');
  if (isActing) updateMove(unit, clip, body);
  else unit.__show(stateOf(unit, body));
  if (unit.__state === 'idle' && chance.random() < FIDGET) unitState.unit?.play();
  const { jetpack } = unitState;
  if (!jetpack) return;
  const lean = Math.max(-LEAN, Math.min(LEAN, 3 * body.m_linearVelocity.x * clip.scaleX));
  jetpack.rotation += (lean - jetpack.rotation) / 2;
}
function stateOf(unit: ArmyUnitInPlay, body: b2Body): State {
  const { x, y } = body.m_linearVelocity;
  if (!unit.__isAlive) return 'die';
  if (unit.type.isSpy && Math.abs(y) >= JUMPING) return 'jump';
  const isActive = unit.selected || Battle.forceFire || unit.following || unit.deploying;
  if (!isActive) return 'idle';
  if (Math.abs(x) >= WALKING) return 'move';
  return unit.reloadCount > 0 && unit.__state === 'fire' ? 'fire' : 'aiming';
}
