/*
 * Starts the whole application in a page and follows it from a failed start through the loading
 * screen and the menu to the loss of its WebGL context. The tests form one sequence: the second
 * creates the stage that the later ones use, the tap leads to the menu whose music is checked
 * next, and the last test really loses the context. Requests are held back from the moment this
 * module runs, so that the menu can be seen before its music arrives.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import films from 'made-films';
import mp3 from '../../assets/sounds/mp3/keyclick.mp3';
import { cdp, setVisible } from '../../tools/testing/driver';
import { pageFrames } from '../../tools/testing/stage';
import { clock, settings } from '../kernel/asc';
import type { DisplayObject } from '../playerglobal/display/DisplayObject';
import type { Loader } from '../playerglobal/display/Loader';
import type { MovieClip } from '../playerglobal/display/MovieClip';
import type { Stage } from '../playerglobal/display/Stage';
import 'all-classes';
import { SoundController } from '../game/sound/SoundController';
import { Torvane4Skarnhold } from '../game/Torvane4Skarnhold';
import type { Bitmap } from '../playerglobal/display/Bitmap';
import type { Sound } from '../playerglobal/media/Sound';
import { SoundMixer } from '../playerglobal/media/SoundMixer';
import jpeg from '../playerglobal/native/codec/fixtures/rgb444.jpg';
import { getAudioContext } from '../playerglobal/native/sound/audioContext';
import { app } from '../playerglobal/native/stage/errors';
import { Font } from '../playerglobal/text/Font';
import { ByteArray } from '../playerglobal/utils/ByteArray';
import { builtin } from './builtin';
import { createStage } from './createStage';
import { getMeta } from './embeds';

/**
 * `slice` copies the content into a buffer of its own, so that writing to the result can't change
 * the imported file.
 */
const asBytes = (content: Uint8Array | string): ByteArray =>
  new ByteArray().__fromArrayBuffer(typeof content === 'string' ? new TextEncoder().encode(content) : content.slice());
const parent = document.body.appendChild(document.createElement('div'));
parent.style.cssText = 'position: relative; width: 800px; height: 480px';
const skarnhold = {
  mainClass: Torvane4Skarnhold,
  compilerOptions: { 'default-background-color': '0x102030' },
};
const embed = (source: string, more: Record<string, string> = {}) =>
  getMeta(
    'Embed',
    Object.entries({ source, ...more }).map(([key, value]) => ({ key, value })),
  ) as (new () => object) | null;

// As in a release, the music is loaded from files. They arrive when `deliverMusic` is called.
const sounds = films[0]?.sounds as Record<number, Uint8Array<ArrayBuffer> | string>;
// Changes the object in place, because the film's entry in `builtin.files` refers to the same one.
// This must happen before the first successful start: a film is decoded only once, and its sounds
// are registered then.
for (const [id, file] of Object.entries(sounds)) sounds[Number(id)] = URL.createObjectURL(new Blob([file]));
const requests: XMLHttpRequest[] = [];
const { send } = XMLHttpRequest.prototype;
// Holds back every XMLHttpRequest of the page, not just those for music, until `deliverMusic`
// restores `send` and sends them. It has to be a `function`, since `this` is the request.
XMLHttpRequest.prototype.send = function () {
  requests.push(this);
};
function deliverMusic(): void {
  XMLHttpRequest.prototype.send = send;
  for (const request of requests) request.send();
}

test('a failed start shows the error page', async () => {
  const { getContext } = HTMLCanvasElement.prototype;
  const { release } = settings;
  settings.release = true;
  // The start asks for the WebGL context before anything else, so it ends here before a file is
  // decoded. `createStage` catches the error itself; the test can only see it in the parent.
  HTMLCanvasElement.prototype.getContext = () => null;
  await createStage(skarnhold, { parent });
  assert.equal(parent.textContent, 'WebGL is not available. Please restart your browser.Try again');
  HTMLCanvasElement.prototype.getContext = getContext;
  settings.release = release;

  // The first three letters mark a compressed film, so the file is opened as one and fails there.
  builtin.files.set('{test}/damaged.swf', { bytes: asBytes('CWS nothing') });
  await createStage(skarnhold, { parent });
  assert.match(parent.textContent, /SWF decoding "\{test\}\/damaged.swf" failed with error: /);
  // The file keeps its rejected `ready` promise, which `construct` would await again. If it stayed
  // in the list, every later start would fail.
  builtin.files.delete('{test}/damaged.swf');
});

/**
 * Checks the condition once per frame. It has no time limit of its own, so a condition that never
 * holds blocks the test instead of failing an assertion.
 */
async function until(isDone: () => boolean): Promise<void> {
  while (!isDone()) await pageFrames(1);
}

let stage: Stage | null = null;
test('the stage shows the application', async () => {
  parent.replaceChildren();
  await createStage(skarnhold, { parent, width: 800, height: 480 }, null, null, (made) => {
    stage = made;
  });
  // `createStage` resolves even after a failure. The parent then contains the error page, whose
  // text serves as the message here.
  assert.ok(stage, parent.textContent);
  const application = stage.getChildAt(0);
  assert.deepEqual([application?.x, application?.y, application?.scaleX], [80, 0, 1]);
  assert.deepEqual([stage.frameRate, stage.color, settings.projectName], [24, 0x102030, 'Torvane4Skarnhold']);
  const { width, height } = stage.loaderInfo as { width: number; height: number };
  assert.deepEqual([width, height], [800, 480]);
});

