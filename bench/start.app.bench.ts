// Measures the time from an empty page to the game's first picture, in the released app.
import { benchWaits } from '../tools/testing/bench';

interface AppWindow extends Window {
  asc?: { cppInitialized: boolean; swf: { __instancesUids: readonly number[] } };
  flash?: { display: { Stage: { current: Clip | null; sFrameNumber: number } } };
}
interface Clip {
  getChildAt(index: number): Clip | null;
  readonly game?: Clip;
  readonly content?: Clip;
}
const hasContent = ({ flash }: AppWindow): boolean =>
  Boolean(flash?.display.Stage.current?.getChildAt(0)?.game?.getChildAt(0)?.content);

/** Returns a condition that is true once a frame was drawn with the film on the stage. */
function picture(): (app: AppWindow) => boolean {
  let since = Number.POSITIVE_INFINITY;
  return (app) => {
    const frame = app.flash?.display.Stage.sFrameNumber ?? 0;
    if (hasContent(app)) since = Math.min(since, frame);
    return frame > since;
  };
}

/** Loads the app and resolves in the first frame in which `isThere` returns true. */
async function load(isThere: (app: AppWindow) => boolean): Promise<void> {
  const frame = document.createElement('iframe');
  frame.width = '1280';
  frame.height = '720';
  frame.srcdoc = '<!doctype html><head><script src="/main.js"></script></head><body style="margin:0;height:100%">';
  document.body.replaceChildren(frame);
  while (!isThere(frame.contentWindow as AppWindow)) await new Promise(requestAnimationFrame);
}

benchWaits('page to first picture', {
  'the whole way': () => load(picture()),
  'up to the script': () => load(({ asc }) => Boolean(asc)),
  'up to the codec module': () => load(({ asc }) => Boolean(asc?.cppInitialized)),
  'up to the open film': () => load(({ asc }) => Boolean(asc?.swf.__instancesUids.length)),
  'up to the film on the stage': () => load(hasContent),
});
