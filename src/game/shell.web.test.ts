/*
 * Plays the whole game in a browser page, from the loading screen to the end of a campaign's
 * battles. Input goes through the browser's own touch, mouse and key events, while the game's
 * frames only advance when a test calls `frames`. The tests share one stage, one `root`, the saved
 * campaigns and the global state of the battle, so they run in order, and the first one has to
 * create the stage. `showMenu` and `openBattle` bring the game to a known screen from whatever the
 * previous test left. Fields that a test overrides to reach a rare state are mostly put back at
 * its end, because later tests use the same objects.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { b2Vec2 } from '../../physics/box2d';
import { cdp } from '../../tools/testing/driver';
import { setFields } from '../../tools/testing/setFields';
import { Battle } from './battlefield/battleState';
import { tiles } from './box2dTiles/tileLists';
import { press } from './buildingDestructor/input';
import { currentPhase, progress, startMission } from './buildingDestructor/phase';
import { LAST_FRAMES, results, scorePoints } from './buildingDestructor/scoring';
import { speedTest } from './buildingDestructor/speedTest';
import { Config } from './general/Config';
import type { SoundId } from './general/labels';
import { openScreen } from './general/Transitioner';
import 'all-classes';
import { Gamepad } from '../controls/Gamepad';
import { clock } from '../kernel/asc';
import { RESTORED } from '../kernel/storage';
import type { DisplayObject, MovieClip, Stage } from '../playerglobal/flash';
import { createStage } from '../start/createStage';
import { Velmora } from '../velmora/Velmora';
import { ClipPreRenderer } from './battlefield/ClipPreRenderer';
import { ArmyUnitInPlay } from './buildingDestructor/ArmyUnitInPlay';
import { selection } from './buildingDestructor/selection';
import type { SimpleButton } from './buttons/SimpleButton';
import type { ArmyUnit } from './campaign/ArmyUnit';
import { campaignIn, playSlot, saveCampaign } from './campaign/campaigns';
import { GameState } from './campaign/GameState';
import { isLevelUnlocked, unlockLevel } from './campaign/savedRecord';
import { Controller } from './game/Controller';
import { Options } from './game/Options';
import { Key } from './general/Key';
import { make } from './general/make';
import { Partner } from './general/Partner';
import { type BattleScreen, screen } from './general/screen';
import { settings } from './general/settings';
import { GamePanel } from './panels/GamePanel';
import { SoundController } from './sound/SoundController';
import { finishBattlePictures } from './symbols/battlePictures';
import { Torvane4Skarnhold } from './Torvane4Skarnhold';

/**
 * The first test sets both of these, and the helpers below fail without them.
 */
let stage: Stage;
let root: BattleScreen;
/**
 * Looked up on each call, so it is the popup of the screen that is open at that moment.
 */
const popup = (): MovieClip => root.getChildByName('popup') as MovieClip;

/** Runs a number of frames at once, without waiting. */
function frames(count: number): void {
  // Each frame reads the clock anew, so a test that replaces `clock.now` also controls the time
  // that the frames get.
  for (let i = 0; i < count; i++) stage.__frames.__runFrames(1, clock.now());
}
/** Returns the object with this instance name or class name, at any depth in the clip. */
function find(clip: MovieClip, name: string): MovieClip {
  // Classes are compared by their text form, `[class Name]`, because many clips have no instance
  // name of their own.
  const named = (o: DisplayObject): boolean => o.name === name || String(o.constructor) === `[class ${name}]`;
  const search = (o: MovieClip): DisplayObject | undefined => {
    // Shapes, texts and other objects that can't have children have no `numChildren`, and count as
    // empty.
    const children = Array.from({ length: o.numChildren ?? 0 }, (_, i) => o.getChildAt(i) as MovieClip);
    // Direct children win over deeper ones. Among deeper ones, the first branch that has a match
    // wins, so a name that occurs several times needs a `find` from a closer clip, as with
    // `find(find(popup(), 's0'), 'big_reset_button')`.
    return children.find(named) ?? children.map(search).find(Boolean);
  };
  // Fails here with the name, rather than later with an error about a missing property.
  const found = search(clip);
  assert.ok(found, `there is no ${name}`);
  return found as MovieClip;
}
/**
 * Touches the centre of the clip's bounds. Stage coordinates are passed on as page coordinates
 * without conversion, so the stage has to be shown at its own size. The game handles the touch
 * before this returns, but its clips only move on with the next call of `frames`.
 */
