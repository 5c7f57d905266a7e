// Abilities that no unit uses at present.
import { tiles } from '../../box2dTiles/tileLists';
import { isNear } from '../../general/place';
import { screen } from '../../general/screen';
import type { ArmyUnitInPlay } from '../ArmyUnitInPlay';

/** `stunNearbyBaddies` stuns enemies within this distance, in pixels along each axis. */
const STUN_REACH = 160;
/** The number of frames for which it stuns them. */
const STUN = 120;

export function stunNearbyBaddies(unit: ArmyUnitInPlay): void {
  for (const object of tiles.levelBadUnits)
    if (object.enemy && isNear(object, unit, STUN_REACH)) object.enemy.stunTime = STUN;
}
/** Reveals a spy: from now on, enemies shoot at her. */
export function spotted(unit: ArmyUnitInPlay): void {
  const bar = unit.clip?.unitState.spottedBar;
  if (!bar) return;
  unit.isHidden = false;
  bar.gotoAndStop('on');
  const { spyDetectedClip } = screen.battleScreen;
  spyDetectedClip.gotoAndStop('on');
  spyDetectedClip.spyBar?.gotoAndStop(1);
}
