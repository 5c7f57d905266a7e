/*
 * Checks which hint and which pointing sign the player sees as a battle moves on, with fake clips
 * and a few plain objects in place of a running level. Each check goes through `told`, which
 * writes changes into the shared battle state, brings the view and both signs up to date and reads
 * their labels. Changes stay in force until the test ends, so the order of the checks in a test
 * matters.
 */
import assert from 'node:assert/strict';
import { afterEach, test } from 'node:test';
import { setFields } from '../../../tools/testing/setFields';
import { Battle } from '../battlefield/battleState';
import { updateView, VIEWWINDOWHEIGHT } from '../battlefield/view';
import { tiles } from '../box2dTiles/tileLists';
import { ArmyUnit } from '../campaign/ArmyUnit';
import { GameState } from '../campaign/GameState';
import { resetBattle } from '../general/perBattle';
import { screen } from '../general/screen';
import type { ArmyUnitInPlay } from './ArmyUnitInPlay';
import { scrollH, setSteered } from './camera';
import { shipDoor } from './dropShip';
import type { FragileBlock } from './FragileBlock';
import { updateHint } from './hints';
import { results } from './scoring';
import { selection } from './selection';
import { showWayBack } from './wayBack';

/**
 * Read before a test replaces them, so that `afterEach` can put the same objects back.
 */
const { root } = screen;
const { currentArmy } = GameState.campaign;
afterEach(() => {
  screen.root = root;
  setFields(GameState.campaign, { currentArmy });
  resetBattle();
});

/** Returns a fake clip that remembers its current label. */
const sign = () => {
  const clip = {
    currentLabel: 'off',
    gotoAndStop(label: string) {
      clip.currentLabel = label;
    },
  };
  return clip;
};
/**
 * Starts a battle with one soldier in the ship. `told` changes the lists of tiles and the results, and returns the label
 * of the hint that is then shown. If a sign points to something off-screen, its label follows after ">".
 */
function begin(): {
  unit: ArmyUnitInPlay;
  told: (lists?: Partial<typeof tiles>, result?: Partial<typeof results>) => string;
} {
  const [hint, wayBack] = [sign(), sign()];
  // A copy, so the real battle screen keeps its own signs.
  screen.root = { ...screen.battleScreen, hint, wayBack } as unknown as typeof root;
  setFields(GameState.campaign, { currentArmy: [new ArmyUnit(1)] });
  // `addDropShip` isn't called here, so the door would otherwise stay at y 0.
  shipDoor.y = 300;
  // Has just these fields. Code under test that reads another one gets undefined.
  const unit = { x: 170, y: 300, deploying: true, isAlive: true, teleport: {}, weapon: {} } as ArmyUnitInPlay;
  const told = (lists: Partial<typeof tiles> = {}, result: Partial<typeof results> = {}): string => {
    setFields(tiles, lists);
    setFields(results, result);
    // Has to run before the signs are updated, or they would miss a camera move made since the
    // last call.
    updateView();
    showWayBack();
    updateHint();
    return wayBack.currentLabel === 'off' ? hint.currentLabel : `${hint.currentLabel} > ${wayBack.currentLabel}`;
  };
  return { unit, told };
}

test('a hint says what to do next, until the player has done it', () => {
  const { unit, told } = begin();
  const alien = { x: 400, y: 300, isAlive: true } as FragileBlock;
  assert.equal(told(), 'send');
  assert.equal(told({ levelUnits: [unit] }), 'off');
  unit.deploying = false;
  assert.equal(told(), 'choose');
  setFields(selection, { unit });
  assert.equal(told(), 'move');
  // Losing the selection brings the earlier hint back.
  setFields(selection, { unit: null });
  assert.equal(told(), 'choose');
  setFields(selection, { unit });
  setSteered(true);
  assert.equal(told(), 'off');
  setSteered(false);
  assert.equal(told({ levelBadUnits: [alien] }), 'aim');
  assert.equal(told({}, { levelBaddiesKilled: 1 }), 'off');
  const far = { x: 1400, y: 300, isAlive: true } as FragileBlock;
  // One of two counted aliens is dead, so the far one may be the other. With a count of 1, the
  // same kill leaves none, and the far alien must have hatched.
  assert.equal(told({ levelBadUnits: [far] }, { levelBaddies: 2 }), 'off');
  assert.equal(told({}, { levelBaddies: 1 }), 'brood', 'all counted aliens are dead, but a hatched one is alive');
});

test('a sign points to the ship or to a soldier who is out of view', () => {
  const { unit, told } = begin();
  const camera = Battle.mapContainer;
  setFields(Battle, { MAPPIXELWIDTH: 2000, MAPPIXELHEIGHT: VIEWWINDOWHEIGHT });
  // Level x 1000 is now at the left edge of the view, so the soldier at 170 is 830 pixels outside
  // it.
  camera.x = -1000;
  assert.equal(told(), 'ship > ship');
  unit.deploying = false;
  assert.equal(told({ levelUnits: [unit] }), 'find > soldier');
  setFields(selection, { unit });
  setSteered(true);
  assert.equal(told(), 'off', 'the camera follows the selected soldier by itself');
  // Scrolling by hand takes the view off the selected soldier, so the sign is needed after all.
  scrollH(1);
  assert.equal(told(), 'off > soldier');
  camera.x = 0;
  assert.equal(told(), 'off');
});
