/*
 * Runs the player's commands against units whose actions are replaced by notes, so that the tests
 * compare lists of orders instead of simulating movement and shots. Keys go through `hold`, which
 * runs a frame of `commandArmy`, and the mouse goes through `press` and `clickOrHover`. Selection,
 * grouping mode, unit list and input are shared by the modules under test, so the setup before
 * each test resets the battle. Within a test, state carries over from step to step, and the order
 * of the calls matters.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { setFields } from '../../../tools/testing/setFields';
import { Event, EventDispatcher, type KeyboardEvent } from '../../playerglobal/flash';
import { Battle } from '../battlefield/battleState';
import { VIEWWINDOWWIDTH } from '../battlefield/view';
import { addTile, tiles } from '../box2dTiles/tileLists';
import { ArmyUnit } from '../campaign/ArmyUnit';
import { GameState } from '../campaign/GameState';
import { Key } from '../general/Key';
import { resetBattle } from '../general/perBattle';
import { screen } from '../general/screen';
import { ArmyUnitInPlay } from './ArmyUnitInPlay';
import { scrollByPointer } from './camera';
import {
  deselectAllUnits,
  forceFireOn,
  gotoNextLiveMan,
  grouping,
  groupingOn,
  leadGroup,
  quickSelectUnit,
  seekNextUnit,
  selectUnit_Number,
} from './command';
import { teleportUnits } from './dropShip';
import { pointer, press } from './input';
import { progress } from './phase';
import { clickOrHover, closeInput, openInput } from './pointer';
import { baddieKilled, results } from './scoring';
import { selection } from './selection';
import { commandArmy } from './steering';
import { confirmAirStrike, useAirStrike, useMedic } from './strikes';

/** A unit that doesn't obey. `told` records the orders that it receives. */
interface Soldier extends ArmyUnitInPlay {
  readonly told: string[];
}
/**
 * Creates a unit and adds it to the tile lists. The order of creation gives the number for
 * `selectUnit_Number`: the first soldier is 1. `changes` are assigned last and so replace the
 * defaults.
 */
function soldier(type: number, x: number, y = 0, changes: Partial<ArmyUnitInPlay> = {}): Soldier {
  const record = new ArmyUnit(type);
  const told: string[] = [];
  // `push` returns the new length, which is at least 1, so each noted order reports success.
  // `fireShots` relies on that result to mark a unit as having fired.
  const note = (order: string) => (): boolean => told.push(order) > 0;
  const unit = Object.assign(new ArmyUnitInPlay(record), { x, y, told, destroyed: false, deploying: false }, changes);
  unit.bringToFront = note('bringToFront');
  unit.weapon.fire = note('fire');
  unit.teleport.start = (toX, toY) => told.push(`${Math.round(toX)} ${toY}`) > 0;
  setFields(unit.movement, {
    walk: (direction: number) => told.push(direction > 0 ? 'moveRight' : 'moveLeft'),
    rise: note('moveUp'),
    sink: note('moveDown'),
    // The way is always free, so `goTowards` walks straight to the leader and never tries a jump
    // over an obstacle.
    lookAhead: () => ({ isBlocked: false, canJump: false }),
  });
  addTile(unit);
  return unit;
}
/** Runs a frame in which only these keys are held. */
const hold = (...keys: number[]): void => {
  // Keys of the previous call are released first. `hold()` without keys is therefore a frame in
  // which everything is let go, which the next press needs to count as a new one.
  Key.keysDown.clear();
  for (const key of keys) Key.keysDown.set(key, 1);
  commandArmy();
};

beforeEach(() => {
  GameState.resetGameState();
  resetBattle();
  // The battle counts as begun. Tests of the time before it set `framesToStart` themselves.
  setFields(progress, { generatingLevel: false, framesToStart: 0 });
  Key.keysDown.clear();
});

test('each press of G switches to the next grouping mode', () => {
  const modes = (): unknown[] => [grouping.follow, grouping.forceFire];
  soldier(1, 0);
  selectUnit_Number(1);
  // `setGrouping` returns early if there are fewer than two units, so both flags stay false.
  hold(Key.G);
  assert.deepEqual(modes(), [false, false], 'a single unit has no group');
  soldier(1, 50);
  for (const mode of [
    [true, false],
    [true, true],
    [false, false],
    [true, false],
  ]) {
    // One frame without the key, then two with it: the mode may change only once, in the first of
    // the two. From no group, the four rounds give follow, follow and fire, no group, follow.
    hold();
    hold(Key.G);
    hold(Key.G);
    assert.deepEqual(modes(), mode);
  }
  hold();
  const press = { keyCode: Key.G } as KeyboardEvent;
  Key.keyPressed(press);
  Key.keyReleased(press); // released before the next frame
  commandArmy();
  Key.endFrame();
  assert.deepEqual(modes(), [true, true]);
  const loner = tiles.levelUnits[1]!;
  // The second unit leaves the group. Selecting it makes `selectUnit` call `groupingOff`, which
  // clears both flags.
  loner.armyUnitStat.toggleGrouped();
  quickSelectUnit(1);
  assert.deepEqual([selection.unit, ...modes()], [loner, false, false]);
});

