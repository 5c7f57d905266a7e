// The app with those parts of the game in the page's global scope that the benchmarks use.
import '../src/main';
import { Battle } from '../src/game/battlefield/battleState';
import { tiles } from '../src/game/box2dTiles/tileLists';
import { CannonBall } from '../src/game/buildingDestructor/CannonBall';
import { stopSeeking } from '../src/game/buildingDestructor/camera';
import { gotoNextLiveMan } from '../src/game/buildingDestructor/command';
import { deployNewUnit } from '../src/game/buildingDestructor/dropShip';
import { leftStick, mouseAim } from '../src/game/buildingDestructor/input';
import { progress, startMission } from '../src/game/buildingDestructor/phase';
import { select } from '../src/game/buildingDestructor/selection';
import { speedTest } from '../src/game/buildingDestructor/speedTest';
import { GameState } from '../src/game/campaign/GameState';
import { Controller } from '../src/game/game/Controller';
import { LevelData } from '../src/game/tables/LevelData';
import { UnitConfig } from '../src/game/tables/UnitConfig';

/**
 * Takes the values of the imports at the moment this runs. If a module assigned a new value to its
 * export later, this object would still hold the old one.
 */
const game = {
  ...{ Battle, progress, tiles, mouseAim, leftStick, speedTest, gotoNextLiveMan, select, startMission, stopSeeking },
  // Reads the army only when called, so the campaign needn't exist yet at load time.
  deployFirstUnit: () => deployNewUnit(GameState.campaign.currentArmy[0]!),
  ...{ CannonBall, Controller, LevelData, UnitConfig },
};
/**
 * Derived from the object, so both stay in step.
 */
export type Game = typeof game;
// A module's constants are not global, so scripts in the page reach `game` only through this.
Object.assign(globalThis, { game });
