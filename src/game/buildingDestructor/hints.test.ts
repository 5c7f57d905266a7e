import assert from 'node:assert/strict';
import { afterEach, test } from 'node:test';
import { Controller } from '../game/Controller';
import type { ArmyUnit } from './ArmyUnit';
import type { ArmyUnitInPlay } from './ArmyUnitInPlay';
import { BuildingDestructorMain as Battle } from './BuildingDestructorMain';
import { chooseSomebody, deployQueue } from './dropShip';
import type { FragileBlock } from './FragileBlock';
import { GameState } from './GameState';
import './hints';

const { root } = Controller;
const { currentArmy } = GameState;
afterEach(() => {
  Controller.root = root;
  GameState.currentArmy = currentArmy;
  Object.assign(Battle, {
    levelUnits: [],
    levelBadUnits: [],
    selectedUnit: null,
    steered: false,
    levelBaddiesKilled: 0,
  });
});
const recruit = (currentHealth: number): ArmyUnit => ({ currentHealth, deployed: false }) as ArmyUnit;

test('the next thing to do is told until it is done', () => {
  const hint = {
    currentLabel: 'off',
    gotoAndStop(label: string) {
      hint.currentLabel = label;
    },
  };
  Controller.root = { hint } as unknown as typeof root;
  GameState.currentArmy = [recruit(5)];
  const unit = { x: 0, y: 0, deploying: true, armyUnitStat: { currentHealth: 5 } } as ArmyUnitInPlay;
  const alien = { x: 400, y: 0, blockHealth: 3 } as FragileBlock;
  const told = (change: object): string => {
    Object.assign(Battle, change);
    Battle.__tellHint();
    return hint.currentLabel;
  };
  assert.equal(told({}), 'send');
  assert.equal(told({ levelUnits: [unit] }), 'off');
  unit.deploying = false;
  assert.equal(told({}), 'choose');
  assert.equal(told({ selectedUnit: unit }), 'move');
  assert.equal(told({ selectedUnit: null }), 'choose');
  assert.equal(told({ selectedUnit: unit, steered: true }), 'off');
  assert.equal(told({ steered: false, levelBadUnits: [alien] }), 'aim');
  assert.equal(told({ levelBaddiesKilled: 1 }), 'off');
});

test('who sends nobody sends the first who can go', () => {
  GameState.currentArmy = [recruit(0), recruit(5), recruit(5)];
  chooseSomebody();
  chooseSomebody();
  assert.deepEqual(deployQueue.splice(0), [2]);
});
