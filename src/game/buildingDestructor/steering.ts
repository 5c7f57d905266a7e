// Applies the player's keys and the left stick once a frame: moves the selected unit, or selects another one.
import type { int, uint } from '../../kernel/asc';
import { lineUp } from '../box2dTiles/tileLists';
import { Key } from '../general/Key';
import { perBattle } from '../general/perBattle';
import type { ArmyUnitInPlay } from './ArmyUnitInPlay';
import { approach, camera, focusOnClip, follow, setSteered } from './camera';
import { changeGrouping, leadGroup, quickSelectUnit } from './command';
import { releaseUnits, teleportUnits } from './dropShip';
import { leftStick } from './input';
import { currentPhase } from './phase';
import { selection } from './selection';

const keys = perBattle(() => ({
  /** True while the key is held that changes whether the group follows the selected unit and fires with it. */
  isGroupingHeld: false,
  /** True while a jump or selection key is still held after it has taken effect, so that it acts only once. */
  isDone: false,
}));

const isHeld = (key: uint, other = key): boolean => Key.isHeard(key) || Key.isHeard(other);
const isUpHeld = (): boolean => isHeld(Key.W, Key.UP) || leftStick.up;

/** Applies keys and sticks to the selected unit and its group, and sends waiting units out of the drop ship. */
export function commandArmy(): void {
  setSteered(false);
  if (isHeld(Key.G) && !keys.isGroupingHeld) changeGrouping();
  keys.isGroupingHeld = isHeld(Key.G);
  const unit = selection.unit;
  if (unit?.isAlive && !unit.destroyed) steer(unit);
  selectByKeys();
  releaseUnits();
}

/** Moves the selected unit by keys and the left stick, then updates its group. */
function steer(unit: ArmyUnitInPlay): void {
  if (isHeld(Key.A, Key.LEFT) || leftStick.left) walk(unit, -1);
  if (isHeld(Key.D, Key.RIGHT) || leftStick.right) walk(unit, 1);
  let isJumping = false;
  if (isUpHeld() && !keys.isDone) {
    isJumping = unit.movement.rise();
    if (isJumping) keys.isDone = !unit.movement.canJumpHigher;
    markSteered();
  }
  if (isHeld(Key.S, Key.DOWN) || leftStick.down) {
    unit.movement.sink();
    markSteered();
  }
  if (camera.mode !== 'stay' && unit.clip) focusOnClip(unit.clip);
  leadGroup(unit, isJumping);
}
function walk(unit: ArmyUnitInPlay, direction: int): void {
  unit.movement.walk(direction);
  lineUp(direction);
  markSteered();
}
function markSteered(): void {
  setSteered(true);
  follow();
}
function selectByKeys(): void {
  if (currentPhase() === 'running' && !keys.isDone) {
    const step = isHeld(Key.MINUS) ? -1 : isHeld(Key.EQUAL) ? 1 : 0;
    if (step) {
      quickSelectUnit(step);
      setSteered(true);
      keys.isDone = true;
      approach();
    } else if (isHeld(Key.T)) teleportUnits();
  }
  if (!isHeld(Key.W, Key.UP) && !isHeld(Key.MINUS, Key.EQUAL) && !isHeld(Key.T)) keys.isDone = false;
  if (!isUpHeld()) selection.unit?.movement.endJump();
}
