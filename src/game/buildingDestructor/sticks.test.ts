/*
 * Tests how the two on-screen sticks, taps, fingers and keys become movement, aim and shots.
 * `send` dispatches made-up joystick events on a substitute stage, and the tests read `leftStick`,
 * `stickAim` and the number of shots that the stub soldier has fired. A tap only takes effect at
 * the next `clickOrHover`, which stands for a frame here. The aim and the soldier are shared by
 * the tests, so several of them start from the angle that an earlier step has left.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { startBattles } from '../../../tools/testing/battle';
import { setFields } from '../../../tools/testing/setFields';
import { Event, EventDispatcher, Keyboard } from '../../playerglobal/flash';
import { setOverSpecialButton } from '../battlefield/battleState';
import { tiles } from '../box2dTiles/tileLists';
import { Key } from '../general/Key';
import { Partner } from '../general/Partner';
import { resetBattle } from '../general/perBattle';
import { screen } from '../general/screen';
import { GamePanel } from '../panels/GamePanel';
import type { ArmyUnitInPlay } from './ArmyUnitInPlay';
import { leftStick, press, stickAim } from './input';
import { progress } from './phase';
import { clickOrHover, closeInput, openInput } from './pointer';
import { select, selection } from './selection';
import { showCrosshair } from './sticks';

const { root } = screen;
const stage = new EventDispatcher();
let shots = 0;
/**
 * Has only the members that these tests need. Its weapon counts shots instead of firing, and never
 * has to reload.
 */
const soldier = {
  weapon: { fire: () => shots++ },
  type: { isRapidFire: true },
  armyUnitStat: { grouped: true },
  isAlive: true,
  bringToFront() {},
} as unknown as ArmyUnitInPlay;
before(async () => {
  await startBattles();
  // The stage is replaced before `openInput` is called, so that the input listens to the
  // dispatcher to which the tests send their events.
  screen.root = { ...screen.battleScreen, stage } as unknown as typeof root;
  setFields(progress, { generatingLevel: false, framesToStart: 0 });
  select(soldier);
  Key.initialized = true; // there is no page whose keys it could listen to
  Partner.isMobile = true;
  openInput();
});
after(() => {
  closeInput();
  resetBattle();
  Key.initialized = Partner.isMobile = false;
  stickAim.angle = 100;
  screen.root = root;
});

/**
 * Sends an event of a stick. `distance` from the centre: 1 is the edge. `angle`: in degrees, clockwise from straight
 * up.
 */
function send(type: string, distance = 0, angle = 0, position = 'right'): void {
  const radians = (angle * Math.PI) / 180;
  // The y axis points down, hence the minus sign: angle 0 at distance 1 gives a velocity of (0,
  // -1), and angle 90 gives (1, 0).
  const place = { velocityX: distance * Math.sin(radians), velocityY: -distance * Math.cos(radians), angle };
  stage.dispatchEvent(Object.assign(new Event(`joystick${type}`), place, { control: { position } }));
}
/** Touches the right stick, moves it through these places and releases it. Returns the direction of the aim. */
function turn(...places: [distance: number, angle: number][]): number {
  // Without any places, this is a plain tap.
  send('Start');
  for (const [distance, angle] of places) send('Change', distance, angle);
  send('End');
  return Math.round(stickAim.angle);
}