test('the keys for the next and the previous unit skip units that are dead or in a transport', () => {
  const [, dead] = [soldier(1, 0), soldier(1, 1), soldier(1, 2), soldier(1, 3, 0, { inTransport: true })];
  dead.armyUnitStat.die();
  // With nothing selected, a step of -1 starts behind the end of the list: index 3 is in a
  // transport, so the unit at index 2 is chosen. The next step of 1 passes 3 again and wraps round
  // to 0.
  const chosen = [-1, 1, 1, 1, -1].map((step) => {
    quickSelectUnit(step);
    return selection.unit?.x;
  });
  assert.deepEqual(chosen, [2, 0, 2, 0, 2]);
  // The list is cut to one unit, which then dies. The selection is cleared first, since
  // `quickSelectUnit` leaves it as it is when it finds nobody.
  setFields(tiles, { levelUnits: tiles.levelUnits.slice(0, 1) });
  deselectAllUnits();
  tiles.levelUnits[0]!.armyUnitStat.die();
  quickSelectUnit(1);
  assert.equal(selection.unit, null);
});

test('after a unit has died, the camera moves to a living one, even if others die meanwhile', () => {
  const clip = (x: number) => ({ x, y: 0, clickArrow: { gotoAndStop() {} } }) as never;
  const [first] = [500, 1500, 3000].map((x) => soldier(1, x, 0, { clip: clip(x) }));
  const mapContainer = { x: 0, y: 0 };
  setFields(Battle, { mapContainer: mapContainer as never, MAPPIXELWIDTH: 5000 });
  gotoNextLiveMan(1);
  // The unit that the camera seeks dies during the delay. `seekNextUnit` then takes the first
  // living unit in the list, the one at 1500, not the one at 3000.
  first!.armyUnitStat.die();
  for (let i = 0; i < 60; i++) seekNextUnit();
  // The unit's position in the view is its map position plus the container's offset. It must end
  // up within 160 pixels of the centre.
  assert.ok(Math.abs(1500 + mapContainer.x - VIEWWINDOWWIDTH / 2) < 160, `${mapContainer.x}`);
});

test('followers keep their distances, and a group fires once for each press of the mouse button', () => {
  const leader = soldier(1, 1000);
  // `armyFollow` goes through the list from its end, and each unit of the group adds 50 pixels to
  // the allowed distance. The flyer gets 250, `first` 300 and `second` 350. So `first`, 295 away,
  // stays, while `second`, 360 away, walks.
  const [second, first] = [soldier(1, 640), soldier(1, 705)];
  // It is level with the leader horizontally but 150 pixels lower, more than `FLYER_HEIGHT`, so it
  // counts as apart. At equal `x`, `directionTo` gives left.
  const flyer = soldier(7, 1000, 150);
  selectUnit_Number(1);
  groupingOn();
  leadGroup(leader, false);
  assert.deepEqual([first.told, second.told, flyer.told], [[], ['moveRight'], ['moveLeft', 'moveUp']]);
  assert.ok(second.following);
  deselectAllUnits();
  assert.ok(!second.following, 'without a selected unit, nobody follows');
  selectUnit_Number(1);

  // The distances to the leader are 50, 50, 100 and 210 pixels. Only the last is beyond
  // `FIRE_DISTANCE`.
  setFields(tiles, { levelUnits: [leader, soldier(26, 950), soldier(1, 1050), soldier(19, 900), soldier(1, 790)] });
  forceFireOn();
  // Reading the shots also empties `told`, so each check counts only what happened since the
  // previous one. The leader is left out.
  const shots = (): number[] =>
    tiles.levelUnits
      .slice(1)
      .map((unit) => (unit as Soldier).told.splice(0).filter((order) => order === 'fire').length);
  press.begin();
  clickOrHover();
  clickOrHover();
  assert.deepEqual(shots(), [2, 1, 0, 0], 'the mech has rapid fire, the spy no gun, and the last unit is too far away');
  press.end();
  // A frame without a press is needed here, because `fireShots` clears `hasForceFired` only then.
  // Without it, units that have fired once would stay silent in the next press.
  clickOrHover();
  press.begin();
  const late = tiles.levelUnits[2] as Soldier;
  const { fire } = late.weapon;
  // A failed shot leaves `hasForceFired` false, so the unit tries again in the next frame.
  late.weapon.fire = () => false; // it is still walking
  clickOrHover();
  late.weapon.fire = fire;
  clickOrHover();
  assert.deepEqual(shots(), [2, 1, 0, 0], 'a unit that could not fire at first does so later in the same press');
  press.end();
  clickOrHover();
  press.begin();
  clickOrHover();
  assert.deepEqual(shots(), [1, 1, 0, 0]);
  press.end();
  clickOrHover();
  press.requestShot();
  clickOrHover();
  assert.deepEqual(shots(), [1, 1, 0, 0], 'a tap on the fire stick fires with the group, too');
  setFields(tiles, { levelUnits: [leader, soldier(1, 950), soldier(2, 1050)] });
  // Set directly, because no command switches this on.
  setFields(grouping, { holdsExplosives: true });
  press.requestShot();
  clickOrHover();
  assert.deepEqual(shots(), [1, 0], 'the group can spare its explosives');
});

