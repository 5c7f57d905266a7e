// What the player can call for in a battle, as long as the stock lasts.

import { Controller } from '../game/Controller';
import { BuildingDestructorMain as Battle } from './BuildingDestructorMain';
import { CannonBall } from './CannonBall';
import { isAlive } from './command';
import { GameState } from './GameState';
import { UnitConfig } from './UnitConfig';

const ROCKETS = 7;
const SPACE = 100;
const FIRST_ROCKET = 20;

function ask(page: string, stock: number): void {
  if (stock <= 0) {
    cancelAirStrike();
    return;
  }
  Controller.root?.airstrikepopup?.gotoAndStop(page);
  Battle.confirmingAirStrike = true;
}
const useAirStrike = (): void => ask('useairstrike', GameState.airStrikes);
const useNepalmStrike = (): void => ask('usenepalmstrike', GameState.nepalmStrikes);
function cancelAirStrike(): void {
  Controller.root?.airstrikepopup?.gotoAndStop('off');
  Battle.confirmingAirStrike = false;
}
/** The strike that was asked for: nothing falls without that, nor without a stock. */
function confirmAirStrike(napalm = false): void {
  const stock = napalm ? 'nepalmStrikes' : 'airStrikes';
  const isAsked = Battle.confirmingAirStrike;
  cancelAirStrike();
  if (!isAsked || GameState[stock] <= 0) return;
  GameState[stock]--;
  Battle.combo = 0;
  for (let i = 0; i < ROCKETS; i++) dropRocket(SPACE * i, napalm);
}
/** From above the view, side by side; each one falls longer than the one before. */
function dropRocket(way: number, startsFire: boolean): void {
  const ball = CannonBall.__of(UnitConfig.ROCKET, Battle.unitsContainer);
  ball.startsFire = startsFire;
  ball.__spareFriends();
  ball.__launch(FIRST_ROCKET - (Battle.gameContainer?.x ?? 0) + way, -50 - way, 0, 0);
}

function useMedic(): void {
  const unit = Battle.selectedUnit;
  if (GameState.medics <= 0 || !unit || !isAlive(unit)) return;
  unit.armyUnitStat.currentHealth = unit.armyUnitStat.hp;
  GameState.medics--;
}

Battle.__provide({ useAirStrike, useNepalmStrike, cancelAirStrike, confirmAirStrike, useMedic });