test('a tap on the button of the loading screen leads to the menu', async () => {
  assert.ok(stage);
  const { game } = stage.getChildAt(0) as Torvane4Skarnhold;
  const loader = (game as MovieClip).getChildAt(0) as Loader;
  await until(() => Boolean(loader.content));
  const film = loader.content as MovieClip & { loadBar: MovieClip & { loader: DisplayObject } };
  // Plays the film 2.5 times as fast as at its 24 frames per second, to shorten the wait.
  stage.frameRate = 60;
  await until(() => !film.isPlaying);
  const label = (): string | null => film.currentLabel;
  assert.equal(label(), 'loader');
  // The bounds are in stage coordinates but are sent as page coordinates. The tap hits the button
  // only while the stage is unscaled and lies close to the page's top left corner.
  const { x, y, width, height } = film.loadBar.loader.getBounds(stage);
  const touchPoints = [{ x: x + width / 2, y: y + height / 2 }];
  await cdp('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints });
  await cdp('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  await until(() => label() === 'menu');
});

test('the menu is silent until its music has arrived', async () => {
  // The music has been chosen, but no channel plays, because its request is still held back.
  await until(() => SoundController.currentMusicID === 'tune1' && !SoundMixer.__channels.size);
  deliverMusic();
  await until(() => SoundMixer.__channels.size > 0);
});

test('the menu plays music, sound effects are audible, and a hidden page is silent', async () => {
  const ctx = getAudioContext() as AudioContext;
  const analyser = new AnalyserNode(ctx);
  const samples = new Float32Array(analyser.fftSize);
  // The analyser only listens in on the output. If the node were missing, nothing would be
  // connected, and the wait for a sound would never end.
  SoundMixer.__mutingNodes?._gainMaster?.connect(analyser);
  const isHeard = (): boolean => {
    analyser.getFloatTimeDomainData(samples);
    return samples.some((v) => v > 0.02);
  };
  await until(isHeard);
  SoundController.stopMusic();
  // Waits for silence, so that the next sound heard must be the effect and not the rest of the
  // music.
  await until(() => !isHeard());
  SoundController.playSound('explosion');
  await until(isHeard);
  setVisible(false);
  const whileHidden = SoundMixer.__getMute();
  // Comes before the assertion, so that a failure doesn't leave the page hidden for the later
  // tests.
  setVisible(true);
  assert.deepEqual([whileHidden, SoundMixer.__getMute()], [true, false]);
});

test('`getMeta` returns classes for built-in files', async () => {
  const files: Record<string, Uint8Array | string> = { 'a.json': '{"a": 1}', 'b.xml': '<b c="d">e</b>', 'c.jpg': jpeg };
  files['d.mp3'] = mp3;
  for (const name in files) builtin.files.set(name, { bytes: asBytes(files[name] as string), width: 16, height: 8 });
  // Files decoded at the start keep their `ready` promise, so only the four new ones are decoded
  // now.
  await builtin.construct();
  const Text = embed('a.json') as new () => ByteArray;
  const text = new Text();
  text.writeByte(0x5b);
  // The byte 0x5b is "[" and overwrites the first "{". The second object still has the brace, so
  // each one gets its own copy of the bytes.
  assert.deepEqual([String(text), String(new Text())], ['["a": 1}', '{"a": 1}']);
  assert.equal(String((embed('b.xml') as unknown as { data: object }).data), 'e');
  const picture = new (embed('c.jpg', { smoothing: 'true' }) as new () => Bitmap)();
  // The size is the one given with the file above. Without it, the bitmap would be 32 x 32.
  assert.deepEqual([picture.width, picture.height, picture.smoothing], [16, 8, true]);
  const sound = new (embed('d.mp3') as new () => Sound)();
  // Accepts a length from 75 to just under 85 ms.
  assert.equal(Math.round(sound.length / 10), 8);
  const [{ fontName: fontFamily }] = Font.enumerateFonts() as unknown as [{ fontName: string }];
  // No file with this name was added. The font is found by its family.
  const OfFamily = embed('e.ttf', { fontName: '', fontFamily }) as new () => Font;
  assert.equal(new OfFamily().fontName, fontFamily);
  assert.equal(embed('nowhere.png'), null);
  assert.equal(getMeta('Event', []), null);
});

test('a lost WebGL context restarts the app; if the page is hidden, it waits until it is shown again', () => {
  let restarts = 0;
  app.restart = () => void restarts++;
  const canvas = document.querySelector('canvas')!;
  // Pretends that the start was a minute earlier, because a loss soon after the start leads to the
  // error page instead, as the next test shows.
  clock.startTime -= 60_000;
  setVisible(false);
  canvas.dispatchEvent(new Event('webglcontextlost'));
  assert.equal(restarts, 0);
  setVisible(true);
  assert.equal(restarts, 1);
  canvas.dispatchEvent(new Event('webglcontextlost'));
  assert.equal(restarts, 2);
  clock.startTime += 60_000;
});

test('a WebGL context that is lost soon after the start leads to the error page', async () => {
  clock.startTime = clock.date(); // the start was just now; later, the app would restart
  const canvas = document.querySelector('canvas')!;
  const lost = new Promise((done) => canvas.addEventListener('webglcontextlost', done));
  // `getContext` returns the canvas's existing context here. The event arrives later, not during
  // this call, so the listener above is added in time.
  canvas.getContext('webgl2')?.getExtension('WEBGL_lose_context')?.loseContext();
  await lost;
  await until(() => /WebGL is not available/.test(parent.textContent));
});
