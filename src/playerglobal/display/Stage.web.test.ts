/*
 * Tests one real stage in a browser page: its creation, frame events, frame rate, drawing,
 * properties, focus, full screen and error handling. Only one stage can exist, so it is created
 * once while the module loads, and the tests share it along with the `log` that the main object's
 * listeners fill. That makes their order matter: objects and colours that one test leaves on the
 * stage show up in the results of later ones. The last test replaces the stage with an error page,
 * so nothing that needs the stage can follow it.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { cdp, colorAt } from '../../../tools/testing/driver';
import { box, pageFrames, stageFrames, startStage } from '../../../tools/testing/stage';
import { ASError, clock, scheduler } from '../../kernel/asc';
import { Event } from '../events/Event';
import { FocusEvent, MouseEvent } from '../events/inputEvents';
import { FullScreenEvent, UncaughtErrorEvent } from '../events/statusEvents';
import { Matrix } from '../geom/Matrix';
import { handleError } from '../native/stage/errors';
import { Capabilities } from '../system/Capabilities';
import { Sprite } from './Sprite';
import { Stage } from './Stage';

const log: string[] = [];
class Main extends Sprite {
  constructor() {
    super();
    log.push(`made at frame ${Stage.sFrameNumber}`);
    for (const type of [Event.ENTER_FRAME, Event.FRAME_CONSTRUCTED, Event.EXIT_FRAME, Event.RENDER])
      this.addEventListener(type, () => log.push(type));
  }
}
const failures: string[] = [];
/**
 * Keeps the message of an error instead of letting it end the module, which would stop the tests
 * below from being registered.
 */
const attempt = (work: () => unknown) => {
  try {
    work();
  } catch (e) {
    failures.push((e as Error).message);
  }
};
// This failure has to come before the successful creation, since it shows that a constructor that
// threw doesn't use up the single stage.
attempt(() => startStage({ base: `${location.href}x` }));
const stage = startStage({ autoSize: 0 }, Main);
/**
 * Copied at once, because later frames add to `log` and the test of frame events empties it.
 */
const atStart = [...log];
attempt(() => startStage());

test('only one stage can be created; a constructor that failed before does not count', () => {
  assert.deepEqual(failures, [
    'Base address cannot be part of the current location',
    'Multiple Stage instances are not supported.',
  ]);
  assert.equal(Stage.sCurrent, stage);
});

test('the constructor of the stage creates the main object and runs the end of its first frame', () => {
  assert.deepEqual(atStart, ['made at frame 0', 'frameConstructed', 'exitFrame']);
  assert.equal(stage.root, stage);
  const { loaderInfo } = stage;
  assert.deepEqual([loaderInfo?.bytesLoaded, loaderInfo?.bytesTotal, loaderInfo?.loader], [1024, 1024, null]);
});

test('frame events are dispatched in order, with one "render" event for each call of invalidate', async () => {
  log.length = 0;
  // It removes itself before it asks for another event; otherwise each "render" would request the
  // next one without end.
  stage.addEventListener(Event.RENDER, function again() {
    stage.removeEventListener(Event.RENDER, again);
    stage.invalidate();
  });
  stage.invalidate();
  while (log.filter((type) => type === 'render').length < 2) await pageFrames(1);
  const frame = ['enterFrame', 'frameConstructed', 'exitFrame', 'render'];
  // The comparison starts three entries before the first "render", which skips earlier frames that
  // had none, and runs to the end of the log.
  assert.deepEqual(log.slice(log.indexOf('render') - 3), [...frame, ...frame]);
});

