// Runs the whole game without a page, on a stage that is never drawn, as fast as the processor allows.
import type { Root } from '../../src/game/general/screen';
import { clock, type uint } from '../../src/kernel/asc';
import { Graphics } from '../../src/playerglobal/display/Graphics';
import { LoaderInfo } from '../../src/playerglobal/display/LoaderInfo';
import { BitmapData, KeyboardEvent, Mouse, MouseEvent, type MovieClip, Sprite } from '../../src/playerglobal/flash';
import { current } from '../../src/playerglobal/native/now';
import { FramePhase } from '../../src/playerglobal/native/stage/FramePhase';
import { timelineObjects } from '../../src/playerglobal/native/stage/frameLists';
import { StageFrames } from '../../src/playerglobal/native/stage/StageFrames';
import { getDisplayObjectConstructor } from '../../src/playerglobal/native/symbols/linkage';
import { createRoot } from '../../src/playerglobal/native/symbols/symbolFactory';
import { startBattles } from '../testing/battle';
import { startFrames } from '../testing/fakes/timelines';
import { FRAME_RATE, type Hands } from './hands';

/**
 * The duration of a frame, in ms. This number and its multiples are stored without rounding errors. Even the smallest
 * error would change the course of a battle.
 */
const FRAME = 41.625;
const [WIDTH, HEIGHT] = [640, 480];

/** Replaces everything that the game needs from the page. */
function replacePage(): void {
  const pairs = new Map<string, string>();
  const localStorage = {
    getItem: (key: string) => pairs.get(key) ?? null,
    setItem: (key: string, value: string) => void pairs.set(key, value),
    removeItem: (key: string) => void pairs.delete(key),
  };
  Object.assign(globalThis, { localStorage, addEventListener() {} });
  Object.assign(BitmapData.prototype, { draw() {} });
  Object.assign(Graphics.prototype, { __drawForGood() {} });
  Object.assign(Mouse, { __applyCursorStyle() {} });
}

export async function startHeadless(): Promise<Hands> {
  replacePage();
  const [film] = await startBattles();

  let time = 1000;
  clock.now = () => time;
  const stage = startFrames();
  current.ctx = null; // nothing is drawn, not even in advance
  const loaderInfo = { bytesLoaded: 1, bytesTotal: 1, loaderURL: 'http://localhost/' };
  const frames: StageFrames = Reflect.construct(StageFrames, [stage]); // the other parts of a stage aren't used
  for (const [name, value] of Object.entries({
    loaderInfo,
    stageWidth: WIDTH,
    stageHeight: HEIGHT,
    frameRate: FRAME_RATE,
    __ctx: stage.context,
    __frames: frames,
  }))
    Object.defineProperty(stage, name, { value, writable: true });
  frames.__pacer.__setRate(FRAME_RATE, clock.now());

  const parent = new Sprite();
  stage.addChild(parent);
  const type = getDisplayObjectConstructor(film!, 0);
  if (!type) throw new Error('The film has no root');
  const root = createRoot(type, film!, parent, 0, new LoaderInfo()) as unknown as Root;

  const pointer = { x: 0, y: 0 };
  const sendMouse = (kind: string): void => {
    stage.dispatchEvent(new MouseEvent(kind, true, false, pointer.x, pointer.y));
  };
  return {
    root: () => root,
    async frames(count) {
      for (let i = 0; i < count; i++) {
        time += FRAME;
        timelineObjects.__callAll((clip) => clip.__exit(FramePhase.FRAME));
        frames.__runFrames(1, time);
      }
    },
    async press(clip: MovieClip) {
      time += 1000; // otherwise two presses would be a double click
      const target = (clip as MovieClip & { buttonhit?: MovieClip | null }).buttonhit ?? clip;
      target.dispatchEvent(new MouseEvent(MouseEvent.CLICK));
    },
    key(code: uint, isDown: boolean) {
      stage.dispatchEvent(new KeyboardEvent(isDown ? 'keyDown' : 'keyUp', true, false, 0, code));
    },
    point(x, y) {
      pointer.x = x;
      pointer.y = y;
      stage.__stageMouse.setTo(x, y);
      sendMouse(MouseEvent.MOUSE_MOVE);
    },
    button: (isDown) => sendMouse(isDown ? MouseEvent.MOUSE_DOWN : MouseEvent.MOUSE_UP),
  };
}
