// What the player can call for in a battle, as long as the stock lasts.

import type { MovieClip } from '../../playerglobal/flash';
import { CollisionFilterDefs } from '../box2dTiles/CollisionFilterDefs';
import { Controller } from '../game/Controller';
import { make } from '../symbols/make';
import { BuildingDestructorMain as Battle } from './BuildingDestructorMain';
import type { CannonBall } from './CannonBall';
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
  const ammo = UnitConfig.ROCKET;
  const ball = make<CannonBall>('com.brindlewick.buildingDestructor::CannonBall');
  Object.assign(ball, {
    container: Battle.unitsContainer,
    ammoDef: ammo,
    power: ammo[UnitConfig.AMMOFIREPOWER],
    explosive: ammo[UnitConfig.AMMOEXPLOSIVE],
    rotateToPath: ammo[UnitConfig.AMMOROTATETOPATH],
    startsFire,
    treatAsBullet: true,
    shapeGroupIndex: CollisionFilterDefs.FRIENDLYUNITNOCOLGROUP,
    shapeCollisionFilterCat: CollisionFilterDefs.GOODBULLETSCAT,
    shapeCollisionFilterMask: CollisionFilterDefs.BADBULLETSMASK & CollisionFilterDefs.GOODBULLETSMASK,
  });
  ball.create();
  const clip = Battle.unitsContainer && make<MovieClip>('AllAmmo');
  clip?.gotoAndStop(ammo[UnitConfig.AMMOFRAME]);
  ball.init(FIRST_ROCKET - (Battle.gameContainer?.x ?? 0) + way, -50 - way, ball.box2dBody, true, 0, clip);
  ball.createExplosionRadius(10 + 5 * ball.power);
  Battle.dynamicObjects.push(ball);
}

function useMedic(): void {
  const unit = Battle.selectedUnit;
  if (GameState.medics <= 0 || !unit || !isAlive(unit)) return;
  unit.armyUnitStat.currentHealth = unit.armyUnitStat.hp;
  GameState.medics--;
}

Battle.__provide({ useAirStrike, useNepalmStrike, cancelAirStrike, confirmAirStrike, useMedic });
