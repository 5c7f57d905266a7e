// Measures the maximum texture memory during a tour through all screens and a battle, in the released app on a phone's
// screen.
import type { ScreenLabel } from '../src/game/general/labels';
import { figure } from '../tools/testing/bench';
import { app, film, halt, main, openApp, pause, progress, step } from './app';

const LEVEL = 1;
/** The number of frames on each screen: three seconds. */
const STAY = 72;

async function stay(frames: number): Promise<void> {
  for (let i = 0; i < frames; i++) {
    step();
    if (i % 4 === 0) await pause(); // lets the page's timers run
  }
}
async function visit(...screens: ScreenLabel[]): Promise<void> {
  for (const screen of screens) {
    film()?.gotoAndStop(screen);
    await stay(STAY);
  }
}

figure('textures on a tour through all screens and a battle (aim: 150 MB)', async () => {
  await openApp(780, 360, 3);
  await halt();
  await visit('menu', 'help', 'levelSelect', 'levelSetUp', 'awards');
  main().level = LEVEL;
  const root = film()!;
  root.gotoAndStop('theGame');
  root.play();
  while (progress().generatingLevel) await stay(4);
  app().game.startMission();
  await stay(STAY);
  main().stopGame();
  main().cleanUp();
  await visit('submitScore', 'complete', 'credits');
  return `${Math.round((app().flash?.__native.renderer3D.textures.WTextureBase.__vramUsedMax ?? 0) / 2 ** 20)} MB`;
});
