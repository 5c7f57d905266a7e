// The most that textures take while somebody looks at all screens and fights a battle, with the app as it is released, on a phone's screen.
import type { BuildingDestructorMain } from '../src/game/buildingDestructor/BuildingDestructorMain';
import type { Controller } from '../src/game/game/Controller';
import type { MainTimeline } from '../src/game/symbols/MainTimeline';
import type { Stage } from '../src/playerglobal/display/Stage';
import type { WTextureBase } from '../src/playerglobal/native/renderer3D/WTextureBase';
import { figure } from '../tools/testing/bench';

/**
 * Describes only the members needed to get from the stage to the main timeline. The optional ones
 * can be missing while the app is loading.
 */
interface Holder {
  getChildAt(index: number): Holder | null;
  readonly game?: Holder;
  readonly content?: MainTimeline;
}
/**
 * The globals of the app inside the iframe. The imports above are only types, so the running
 * classes must come from this window.
 */
interface AppWindow extends Window {
  readonly flash?: {
    readonly display: { readonly Stage: { readonly current: (Holder & Stage) | null } };
    readonly __native: { readonly renderer3D: { readonly textures: { readonly WTextureBase: typeof WTextureBase } } };
  };
  readonly com: {
    readonly brindlewick: {
      readonly game: { readonly Controller: typeof Controller };
      readonly buildingDestructor: { readonly BuildingDestructorMain: typeof BuildingDestructorMain };
    };
  };
  readonly WebGL2RenderingContext: typeof WebGL2RenderingContext;
  requestAnimationFrame(callback: FrameRequestCallback): number;
}
const LEVEL = 1;
/** Three seconds on each screen. */
const STAY = 72;

figure('textures on a tour through all screens and a battle (aim: 150 MB)', async () => {
  const holder = document.createElement('iframe');
  holder.width = '780';
  holder.height = '360';
  // Sets the pixel ratio before the app's script runs, so the app finds 3 when it loads. 780 by
  // 360 then stands for 2,340 by 1,080 device pixels.
  holder.srcdoc =
    '<!doctype html><head><script>devicePixelRatio = 3</script><script src="/main.js"></script></head><body style="margin:0;height:100vh">';
  // An iframe has no `contentWindow` until it is in the document.
  document.body.replaceChildren(holder);
  const app = holder.contentWindow as AppWindow;
  const pause = () => new Promise((done) => setTimeout(done, 20));
  const stage = () => app.flash?.display.Stage.current;
  // Looked up anew at each call, as any link of the chain may still be missing.
  const film = () => stage()?.getChildAt(0)?.game?.getChildAt(0)?.content;
  while (film()?.currentLabel !== 'loader') await pause();
  // Never calls the callback, which stops loops that rely on it. Frames then run only in `stay`.
  app.requestAnimationFrame = () => 0; // from here on it moves by steps alone
  // Skips the actual drawing, which doesn't matter for a count of texture memory.
  Object.assign(app.WebGL2RenderingContext.prototype, { drawElements() {}, clear() {} });
  await pause();
  const root = film() as MainTimeline;
  // Pauses after frames 0, 4, 8 and so on, which makes 18 pauses in 72 frames.
  const stay = async (frames: number) => {
    for (let i = 0; i < frames; i++) {
      stage()?.__frames.__run(1);
      if (i % 4 === 0) await pause(); // for timers
    }
  };
  const visit = async (...screens: string[]) => {
    for (const screen of screens) {
      root.gotoAndStop(screen);
      await stay(STAY);
    }
  };
  const { game, buildingDestructor } = app.com.brindlewick;

  await visit('menu', 'help', 'levelSelect', 'levelSetUp', 'awards');
  const battle = game.Controller.main as BuildingDestructorMain;
  battle.level = LEVEL;
  root.gotoAndStop('theGame');
  root.play();
  // Keeps running frames until the battle's container is visible, because nothing else moves the
  // app forward now.
  while (!buildingDestructor.BuildingDestructorMain.gameContainer?.visible) await stay(4);
  root.pleaseWaitMessage?.gotoAndPlay(2);
  await stay(STAY);
  battle.stopGame();
  battle.cleanUp();
  await visit('submitScore', 'complete', 'credits');
  // Reads a maximum, so one look at the end covers the whole tour. Dividing by 2 ** 20 turns
  // 157,286,400 into 150.
  return `${Math.round((app.flash?.__native.renderer3D.textures.WTextureBase.__vramUsedMax ?? 0) / 2 ** 20)} MB`;
});