test('the stage runs 24 frames per second on a page with 60 animation frames per second', async () => {
  const { now, requestAnimationFrame } = clock;
  // The next request of the stage resolves the promise with its callback. Later requests have no
  // effect, as a promise settles only once, so no page frame runs on its own during the loop.
  const pageFrame = await new Promise<(time: number) => void>((ok) => {
    clock.requestAnimationFrame = ok;
  });
  // The loop adds 120 × 1000 / 60 = 2000 milliseconds, so simulated time ends about where the real
  // clock was.
  let time = now() - 2000;
  clock.now = () => time;
  // Without this, the first step would be measured from a real page frame that lies after the
  // simulated time.
  stage.__frames.__pacer._lastPageFrame = time;
  const start = Stage.sFrameNumber;
  for (let i = 0; i < 120; i++) {
    time += 1000 / 60;
    pageFrame(time);
  }
  const frames = Stage.sFrameNumber - start;
  Object.assign(clock, { now, requestAnimationFrame });
  // The requests made during the loop went to the settled promise, so the callback must be handed
  // to the browser for the frames to go on.
  requestAnimationFrame(pageFrame);
  // Two seconds at 24 frames make 48, with one more or less allowed.
  assert.ok(frames >= 47 && frames <= 49, `${frames} frames in 2 seconds`);
});

test('the stage is drawn in two frames after a change, and then not again until the next change', async () => {
  const ctx = stage.__ctx;
  const { present } = ctx;
  let drawn = 0;
  ctx.present = () => {
    drawn++;
    present.call(ctx);
  };
  // Lets drawing that earlier tests caused finish before the count starts again.
  await stageFrames(3);
  drawn = 0;
  stage.addChild(box('a', 10, 10));
  stage.color = 0x80102030;
  await stageFrames(6);
  assert.deepEqual([drawn, stage.color], [2, 0x80102030]);
});

test('the scheduler pauses between its checks while there are no timers', async () => {
  const { setTimeout } = window;
  const sleep = (time: number) => new Promise((ok) => setTimeout(ok, time));
  let waking = 0;
  // Counts the calls made through `window`. `sleep` uses the original function and so isn't
  // counted.
  window.setTimeout = ((...args: Parameters<typeof setTimeout>) => {
    waking++;
    return setTimeout(...args);
  }) as typeof setTimeout;
  const start = performance.now();
  await sleep(160);
  const interval = (performance.now() - start) / waking;
  // A timer set during a pause must still run; otherwise this promise would stay open.
  await new Promise<void>((ok) => void scheduler.setTimeout(ok, 5));
  window.setTimeout = setTimeout;
  assert.ok(interval > 12, `every ${interval} milliseconds`);
});

test('properties that the stage inherits from display objects can be read, but assigning one throws an error', () => {
  const own = stage as unknown as Record<string, unknown>;
  const values = { x: 0, scaleX: 1, alpha: 1, visible: true, mask: null, blendMode: 'normal', name: null, width: 100 };
  for (const [name, value] of Object.entries(values)) {
    assert.equal(own[name], value, name);
    assert.throws(
      () => {
        own[name] = null;
      },
      { errorID: 2071 },
    );
  }
});

test('scaleMode and align accept only known values, and "noScale" becomes "autoScale" internally', () => {
  assert.deepEqual([stage.stageWidth, stage.stageHeight, stage.scaleMode], [500, 375, 'showAll']);
  stage.scaleMode = 'noScale';
  assert.deepEqual([stage.scaleMode, stage.__scaleMode], ['noScale', 'autoScale']);
  assert.throws(
    () => {
      stage.scaleMode = 'huge';
    },
    { errorID: 2008 },
  );
  // Without this flag the getter shows the internal value.
  Stage.autoScaleMode = false;
  assert.equal(stage.scaleMode, 'autoScale');
  Stage.autoScaleMode = true;
  // Unlike `scaleMode`, an unknown `align` doesn't throw but reads back as an empty string.
  stage.align = 'middle';
  assert.equal(stage.align, '');
  stage.scaleMode = 'exactFit';
  stage.__internal.transform.__place(new Matrix(0.8, 0, 0, 0.9));
  // The ratio is the mean of both scales here: (0.8 + 0.9) / 2 = 0.85.
  assert.ok(Math.abs(Capabilities.pixelAspectRatio - 0.85) < 1e-9);
  stage.scaleMode = 'showAll';
});

