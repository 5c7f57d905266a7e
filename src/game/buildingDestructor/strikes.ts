// Air strikes and medics, which the player can buy and then use in battle.

import { Battle } from '../battlefield/battleState';
import { GameState } from '../campaign/GameState';
import { screen } from '../general/screen';
import { type AmmoType, UnitConfig } from '../tables/UnitConfig';
import { CannonBall } from './CannonBall';
import { progress, setConfirming } from './phase';
import { countAttack } from './scoring';
import { selection } from './selection';

const ROCKETS = 7;
/** The distance between the starting points of two rockets, in pixels along each axis. */
const GAP = 100;
/** The x in the view where the first rocket starts. */
const FIRST_X = 20;

/**
 * Asks the player to confirm a strike if any are left. `page` is the frame label of the dialog. `stock` is the number
 * of strikes that are left.
 */
function askToConfirm(page: 'useairstrike' | 'usenepalmstrike', stock: number): void {
  if (stock <= 0) {
    cancelAirStrike();
    return;
  }
  screen.battleScreen.airstrikepopup.gotoAndStop(page);
  setConfirming(true);
}
export const useAirStrike = (): void => askToConfirm('useairstrike', GameState.campaign.airStrikes);
export const useNepalmStrike = (): void => askToConfirm('usenepalmstrike', GameState.campaign.nepalmStrikes);
export function cancelAirStrike(): void {
  screen.battleScreen.airstrikepopup.gotoAndStop('off');
  setConfirming(false);
}
/**
 * Launches the air strike that the player has confirmed. Does nothing if no confirmation was requested or no strike is
 * left.
 */
export function confirmAirStrike(napalm = false): void {
  const isConfirmed = progress.confirmingAirStrike;
  cancelAirStrike();
  if (!isConfirmed || !GameState.useWare(napalm ? 'nepalmStrikes' : 'airStrikes')) return;
  const type = napalm ? UnitConfig.NAPALM : UnitConfig.ROCKET;
  countAttack(type);
  for (let i = 0; i < ROCKETS; i++) dropRocket(GAP * i, type);
}
/**
 * Drops a rocket from above the view. It starts `offset` pixels further to the right and up, so that the rockets of a
 * strike land one after the other.
 */
function dropRocket(offset: number, type: AmmoType): void {
  const ball = CannonBall.of(type, Battle.layers.units);
  ball.spareFriends();
  ball.launch(FIRST_X - Battle.mapContainer.x + offset, -50 - offset, 0, 0);
}

export function useMedic(): void {
  const unit = selection.unit;
  if (unit?.isAlive && GameState.useWare('medics')) unit.armyUnitStat.heal();
}