test('the left stick moves the unit until it is released', () => {
  const heldAfter = (type: string, distance = 0, angle = 0): string => {
    send(type, distance, angle, 'left');
    return (['left', 'right', 'up', 'down'] as const).filter((way) => leftStick[way]).join(' ');
  };
  // A push of 0.1 is too small to count. At 45 degrees both parts of a full push are about 0.71,
  // enough for two directions at once.
  assert.equal(heldAfter('Change', 0.1), '');
  assert.equal(heldAfter('Change', 1, 45), 'right up');
  assert.equal(heldAfter('End'), '');
});
test('the sticks and the crosshair also work if the first unit was selected by a key', () => {
  setFields(tiles, { levelUnits: [soldier] });
  // Nothing is selected now, so the soldier in `levelUnits` has to be selected again by one of the
  // keys below.
  select(null);
  const { gameContainer } = screen.battleScreen;
  const crosshair = gameContainer.getChildAt(gameContainer.numChildren - 1);
  const isShown = [Keyboard.SHIFT, Keyboard.P].map((keyCode) => {
    stage.dispatchEvent(Object.assign(new Event('keyDown'), { keyCode }));
    showCrosshair();
    return crosshair?.visible;
  });
  assert.deepEqual([selection.unit, ...isShown], [soldier, false, true]);
  stickAim.angle = 90;
  assert.equal(turn([1, 90], [1, 100]), 100);
});
test('the aim turns by the same angle as the right stick, wherever the stick was touched', () => {
  stickAim.angle = 90;
  // The first place only sets the reference: from 40 to 70 is 30 degrees, which turns the aim from
  // 90 to 120. The next turn, from 150 to 90, takes it back by 60.
  assert.equal(turn([0.5, 40], [1, 70]), 120);
  assert.equal(turn([0.3, 150], [1, 90]), 60);
  // The aim starts at 60. From 90 through the centre to 300 the stick turns by 210 degrees in all,
  // which gives 270.
  assert.equal(
    turn([1, 90], [0.1, 90], [1, 270], [1, 300]),
    270,
    "moving the stick through its centre doesn't end the turn",
  );
});
test('pushing the right stick to the other side turns the unit round, and it aims as high as before', () => {
  stickAim.angle = 70;
  // Turning round mirrors the aim at the vertical: 70 degrees to the right of straight up becomes
  // 360 - 70 = 290.
  assert.equal(turn([1, 270]), 290);
  // From 355 to 5 is a turn of 10 degrees across the top, not of -350, so 290 becomes 300.
  assert.equal(turn([1, 355], [1, 5]), 300, 'the unit turns round only when the stick is clearly on the other side');
  // The stick is now clearly on the right: 300 is mirrored to 60, and the 20 degrees from 90 to
  // 110 make it 80.
  assert.equal(turn([1, 90], [1, 110]), 80);
});
test('a tap on the right stick fires without turning the aim, even far from the centre of the stick', () => {
  const before = stickAim.angle;
  shots = 0;
  // The direction changes by 130 degrees, but so close to the centre that it still counts as a
  // tap.
  turn([0.1, 40], [0.15, 170]);
  clickOrHover();
  // This finger lands far from the centre and slips by only 8 degrees, which is also still a tap.
  send('Start', 0.8, 270);
  send('Change', 0.8, 272);
  send('Change', 0.8, 278);
  send('End');
  clickOrHover();
  assert.deepEqual([shots, stickAim.angle], [2, before]);
});
test('a tap on the right stick fires once, in the next frame, when the unit may just have reloaded', () => {
  shots = 0;
  turn();
  // Frame 0 is the moment of the tap itself, before any `clickOrHover`. The shot falls in frame 1
  // and isn't repeated in frame 2, although the weapon has rapid fire.
  const shotsAfter = [0, 1, 2].map((frame) => {
    if (frame) clickOrHover();
    return shots;
  });
  assert.deepEqual(shotsAfter, [0, 1, 1]);
  turn();
  setOverSpecialButton(true); // another finger leaves a button over the battlefield
  // Lifting the other finger must not discard the tap that is still waiting for its frame.
  stage.dispatchEvent(new Event('mouseUp'));
  setOverSpecialButton(false);
  clickOrHover();
  assert.equal(shots, 2);
});
test("a tap on the right stick doesn't fire while the battle is paused", () => {
  shots = 0;
  setFields(progress, { confirmingAirStrike: true });
  turn();
  setFields(progress, { confirmingAirStrike: false });
  GamePanel.current = { isOpen: true } as GamePanel;
  turn();
  GamePanel.current = null;
  // Both taps were made during a pause. They must be dropped, not saved up until the battle goes
  // on.
  clickOrHover();
  assert.equal(shots, 0);
});
test('a right stick that is held while a battle ends neither turns the aim nor prevents a tap in the next battle', () => {
  send('Start');
  send('Change', 1, 40);
  send('Change', 1, 70);
  const before = Math.round(stickAim.angle);
  // No `End` has been sent, so the battle closes while the stick is still held.
  closeInput();
  resetBattle();
  setFields(progress, { generatingLevel: false, framesToStart: 0 });
  select(soldier);
  openInput();
  shots = 0;
  turn();
  clickOrHover();
  // The shots are read before `turn` is called again, since the elements of a list are evaluated
  // in order. The aim itself outlasts the battle, so the new turn adds its 10 degrees to `before`.
  assert.deepEqual([shots, turn([1, 100], [1, 110])], [1, before + 10]);
});
test('with rapid fire, a finger on the field fires in each frame until it is lifted, but key F only once', () => {
  const shotsAfter = (act: () => void): number => {
    shots = 0;
    act();
    for (let frame = 0; frame < 4; frame++) clickOrHover();
    return shots;
  };
  const pressF = () => stage.dispatchEvent(Object.assign(new Event('keyDown'), { keyCode: Keyboard.F }));
  // The order matters: the finger that the first case puts down stays on the field for all 4
  // frames and is lifted only by the second case.
  assert.deepEqual([shotsAfter(() => press.begin()), shotsAfter(() => press.release()), shotsAfter(pressF)], [4, 0, 1]);
});
