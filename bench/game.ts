// The app with those parts of the game in the page's global scope that the benchmarks use.
import '../src/main';
import { Battle } from '../src/game/buildingDestructor/battleState';
import { CannonBall } from '../src/game/buildingDestructor/CannonBall';
import { gotoNextLiveMan } from '../src/game/buildingDestructor/command';
import { deployNewUnit } from '../src/game/buildingDestructor/dropShip';
import { LevelData } from '../src/game/buildingDestructor/LevelData';
import { UnitConfig } from '../src/game/buildingDestructor/UnitConfig';
import { Controller } from '../src/game/game/Controller';

const game = { Battle, CannonBall, Controller, LevelData, UnitConfig, deployNewUnit, gotoNextLiveMan };
export type Game = typeof game;
Object.assign(globalThis, { game });