test('holding the jump key makes a jump higher for eight frames', () => {
  const unit = soldier(1, 0);
  const { movement } = unit;
  // Stands in for the real limit: pushes succeed while `jumpFrame` is 0 to 7, which makes eight.
  // It only raises the counter, so a further push after the key is released depends on other code
  // setting it back.
  movement.rise = () => {
    if (movement.jumpFrame > 7) return false;
    unit.told.push('push');
    movement.jumpFrame++;
    return true;
  };
  selectUnit_Number(1);
  // Drops the orders noted while the unit was selected, so that only those given by the key are
  // counted.
  unit.told.length = 0;
  for (let i = 0; i < 20; i++) hold(Key.W);
  assert.equal(unit.told.length, 8);
  hold();
  hold(Key.W);
  assert.equal(unit.told.length, 9);
});

test("a pointer at the edge of the view doesn't scroll it before the battle has begun", () => {
  const mapContainer = { x: 0, y: 0 };
  setFields(Battle, { mapContainer: mapContainer as never, MAPPIXELWIDTH: 2000 });
  setFields(progress, { framesToStart: 1 });
  setFields(pointer, { x: 635, y: 200 });
  scrollByPointer();
  assert.equal(mapContainer.x, 0);
  setFields(progress, { framesToStart: 0 });
  // The same pointer position now scrolls by 20 pixels in one call. The offset is negative because
  // the map moves left to show more of its right side.
  scrollByPointer();
  assert.equal(mapContainer.x, -20);
});

test('a view beyond the edge of the map returns to it when the size of the stage changes', () => {
  const stage = new EventDispatcher();
  const mapContainer = { x: -5000, y: 0 };
  setFields(Battle, { mapContainer: mapContainer as never, MAPPIXELWIDTH: 2000 });
  screen.root = { stage } as never;
  Key.initialized = true; // there is no page whose keys it could listen to
  openInput();
  stage.dispatchEvent(new Event(Event.RESIZE));
  // This is the lowest offset at which the map's right edge still reaches the right edge of the
  // view.
  assert.equal(mapContainer.x, VIEWWINDOWWIDTH - 2000);
  // Undone here so that later tests start without a stage and without open input.
  closeInput();
  Key.initialized = false;
  screen.root = null;
});

test('teleporting brings the living units of the group to the selected unit', () => {
  const [, near, dead] = [soldier(1, 1000, 200), soldier(1, 0), soldier(1, 0)];
  for (const { armyUnitStat } of tiles.levelUnits) armyUnitStat.deploy();
  dead.armyUnitStat.die();
  selectUnit_Number(1);
  teleportUnits();
  const [x, y] = (near.told[0] ?? '').split(' ').map(Number);
  // The target must be within 80 pixels of the selected unit's `x` of 1000, and 20 above its `y`
  // of 200. The dead unit must have received no order at all.
  assert.ok(x! >= 920 && x! < 1080 && y === 180 && !dead.told.length);
});

test('a unit that is clicked on its way out of the ship is selected when it arrives', () => {
  const clickArrow = { gotoAndStop() {} };
  const clip = { parent: { getChildIndex: () => 0 }, unitSelectArea: { hitTestPoint: () => true }, clickArrow };
  const unit = soldier(1, 0, 0, { deploying: true, clip: clip as never });
  // Requested only once, before the loop: the click has to outlast the two frames in which the
  // unit is still deploying. `hitTestPoint` always returns true, so the pointer counts as being
  // over the unit throughout.
  press.requestClick();
  const chosen = [true, true, false].map((deploying) => {
    unit.deploying = deploying;
    clickOrHover();
    return selection.unit;
  });
  assert.deepEqual(chosen, [null, null, unit]);
});

test('each kill increases the combo, an air strike needs a request, and a medic heals', () => {
  const unit = soldier(1, 0);
  selectUnit_Number(1);
  for (let kills = 1; kills <= 3; kills++) {
    baddieKilled();
    assert.equal(results.combo, kills);
  }
  assert.deepEqual([results.lastCombo, unit.armyUnitStat.kills, unit.armyUnitStat.bestCombo], [3, 3, 3]);
  useAirStrike();
  assert.equal(progress.confirmingAirStrike, false);
  setFields(GameState.campaign, { airStrikes: 1 });
  // Nobody has asked for a strike, so confirming must not use up the one in stock.
  confirmAirStrike();
  assert.equal(GameState.campaign.airStrikes, 1);
  setFields(GameState.campaign, { medics: 1 });
  // Health falls from 5 to 1, and the only medic restores it to 5. The same damage again leaves 1,
  // as the stock is then 0.
  unit.armyUnitStat.takeDamage(4);
  useMedic();
  assert.deepEqual([unit.armyUnitStat.currentHealth, GameState.campaign.medics], [5, 0]);
  unit.armyUnitStat.takeDamage(4);
  useMedic();
  assert.deepEqual([unit.armyUnitStat.currentHealth, GameState.campaign.medics], [1, 0], 'no medic is left');
});