async function tap(clip: MovieClip): Promise<void> {
  const { x, y, width, height } = clip.getBounds(stage);
  const touchPoints = [{ x: x + width / 2, y: y + height / 2 }];
  await cdp('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints });
  await cdp('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
}
/** Opens the menu, whatever the previous test has left open. */
function showMenu(): void {
  root.gotoAndStop('help'); // the menu only opens anew if another screen is open
  if (screen.root) openScreen('menu');
  else root.gotoAndStop('menu');
  // Long enough for the transition and for the menu to settle, so that its buttons can be tapped.
  frames(110);
  // A popup or a panel from the previous test would otherwise lie over the menu and take the taps.
  popup().gotoAndStop('off');
  const panel = GamePanel.current;
  panel?.parent?.removeChild(panel);
  assert.equal(root.currentLabel, 'menu');
}

test('the game begins with its loading screen', async () => {
  // Starts without saved campaigns, so that the first slot is empty and the levels are locked.
  localStorage.clear();
  const parent = document.body.appendChild(document.createElement('div'));
  parent.style.cssText = 'position: relative; width: 640px; height: 480px';
  await createStage({ mainClass: Torvane4Skarnhold }, { parent, width: 640, height: 480 }, null, null, (made) => {
    stage = made;
  });
  // If no stage was made, the text that the page shows instead becomes the message of the failure.
  assert.ok(stage, parent.textContent ?? '');
  const { game } = stage.getChildAt(0) as Torvane4Skarnhold;
  const loader = (game as MovieClip).getChildAt(0) as unknown as { content: BattleScreen | null };
  // The content arrives some time later, so this waits for real animation frames. The stage must
  // still run by itself here; it is stopped only after `root` is known.
  while (!loader.content) await new Promise(requestAnimationFrame);
  root = loader.content;
  stage.__frames.__run = () => {}; // frames only run when the test calls `frames`, and nothing is drawn
  frames(2);
  assert.equal(root.currentLabel, 'loader');
});

test('taps lead from the loading screen through the menu to the missions', async () => {
  await tap(find(root, 'loader'));
  frames(40);
  assert.equal(root.currentLabel, 'menu');
  frames(70);
  const play = find(root, 'playButton');
  const { now } = clock;
  const moment = now();
  clock.now = () => moment; // on a slow machine, the taps would be too far apart for a double tap
  await tap(play);
  await tap(play); // hits a slot that has just appeared there; ignored, because it is the second half of a double tap
  // Put back before the next taps, which need the time to go on.
  clock.now = now;
  frames(30);
  assert.deepEqual([root.currentLabel, popup().currentLabel], ['menu', 'chooseSlot']);
  unlockLevel(3); // as if another campaign had unlocked it
  await tap(find(popup(), 'selectSlotButton'));
  frames(30);
  assert.equal(root.currentLabel, 'levelSelect');
  const [first, second] = [find(root, 'l1'), find(root, 'l2')];
  assert.equal(second.currentLabel, 'locked');
  const calls = [first, find(root, 'l3')].map((button) => find(button, 'medal').visible);
  assert.deepEqual(calls, [true, false]);
  await tap(second);
  await tap(first);
  frames(30);
  assert.deepEqual([root.currentLabel, Controller.main.level], ['levelSetUp', 1]);
});

test('a transition opens the screen that was requested last, even if its own callback requested it', () => {
  showMenu();
  const seen: (string | null)[] = [];
  // This callback must not run: five frames later, the request for `credits` replaces this one
  // while the menu is still covered up.
  openScreen('help', () => seen.push('never'));
  frames(5);
  // A callback runs before the screen changes, so it still sees `menu`, although `credits` is open
  // at the end.
  openScreen('credits', () => seen.push(root.currentLabel));
  frames(12);
  assert.deepEqual([root.currentLabel, seen], ['credits', ['menu']]);
  openScreen('menu'); // requested while the transition uncovers the screen
  frames(40);
  assert.equal(root.currentLabel, 'menu');
  // An error in the callback must not leave the transition half done: the new screen opens all the
  // same, and the transition comes to its end.
  openScreen('help', () => {
    throw new Error('The old screen fails');
  });
  frames(60);
  assert.deepEqual([root.currentLabel, root.transition?.isPlaying], ['help', false]);
  openScreen('menu');
  frames(110);
  const { main } = Controller;
  // After the last level there is no next one, so `nextLevel` itself requests the screen
  // `complete`. That request is made inside the callback for `levelSetUp` and has to win over it,
  // and the level must not be counted up.
  main.level = Config.NUMBEROFLEVELS;
  openScreen('levelSetUp', () => main.nextLevel());
  frames(40);
  assert.deepEqual([root.currentLabel, main.level], ['complete', Config.NUMBEROFLEVELS]);
  openScreen('menu');
  frames(110);
  assert.notEqual(Controller.main, main); // the menu creates a new battle each time it opens
});

test('a slot is only reset if the player confirms it, and the other slots are kept', async () => {
  showMenu();
  playSlot(0);
  setFields(GameState.campaign, { cash: 50 });
  saveCampaign();
  // From here on, slot 1 is the one being played, with 70 in cash. Slot 0, with 50, exists only in
  // the storage.
  playSlot(1);
  setFields(GameState.campaign, { cash: 70 });
  saveCampaign();
  const cash = (): number[] => [0, 1].map((slot) => campaignIn(slot).cash);
  popup().gotoAndStop('chooseSlot');
  await tap(find(find(popup(), 's0'), 'big_reset_button'));
  await tap(find(popup(), 'resetConfirm_no_button'));
  // Saving writes the campaign being played. If the declined reset had switched to slot 0 or
  // emptied something, this would show in the stored values.
  saveCampaign();
  assert.deepEqual(cash(), [50, 70]);
  await tap(find(find(popup(), 's0'), 'big_reset_button'));
  await tap(find(popup(), 'buyYes_big_button_slotconfirm'));
  // Slot 0 is back at the initial 1000. Slot 1 keeps its 70, both in the storage and in the
  // campaign being played.
  assert.deepEqual([cash(), GameState.campaign.cash], [[1000, 70], 70]);
  frames(70);
  assert.equal(popup().currentLabel, 'chooseSlot');
});

test('buttons show whether the pointer is over them and pressed', async () => {
  showMenu();
  const button = find(root, 'soundButton') as MovieClip & { onOffDisplay: MovieClip };
  const { x, y, width, height } = button.getBounds(stage);
  // `dx` is the distance from the left edge of the button. It defaults to the middle; -100 is well
  // outside.
  const send = (type: string, dx = width / 2): Promise<unknown> =>
    cdp('Input.dispatchMouseEvent', { type, x: x + dx, y: y + height / 2, button: 'left', clickCount: 1 });
  const seen: (string | null)[] = [];
  await new Promise(requestAnimationFrame); // after a touch, the stage ignores the mouse until the next frame
  // These are functions, not promises, so that each event is sent only after the label for the
  // previous one has been read.
  for (const step of [() => send('mouseMoved'), () => send('mousePressed'), () => send('mouseReleased')]) {
    await step();
    seen.push(button.currentLabel);
  }
  await send('mouseMoved', -100);
  assert.deepEqual([...seen, button.currentLabel], ['over', 'down', 'over', 'up']);
  assert.deepEqual([SoundController.soundOn, button.onOffDisplay.visible], [false, true]);
  // Switches the sound back on for the later tests, and shows that the button follows a change
  // that didn't come from a click.
  SoundController.toggleSound();
  assert.deepEqual([SoundController.soundOn, button.onOffDisplay.visible], [true, false]);
});

test('the buttons of the options panel change the options', async () => {
  showMenu();
  await tap(find(root, 'optionsButton'));
  // The panel belongs to `Options`, so it is taken from there instead of being searched for in the
  // screen.
  const panel = Options.optionsPanel as MovieClip & { qualityClip: MovieClip; particlesClip: MovieClip };
  assert.equal(panel.currentLabel, 'on');
  await tap(find(panel, 'low'));
  await tap(find(panel, 'particlesOff'));
  assert.deepEqual([Options.qualitySetting, panel.qualityClip.currentFrame], [Options.LOW, 3]);
  assert.deepEqual([Options.particles, panel.particlesClip.currentLabel], [false, 'off']);
  await tap(find(panel, 'closePerformancePanel_button'));
  assert.equal(panel.currentLabel, 'off');
});

test('a pause stops the game until its panel is closed', () => {
  finishBattlePictures(); // otherwise the battle that is played in advance could begin during this test
  showMenu();
  const panel = make('ingamePanel') as MovieClip as GamePanel;
  root.addChild(panel);
  const { main } = Controller;
  let updates = 0;
  // Hides the method of the class with a counter on this one object. Only frames in which the game
  // is really running count.
  main.update = () => {
    if (currentPhase() === 'running') updates++;
  };
  // Pretends that the level is built and the countdown is over, so that the first frame after
  // `startGame` already counts.
  setFields(progress, { generatingLevel: false, framesToStart: 0 });
  main.startGame();
  frames(2);
  GamePanel.pauseGame();
  // A second pause while the first is in effect must change nothing; in particular, one
  // `closePanel` is enough to go on.
  GamePanel.pauseGame();
  frames(30);
  assert.deepEqual([updates, panel.isOpen, panel.panelContent.currentLabel], [2, true, 'paused']);
  panel.closePanel();
  // All three frames count, 2 + 3 = 5, so the game goes on as soon as the panel starts to close,
  // not when it has closed.
  frames(3);
  assert.equal(updates, 5);
  let isClosed = false;
  panel.openPanel('help');
  frames(15);
  // The callback waits for the end of the closing animation: not yet after 5 frames, but after 15.
  panel.closePanel(() => {
    isClosed = true;
  });
  frames(5);
  assert.ok(!isClosed);
  frames(10);
  assert.ok(isClosed);
  main.stopGame();
  frames(2);
  // Still 5, so none of the 32 frames since `help` was opened has updated the game. A panel that
  // closes with a callback doesn't let the game go on.
  assert.equal(updates, 5);
  // Once the game has stopped, neither a pause nor a direct request opens the panel.
  GamePanel.pauseGame();
  panel.openPanel('abort');
  assert.ok(!panel.isOpen);
  // the next battle begins with a closed panel
  assert.deepEqual([(make('ingamePanel') as MovieClip as GamePanel).isOpen, currentPhase()], [false, 'running']);
  // Removes the counter, which uncovers the method of the class again.
  Reflect.deleteProperty(main, 'update');
  root.removeChild(panel);
});

test('the end of each game is reported to the services only once', () => {
  showMenu();
  const { main } = Controller;
  let ends = 0;
  Velmora.game.endAsync = () => {
    ends++;
    // the page would log this failure if the game didn't handle it
    return Promise.reject(new Error('The portal refuses'));
  };
  // Each round stops the game twice, so there are four calls of `stopGame` but only two ends to
  // report. The second round shows that a new start makes the report possible again.
  for (let round = 0; round < 2; round++) {
    main.startGame();
    main.stopGame();
    main.stopGame();
  }
  assert.equal(ends, 2);
  Reflect.deleteProperty(Velmora.game, 'endAsync');
});

test('a sound effect that has just started is not restarted', () => {
  const effect = SoundController.soundsClip?.getChildByName('coin') as MovieClip;
  const seen: number[] = [];
  for (let i = 0; i < 6; i++) {
    SoundController.playSound('coin');
    seen.push(effect.currentFrame);
    frames(1);
  }
  // The effect starts at frame 2, and the calls at frames 3, 4 and 5 leave it alone. At the fifth
  // call it has reached frame 6, which is late enough to start again at 2.
  assert.deepEqual(seen, [2, 3, 4, 5, 2, 3]);
  // An unknown sound is ignored. After 200 frames without another call, the effect is back at rest
  // on frame 1.
  SoundController.playSound('nothing' as SoundId);
  frames(200);
  assert.equal(effect.currentFrame, 1);
});

test('a key counts as held until it is released or the window loses the focus', async () => {
  const send = (type: string): Promise<unknown> =>
    cdp('Input.dispatchKeyEvent', { type, key: 'a', code: 'KeyA', windowsVirtualKeyCode: 65 });
  await send('keyDown');
  assert.ok(Key.isDown(Key.A));
  await send('keyUp');
  assert.ok(!Key.isDown(Key.A));
  await send('keyDown');
  dispatchEvent(new Event('blur'));
  assert.ok(!Key.isDown(Key.A));
  // Releases the key in the browser too, which still takes it for held after the simulated `blur`.
  await send('keyUp');
});

test('taps buy, promote and sell units, and start the mission', async () => {
  showMenu();
  playSlot(2);
  setFields(GameState.campaign, { cash: 20000 });
  Controller.selectLevel(1);
  frames(40);
  // Lists type and rank of each unit: `1.0 4.1` is a unit of type 1 without a star and one of type
  // 4 with one star.
  const army = (): string =>
    GameState.campaign.currentArmy.map((unit) => `${unit.unitType}.${unit.unitRank}`).join(' ');
  // Walks down a path of names, searching for each one inside the clip found before it. `t2
  // upgradeButton addStarButton` is thus the star button of the second slot and no other.
  const press = async (path: string): Promise<void> => tap(path.split(' ').reduce(find, root as MovieClip));
  assert.equal(popup().currentLabel, 'briefing');
  await press('ok_briefing_button');
  await press('t4 unitSlot_button'); // an empty slot opens the shop
  // The unit costs 15000 of the 20000. It joins the army in second place although the fourth slot
  // was tapped, so the steps below look for it in `t2`.
  await press('b4 buy_a_unit_button');
  assert.deepEqual([popup().currentLabel, army(), GameState.campaign.cash], ['off', '1.0 4.0', 5000]);
  await press('t2 upgradeButton addStarButton');
  assert.deepEqual([army(), GameState.campaign.cash], ['1.0 4.1', 4250]);
  await press('airstrike addStarButton');
  // The star has cost 750, and the air strike costs 2500: 4250 - 2500 = 1750.
  await press('popup airstrike');
  assert.deepEqual([popup().currentLabel, GameState.campaign.airStrikes, GameState.campaign.cash], ['off', 1, 1750]);
  await press('medic addStarButton');
  // No medic is bought here. The popup is only acknowledged, and the number of medics is still 0
  // below.
  await press('popup bigOK_button');
  await press('t2 unitSlot_button');
  await press('sellUnit_button');
  // The sale needs a confirmation. It brings 7550, which is less than the 15750 spent on the unit
  // and its star.
  await press('dosellUnit_button');
  assert.deepEqual([army(), GameState.campaign.cash, GameState.campaign.medics], ['1.0', 9300, 0]);
  await press('startnextmission_button');
  assert.equal(campaignIn(2).cash, 9300, 'the campaign is saved when a mission starts');
  frames(20);
  assert.equal(root.currentLabel, 'theGame');
});

/** Opens the first mission's battle, unless the previous test has left one open. */
async function openBattle(): Promise<void> {
  // Slot 2 is the one that the shopping test has filled, and the battle tests go on with its
  // campaign.
  if (root.currentLabel !== 'theGame') {
    showMenu();
    playSlot(2);
    Controller.selectLevel(1);
    frames(40);
    openScreen('theGame');
    frames(20);
  }
  ClipPreRenderer.preRenderDone = true; // skips the rendering of the tiles, which these tests don't look at
  speedTest.isDone = true; // otherwise the options would open on a slow machine
  // otherwise the battle would be paused when another page takes the focus
  stage.removeEventListener('deactivate', Controller.focusLost);
  // The level is built in steps between the frames. The timeout lets the browser do other waiting
  // work before each frame; a plain loop would block it.
  for (; progress.generatingLevel; frames(1)) await new Promise((done) => setTimeout(done));
}

test('soldiers leave the ship, and a button leads back to one that is out of sight', async () => {
  await openBattle();
  startMission();
  // Jumps ahead in the ship's animation instead of waiting for it, so that soldiers can leave.
  Battle.dropshipGraphic?.gotoAndStop(70);
  frames(5);
  assert.equal(screen.battleScreen.mission.text, '1');
  // Clicks the centre of a clip with the mouse, then runs `wait` frames for the result. The waits
  // matter: short ones, such as 2 or 5, continue while a panel is still closing.
  const click = async (clip: DisplayObject | null | undefined, wait: number): Promise<void> => {
    const { x, y, width, height } = clip!.getBounds(stage);
    const place = { x: x + width / 2, y: y + height / 2, button: 'left', clickCount: 1 };
    for (const type of ['mouseMoved', 'mousePressed', 'mouseReleased'])
      await cdp('Input.dispatchMouseEvent', { type, ...place });
    frames(wait);
  };
  const { hint, wayBack } = root;
  const toShip = find(find(root, 'm1'), 'dropOff_button');
  // The hint, the button that leads back, and the selected unit are read together, because they
  // have to change together.
  const told = (): unknown[] => [hint?.currentLabel, wayBack?.currentLabel, selection.unit];
  await click(Battle.dropshipGraphic?.clickArea, 20);
  await click(find(root, 'closePanelButton_missionend'), 40);
  assert.equal(tiles.levelUnits.length, 0, 'closing the panel sends no unit');
  await click(root.grouping, 30);
  await click(find(root, 'deployingUnits'), 2);
  // Opens the ship's panel only two frames after the group panel was told to close, so locks left
  // over from the group panel would show.
  await click(Battle.dropshipGraphic?.clickArea, 20);
  const lock = find(find(GamePanel.current as MovieClip, 't1'), 'unavailableHilight');
  assert.equal(lock.currentLabel, 'off', 'a unit that the group panel had locked can leave the ship');
  await click(find(GamePanel.current as MovieClip, 't1'), 2);
  await click(find(root, 'deployingUnits'), 120);
  // The soldier is outside but nobody is selected yet, so the hint asks for a choice. He is in
  // sight, so there is no way back to offer.
  assert.deepEqual(told(), ['choose', 'off', null]);
  const [unit] = tiles.levelUnits;
  await click(unit?.clip?.unitSelectArea, 1);
  assert.equal(selection.unit, unit);
  await click(root.grouping, 30);
  assert.equal(press.isClickDue, false, 'pressing a button over the battle does not fire');
  await click(find(root, 'deployingUnits'), 5);
  await click(root.grouping, 30);
  assert.ok(GamePanel.current?.isOpen, 'a panel can be opened while it is still closing');
  await click(find(root, 'deployingUnits'), 40);
  // Moves the soldier far from the ship, so that he is out of sight once the view is at the ship.
  unit?.box2dBody?.SetXForm(new b2Vec2(50, 5), 0);
  await click(toShip, 30);
  assert.deepEqual(told(), ['find', 'soldier', null]);
  // The hint itself can be clicked: it selects the soldier again, and the button that leads back
  // disappears.
  await click(hint, 30);
  assert.deepEqual([selection.unit, wayBack?.currentLabel], [unit, 'off']);
  await click(toShip, 30);
  await click(Battle.dropshipGraphic?.clickArea, 20);
  await click(find(root, 'closePanelButton_missionend'), 40);
  assert.deepEqual(told(), ['find', 'soldier', null], 'closing the panel selects no unit');
  // Puts the soldier back aboard, so that he can leave again. The unit from his first exit stays
  // in the list, which is why it holds 2 afterwards.
  GameState.campaign.currentArmy[0]!.board();
  await click(Battle.dropshipGraphic?.clickArea, 20);
  await click(find(root, 'deployingUnits'), 40);
  assert.equal(tiles.levelUnits.length, 2, 'without a choice, all units leave the ship');
});

test('the battle is paused when the app loses the focus; afterwards the sticks are shown again', async () => {
  await openBattle();
  startMission();
  Controller.focusLost();
  assert.deepEqual([currentPhase(), GamePanel.current?.panelContent.currentLabel], ['covered', 'paused']);
  const { unit } = selection;
  Partner.isMobile = true;
  // The sticks need a mobile device and a selected unit. Both are faked here and put back below.
  setFields(selection, { unit: new ArmyUnitInPlay(GameState.campaign.currentArmy[0]!) });
  const panel = GamePanel.current!;
  // The order matters: `leave` marks the panel as leaving, and the sticks then stay hidden, so it
  // has to come second.
  const areSticksThere = (['closePanel', 'leave'] as const).map((close) => {
    panel.openPanel('paused');
    panel[close]();
    frames(1);
    return Gamepad.getControl('joystick')?.visible;
  });
  assert.deepEqual(areSticksThere, [true, false]);
  panel.isLeaving = false; // the player stays
  Partner.isMobile = false;
  setFields(selection, { unit });
  frames(20);
});

test('once the player retreats, no panel opens over the battle and the sticks stay hidden', async () => {
  await openBattle();
  const { unit } = selection;
  GamePanel.current?.openPanel('abort');
  frames(15);
  Partner.isMobile = true;
  // For the sticks it only matters that there is a unit, so an empty object will do.
  setFields(selection, { unit: {} as never });
  await tap(find(root, 'confirmRetreat'));
  GamePanel.pauseGame();
  // Put back before the assertions, so that a failure here doesn't upset the tests that follow.
  Partner.isMobile = false;
  setFields(selection, { unit });
  assert.deepEqual([GamePanel.current?.isOpen, Gamepad.getControl('joystick')?.visible], [false, false]);
  frames(40);
  assert.equal(root.currentLabel, 'levelSetUp');
});

test('a won mission is saved at once when the app is hidden, and pays its rewards only once', async () => {
  await openBattle();
  startMission();
  const { cash } = campaignIn(2);
  // The spread copies both lists, so the loop doesn't depend on what happens to them when an
  // object is destroyed.
  for (const object of [...tiles.levelBadUnits, ...tiles.civilianObjects]) object.applyDamage(1e6);
  for (let i = 0; i < 100 && !results.levelCompleted; i++) frames(1);
  // The mission is won but its end is still playing, so nothing has been paid yet. This is the
  // moment at which hiding the app could lose the reward.
  assert.equal(campaignIn(2).cash, cash);
  Controller.focusLost();
  const saved = campaignIn(2).cash;
  // The reward is 500 plus 100 for each star, and the number of stars is left to chance here,
  // hence `>=`.
  assert.ok(saved >= cash + 500 && isLevelUnlocked(2), `the player had ${cash} and has ${saved}`);
  // Neither a second loss of the focus nor the regular end of the mission, which comes during the
  // 150 frames, may pay again.
  Controller.focusLost();
  frames(150);
  assert.deepEqual([GamePanel.current?.panelContent.currentLabel, campaignIn(2).cash], ['levelcomplete', saved]);
  Controller.quitGame();
  frames(60);
});

test('a won mission earns money, is saved, and leads to the next one', async () => {
  await openBattle();
  const { cash } = GameState.campaign;
  // Sets the stars, and moves the end of the mission close, so that the loop below needs fewer
  // frames.
  setFields(results, { levelStars: 3, levelCompleteDelay: LAST_FRAMES });
  const { levelBadUnits, civilianObjects } = tiles;
  for (const object of [...levelBadUnits, ...civilianObjects]) object.applyDamage(1e6);
  // Waits until the panel is open and its animation has stopped, because its buttons are tapped
  // next. The limit ends the loop if the panel never comes; the assertions then fail.
  for (let i = 0; i < 200 && (!GamePanel.current?.isOpen || GamePanel.current?.isPlaying); i++) frames(1);
  assert.deepEqual([GameState.campaign.levelResults[0], isLevelUnlocked(2)], [2, true]);
  assert.equal(root.arrows_overlay?.currentLabel, 'off', 'the picture of the arrow keys is hidden at the end');
  // a soldier may have found another gem since the test has set `levelStars`
  assert.equal(campaignIn(2).cash, cash + 100 * results.levelStars + 500);
  const next = find(root, 'nextLevelButton');
  const { now } = clock;
  // The old function is kept in `now`, because calling `clock.now` in here would call this
  // function again without end.
  clock.now = () => now() + 1000; // otherwise this tap and the one before it would count as a double tap
  await tap(next); // only shows the rest of the text
  await tap(next);
  frames(60);
  assert.deepEqual([root.currentLabel, Controller.main.level], ['levelSetUp', 2]);
});

test('one tap restarts a lost mission', async () => {
  // The previous test normally ends on this screen with level 2. If it failed, the screen is
  // opened here.
  if (root.currentLabel !== 'levelSetUp') {
    showMenu();
    Controller.selectLevel(2);
    frames(40);
  }
  await tap(find(popup(), 'startMissionButton'));
  frames(20);
  // The battle is already open, so this only waits until its level is built.
  await openBattle();
  assert.equal(root.arrows_overlay?.currentLabel, 'on', 'the picture of the arrow keys is shown again');
  startMission();
  const [soldier] = GameState.campaign.currentArmy as [ArmyUnit];
  for (const unit of GameState.campaign.currentArmy) unit.die();
  // The loss is noticed in the frames that follow, and a delay of 1 ends the mission almost at
  // once.
  setFields(results, { levelCompleteDelay: 1 });
  for (let i = 0; i < 200 && (!GamePanel.current?.isOpen || GamePanel.current?.isPlaying); i++) frames(1);
  await tap(find(root, 'tryAgainButton'));
  frames(60);
  assert.deepEqual(
    [root.currentLabel, Controller.main.level, root.pleaseWaitMessage?.currentFrame, GamePanel.current?.isOpen],
    ['theGame', 2, 1, false],
  );
  // The soldier died in the lost mission, yet the same object is back in the army and has health
  // again.
  assert.ok(GameState.campaign.currentArmy.includes(soldier) && soldier.currentHealth > 0);
});

test('a lost life restarts the mission, the last one ends it, and the statistics count both', async () => {
  await openBattle();
  const { main } = Controller;
  const sent: string[] = [];
  const { open } = XMLHttpRequest.prototype;
  // Records the event of each request and passes the request on. The pattern removes everything up
  // to `event=`, so `sent` holds plain texts such as `Level Ended, score 5`.
  XMLHttpRequest.prototype.open = function (method: string, url: string | URL) {
    sent.push(decodeURIComponent(String(url)).replace(/.*event=/, ''));
    open.call(this, method, url, true);
  };
  // A `data:` address lets the requests run without reaching any server.
  setFields(settings, { statistics: 'data:,', doTracking: true });
  // With two lives, the first loss leads to a restart and the second one to the end of the game.
  main.lives = 2;
  scorePoints(5);
  const { world } = Battle;
  main.loseLife();
  frames(20);
  assert.equal(GamePanel.current?.panelContent.currentLabel, 'loselife');
  GamePanel.current?.closePanel();
  frames(60);
  // The score of 5 is gone after the restart, but the lost life stays lost. A new `world` shows
  // that the battle was not just continued.
  assert.deepEqual([root.currentLabel, main.lives, main.score], ['theGame', 1, 0]);
  assert.ok(Battle.world && Battle.world !== world, 'the battle is built anew');
  scorePoints(7);
  main.loseLife();
  frames(20);
  assert.equal(GamePanel.current?.panelContent.currentLabel, 'gameover');
  // A retry after the end gives one life and a score of 0, and opens the battle again.
  main.retryLevel();
  frames(60);
  assert.deepEqual([root.currentLabel, main.lives, main.score], ['theGame', 1, 0]);
  const level = `Level ${main.level} Started, score`;
  const progress = (): string[] => sent.filter((event) => event.includes('score'));
  // The requests may start later than the calls that cause them, so this waits for all four: an
  // end and a start for each of the two losses.
  while (progress().length < 4) await new Promise((done) => setTimeout(done));
  assert.deepEqual(progress(), ['Level Ended, score 5', `${level} 0`, 'Level Ended, score 7', `${level} 0`]);
  setFields(settings, { statistics: '', doTracking: false });
  XMLHttpRequest.prototype.open = open;
});

test('the button that opens the score screen ends the battle', async () => {
  await openBattle();
  // The button is made on its own and its action called directly, so it needs no place on the
  // screen.
  (make('submitButton_inGame') as MovieClip as SimpleButton).buttonAction();
  frames(60);
  assert.deepEqual([root.currentLabel, Battle.world === null], ['submitScore', true]);
});

test('if a better version of the campaign is restored during a battle, the menu opens', async () => {
  await openBattle();
  setFields(GameState.campaign, { levelScores: [90_000] });
  saveCampaign();
  // Copies all stored entries into a plain object, which later saves don't change.
  const better = { ...localStorage };
  setFields(GameState.campaign, { levelScores: [0] });
  saveCampaign();
  // Puts the copy with the score of 90000 back behind the game's back, as a restore would. The
  // campaign in memory still has 0 until the event arrives.
  Object.assign(localStorage, better);
  dispatchEvent(new Event(RESTORED));
  frames(40);
  assert.deepEqual([root.currentLabel, Battle.world, GameState.campaign.levelScores[0]], ['menu', null, 90_000]);
  assert.match(root.gameSavedMessage?.unsaved?.reason?.text ?? '', /^Found/);
  // Saves once more to show that the restored campaign has replaced the one in memory; otherwise
  // this would overwrite 90000 with 0.
  saveCampaign();
  assert.equal(campaignIn(2).levelScores[0], 90_000);

  popup().gotoAndStop('chooseSlot');
  dispatchEvent(new Event(RESTORED));
  assert.equal(popup().currentLabel, 'off', 'the list of campaigns is closed, because it may be outdated');
});
