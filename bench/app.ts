import type { BattleScreen } from '../src/game/general/screen';
import type { Stage } from '../src/playerglobal/display/Stage';
import type { WTextureBase } from '../src/playerglobal/native/renderer3D/WTextureBase';
import type { Game } from './game';

interface Holder {
  getChildAt(index: number): Holder | null;
  readonly game?: Holder;
  readonly content?: BattleScreen;
}
interface AppWindow extends Window {
  readonly flash?: {
    readonly display: { readonly Stage: { readonly current: (Holder & Stage) | null } };
    readonly __native: { readonly renderer3D: { readonly textures: { readonly WTextureBase: typeof WTextureBase } } };
  };
  readonly game: Game;
  readonly WebGL2RenderingContext: typeof WebGL2RenderingContext;
  requestAnimationFrame(callback: FrameRequestCallback): number;
}

const holder = document.createElement('iframe');
export const app = (): AppWindow => holder.contentWindow as AppWindow;
const stage = () => app().flash?.display.Stage.current;
export const film = () => stage()?.getChildAt(0)?.game?.getChildAt(0)?.content;
export const progress = () => app().game.progress;
export const battle = () => app().game.Battle;
export const main = () => app().game.Controller.main!;

export const pause = (ms = 20): Promise<void> => new Promise((done) => setTimeout(done, ms));
export async function until(isThere: () => unknown): Promise<void> {
  while (!isThere()) await pause();
}

/** Opens the app and waits until it has loaded the levels. Without them, each battle would be won at once. */
export async function openApp(width: number, height: number, pixelRatio = 1): Promise<void> {
  Object.assign(holder, { width, height });
  const scripts = `<script>devicePixelRatio = ${pixelRatio}</script><script src="/main.js"></script>`;
  holder.srcdoc = `<!doctype html><head>${scripts}</head><body style="margin:0;height:100vh">`;
  document.body.replaceChildren(holder);
  await until(() => film()?.currentLabel === 'loader');
  await until(() => app().game.LevelData.ALLLEVELS.length);
}
/**
 * Stops the app's own frames, so that only `step` runs them, and turns off drawing. Without a graphics card, drawing
 * would take up to a hundred times as long as the script.
 */
export async function halt(): Promise<void> {
  app().requestAnimationFrame = () => 0;
  await pause(100);
  Object.assign(app().WebGL2RenderingContext.prototype, { drawElements() {}, clear() {} });
}
/** Runs one frame of the app. */
export const step = (): void => stage()?.__frames.__run(1);