test('a listener of "focusOut" may move the focus to another object', () => {
  const [a, b, c] = [new Sprite(), new Sprite(), new Sprite()];
  const events: string[] = [];
  for (const [name, object] of Object.entries({ a, b, c }))
    for (const type of [FocusEvent.FOCUS_IN, FocusEvent.FOCUS_OUT])
      object.addEventListener(type, () => events.push(`${name} ${type}`));
  stage.focus = a;
  const further = () => {
    a.removeEventListener(FocusEvent.FOCUS_OUT, further);
    stage.focus = c;
  };
  a.addEventListener(FocusEvent.FOCUS_OUT, further);
  stage.focus = b;
  assert.equal(stage.focus, c);
  // The focus is already at b when a hears "focusOut". Moving on to c therefore sends b a
  // "focusOut" without a "focusIn" before it, and the outer assignment adds no event for b
  // afterwards.
  assert.deepEqual(events, ['a focusIn', 'a focusOut', 'b focusOut', 'c focusIn']);
  stage.focus = null;
});

test('if the browser refuses full screen, the stage returns to its parent element', async () => {
  const parent = document.body.appendChild(document.createElement('div'));
  stage.setParent(parent);
  // An own property hides the browser's method until it is deleted below.
  stage.body.requestFullscreen = () => Promise.reject(new Error('no gesture'));
  stage.displayState = 'fullScreen';
  await pageFrames(2);
  Reflect.deleteProperty(stage.body, 'requestFullscreen');
  assert.deepEqual([stage.body.parentElement, document.body.style.position], [parent, '']);
});

test('entering and leaving full screen dispatches "fullScreen", even if the stage has a fixed size', async () => {
  const states: string[] = [];
  stage.addEventListener(FullScreenEvent.FULL_SCREEN, () => states.push(stage.displayState));
  // Browsers grant full screen only in response to user input, so the request is made in a
  // listener of a mouse event that the driver sends.
  stage.addEventListener(MouseEvent.MOUSE_UP, () => {
    stage.displayState = 'fullScreen';
  });
  for (const type of ['mousePressed', 'mouseReleased'])
    await cdp('Input.dispatchMouseEvent', { type, x: 5, y: 5, button: 'left', clickCount: 1 });
  while (states.length < 1) await pageFrames(1);
  stage.displayState = 'normal';
  while (states.length < 2) await pageFrames(1);
  assert.deepEqual(states, ['fullScreen', 'normal']);
});

test('after an error while drawing, later frames are drawn correctly', async () => {
  const { onerror } = window;
  window.onerror = () => true;
  const broken = box('broken', 0, 0, 375);
  broken.alpha = 0.5;
  stage.addChild(broken);
  const { __internal } = broken;
  const { __draw } = __internal;
  let failures = 0;
  __internal.__draw = (...args) => {
    // The count is compared before it is increased, so the first three calls throw and the fourth
    // draws.
    if (failures++ < 3) throw new Error('drawing failed');
    __draw.apply(__internal, args);
  };
  while (failures < 4) await pageFrames(1);
  await pageFrames(2);
  window.onerror = onerror;
  const [red, green] = await colorAt(200, 400);
  // A red box at half opacity over the colour 0x102030 from the drawing test: red is (255 + 16) /
  // 2 = 135.5, rounded to 136, and green is (0 + 32) / 2 = 16.
  assert.deepEqual([red, green], [136, 16]);
});

test('"uncaughtError" is dispatched for errors of listeners, but not for those of its own listeners', async () => {
  const caught: string[] = [];
  stage.loaderInfo?.uncaughtErrorEvents.addEventListener(UncaughtErrorEvent.UNCAUGHT_ERROR, (e: UncaughtErrorEvent) => {
    e.preventDefault();
    caught.push((e.error as Error).message);
    // If this error were dispatched as well, the listener would be called again and `caught` would
    // hold a second message.
    throw new Error('again');
  });
  stage.addEventListener('test', () => {
    throw new Error('first');
  });
  stage.dispatchEvent(new Event('test'));
  assert.deepEqual(caught, ['first']);
});

test('if WebGL fails, an error page replaces the stage', () => {
  clock.startTime = clock.date(); // an app that has run for some time would be restarted instead
  const error = new ASError('No WebGL', 3710);
  assert.equal(handleError(stage, error), true);
  assert.equal(stage.__page.__parentElement?.textContent, 'No WebGL');
});
