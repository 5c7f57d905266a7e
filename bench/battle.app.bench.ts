// Measures how long the script takes for a frame of level 17, in the released app on a phone's screen.
import { bench, longest } from '../tools/testing/bench';
import { app, battle, film, halt, main, openApp, progress, step, until } from './app';

const LEVEL = 17;
/** The centre of the level's powder tower, in pixels of the map. */
const TOWER = { x: 2000, y: 800 };
/** The number of frames that are measured while the tower collapses. */
const COLLAPSE = 100;
/** The number of frames for which the benchmark stays on each screen, as a quick player would. */
const LOOK = 60;
/**
 * The maximum number of frames for building a level. It usually takes a few dozen. If the app loses its graphics
 * context, it returns to the menu and never finishes the level.
 */
const MOST_BUILDING = 1000;

/** Opens the app's menu and stops the app's own frames. */
async function open(): Promise<void> {
  await openApp(844, 390);
  film()?.gotoAndStop('menu');
  // in the menus, the app runs a hidden battle to warm up; wait until it has begun and ended
  await until(() => battle().world);
  await until(() => !battle().world);
  await halt();
  main().level = LEVEL;
  app().game.speedTest.isDone = true; // otherwise the app may open the options on a slow machine, which pauses the battle
}
/** Moves the camera to the powder tower. */
function showTower(): void {
  app().game.stopSeeking();
  const { mapContainer: camera } = battle();
  camera.x = 320 - TOWER.x;
  camera.y = 225 - TOWER.y;
}
/**
 * Runs a frame of the battle. Throws if the battle is paused or over, as such a frame takes no time and would falsify
 * the result.
 */
function play(): void {
  app().game.mouseAim.x = Number.NaN; // the battle sets it in each frame, so NaN remains if the battle doesn't run
  step();
  if (Number.isNaN(app().game.mouseAim.x)) throw new Error('The battle stands still');
}
/** Restarts the level, and lets the player command units at once. */
function reopen(): void {
  main().initGame();
  while (progress().generatingLevel) main().update();
  Object.assign(progress(), { framesToStart: 0 });
  showTower();
}

/** Ignites the barrels on the two lowest floors of the tower. */
function igniteBarrels(): void {
  for (const tile of app().game.tiles.dynamicObjects)
    if (
      tile.kind === 'object' &&
      Math.abs(tile.x - TOWER.x + 50) < 120 &&
      tile.y > 900 &&
      tile.type.class === 'explosive'
    )
      tile.applyDamage(1);
}
/** Fires a rocket from the left at one of the tower's posts. */
function fireRocket(): void {
  const { CannonBall, UnitConfig } = app().game;
  const rocket = CannonBall.of(UnitConfig.ROCKET, battle().layers.units);
  rocket.friendly = true;
  rocket.spareFriends();
  rocket.launch(TOWER.x - 250, TOWER.y - 50, 20, 0);
}

longest('the longest frame when the missions, the army and the battle open (aim: 16 ms)', async function* () {
  await open();
  for (const screen of ['levelSelect', 'levelSetUp'] as const) {
    yield;
    film()?.gotoAndStop(screen);
    for (let i = 0; i < LOOK; i++) {
      step();
      yield;
    }
  }
  film()?.gotoAndStop('theGame');
  step();
});
longest('the longest frame of the first ten seconds (aim: 16 ms)', async function* () {
  film()?.play();
  for (let i = 0; progress().generatingLevel; i++) {
    if (i > MOST_BUILDING) throw new Error('The battle never opened');
    step();
  }
  for (let i = 0; i < LOOK; i++) play();
  app().game.startMission();
  for (let i = 0; i < 240; i++) {
    yield;
    if (i === 100) app().game.deployFirstUnit();
    play();
  }
});
longest("the longest frame of a rocket's blast (aim: 16 ms)", async function* () {
  showTower();
  play();
  fireRocket();
  for (let i = 0; i < 60; i++) {
    yield;
    play();
  }
});
longest('the longest frame while the powder tower collapses (aim: 16 ms)', async function* () {
  reopen();
  play();
  igniteBarrels();
  for (let i = 0; i < COLLAPSE; i++) {
    yield;
    play();
  }
});
/** The benchmark for which `enter` last restarted the level. */
let scene = '';
/** Restarts the level in the first frame of a benchmark. Returns false in all later frames. */
function enter(name: string): boolean {
  if (scene === name) return false;
  scene = name;
  reopen();
  return true;
}
bench('a frame at rest (aim: 1 ms)', {
  ours() {
    enter('rest');
    showTower();
    play();
  },
});
bench('a frame while a soldier walks (aim: 2 ms)', {
  ours() {
    if (enter('walk')) {
      app().game.deployFirstUnit();
      for (let i = 0; i < 50; i++) play();
      app().game.gotoNextLiveMan();
    }
    const [soldier] = app().game.tiles.levelUnits;
    if (!soldier) throw new Error('Nobody walks');
    if (!soldier.selected) app().game.select(soldier);
    // heals the soldier; otherwise, enemies would soon kill him, which ends the battle
    soldier.armyUnitStat.heal();
    const { leftStick } = app().game;
    leftStick.right = soldier.x < 600;
    leftStick.left = !leftStick.right;
    play();
  },
});
bench(`${COLLAPSE} frames while the powder tower collapses, and the building of the level (aim: ${COLLAPSE * 6} ms)`, {
  ours() {
    reopen();
    play();
    igniteBarrels();
    for (let i = 0; i < COLLAPSE; i++) play();
  },
});
