// Measures how fast the machine is, in the first frames after a level has been built. The loading screen is still visible
// then.
import { b2Vec2 } from '../../../physics/box2d';
import { ClipPreRenderer } from '../battlefield/ClipPreRenderer';
import { Options } from '../game/Options';
import { clock } from '../general/clock';

/** The test creates this many vectors. The time that it takes shows how fast the machine is. */
const VECTORS = 1e6;
/** The test is spread over this many frames. */
const FRAMES = 10;
/** A machine is slow if the test takes this many milliseconds, and very slow if it takes `VERY_SLOW`. */
const SLOW = 200;
const VERY_SLOW = 250;
/**
 * A machine also counts as slow, whatever the test says, if rendering the pictures of all blocks has taken this many
 * milliseconds.
 */
const SLOW_RENDERING = 2750;
const SLOW_MESSAGE = "We've tested your computer's speed...\nYou may wish to change some of these settings:";

/** The test doesn't belong to a battle, because the speed of the machine doesn't change. */
export const speedTest = {
  /** The parts of the test. The battle runs one in each frame. */
  steps: null as Generator<void> | null,
  /** True once the test has found a slow machine. It isn't repeated then. */
  isDone: false,
};
/** Called when a level has been built. */
export function startSpeedTest(): void {
  if (!speedTest.isDone) speedTest.steps = testSpeed();
}
/** On a slow machine, high quality is reduced to medium. On a very slow one, the options panel opens as well. */
function* testSpeed(): Generator<void> {
  let time = 0;
  for (let frame = 0; frame < FRAMES; frame++) {
    const start = clock.now();
    let last = new b2Vec2();
    // `last` is read below, so that the compiler can't optimise the loop away
    for (let i = 0; i < VECTORS / FRAMES; i++) last = new b2Vec2(i, last.x);
    time += clock.now() - start + Math.min(last.x, 0);
    yield;
  }
  const { preRenderStartTime, preRenderEndTime } = ClipPreRenderer;
  if (time < SLOW && preRenderEndTime - preRenderStartTime < SLOW_RENDERING) return;
  speedTest.isDone = true;
  if (Options.qualitySetting === Options.HIGH) Options.qualitySetting = Options.MEDIUM;
  if (time >= VERY_SLOW) Options.openOptionsPanel(SLOW_MESSAGE);
}
