/*
 * Draws on a real page and checks the debug views and the memory report by their pixels and log
 * lines. The tests share one stage and run in order: the first starts the codec, the second clears
 * the stage, and the third adds a bitmap to what is left. `draw` renders the stage and reads it
 * back, while `logOf` collects what is logged during a call.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Bitmap } from '../display/Bitmap';
import { BitmapData } from '../display/BitmapData';
import { Shape } from '../display/Shape';
import { Sprite } from '../display/Sprite';
import { Stage } from '../display/Stage';
import { BlurFilter } from '../filters/BlurFilter';
import { startCodec } from '../native/codec/startCodec';
import { current, debugFlags } from '../native/now';
import { noCacheGraphics, renderDraw } from './debugFlags';
import { MagicDebug } from './MagicDebug';
import { MemoryManager } from './MemoryManager';

const SIZE = 100;
Object.assign(document.body.style, { margin: '0', width: `${SIZE}px`, height: `${SIZE}px` });
const stage = new Stage(Sprite, SIZE, SIZE, null, { parent: document.body });
stage.scaleMode = 'noScale';
stage.align = 'TL';

function draw(): { pixels: Uint8Array; at(x: number, y: number): number[] } {
  stage.__frames.__validate();
  const copy = new BitmapData(SIZE, SIZE);
  stage.__ctx.readPixels(copy);
  const pixels = copy.__allocPixels();
  // Each pixel takes 4 bytes, of which the first three are returned. For (25, 25) they start at 4
  // * (100 * 25 + 25) = 10100.
  return { pixels, at: (x, y) => [...pixels.subarray(4 * (SIZE * y + x), 4 * (SIZE * y + x) + 3)] };
}
function circle(color: number, alpha: number, x: number, y: number, radius: number): Shape {
  const shape = new Shape();
  shape.graphics.beginFill(color, alpha);
  shape.graphics.drawCircle(x, y, radius);
  stage.addChild(shape);
  return shape;
}
function logOf(work: () => void): string[] {
  const logged: string[] = [];
  const { log } = console;
  // Values are joined with spaces, so a styled message starts with its format string. That is why
  // the titles below are looked up after '%c'.
  console.log = (...values) => logged.push(values.join(' '));
  work();
  console.log = log;
  return logged;
}

test('the debug mode logs and highlights wasteful drawings, and leaves no trace when it ends', async () => {
  await startCodec();
  // `__scrolls` prevents clipping to the screen, so the raster of this circle gets too large
  circle(0x800000, 1, 50, 650, 600).__internal.__scrolls = true;
  // Only this circle counts as transparent: 0.001 * 255 is about 0.26, less than one step of
  // alpha, while 0.01 in the next one gives 2.55.
  const clear = circle(0x00ff00, 0.001, 25, 25, 20);
  circle(0x00ff00, 0.01, 75, 25, 20);
  circle(0x0000ff, 1, 50, 90, 8).filters = [new BlurFilter()];
  // Rasters must exist before the report can list them. The pixels also serve as the reference for
  // the end of the test.
  const before = draw();
  // Never added to the stage, so its listener is the one reported as not staged.
  const idle = new Shape();
  idle.addEventListener('enterFrame', () => {});

  const logged = logOf(() => {
    MagicDebug.enabled = true;
    // The setter ignores a value that is already set, so each title must be logged just once.
    MagicDebug.enabled = true;
  });
  for (const title of ['Transparent Graphics: 1', 'Too big Graphics: 1', 'Not staged listeners: 1(enterFrame) '])
    assert.equal(logged.filter((line) => line.startsWith(`%c${title}`)).length, 1, title);

  const during = draw();
  assert.deepEqual(during.at(25, 25), [255, 178, 178]);
  assert.ok((during.at(50, 70)[2] ?? 0) > 100, 'the large circle is highlighted in blue');
  // Grows the circle by more than the 25% after which its drawing is rasterised again. The new
  // bitmap must be highlighted too.
  clear.scaleX = clear.scaleY = 1.5;
  assert.deepEqual(draw().at(35, 35), [255, 178, 178]);
  clear.scaleX = clear.scaleY = 1;

  MagicDebug.enabled = false;
  assert.equal(debugFlags.magicDebug, false);
  assert.deepEqual(draw().pixels, before.pixels);
});

test('debug views also change objects that were drawn before, and restore them at the end', () => {
  stage.removeChildren();
  for (const x of [0, 50]) {
    const box = new Shape();
    box.graphics.beginFill(0x000040);
    box.graphics.drawRect(x, 0, 40, 40);
    if (!x) box.filters = [new BlurFilter()]; // its cached bitmap is added to the atlas while the debug view is on
    stage.addChild(box);
  }
  const look = (): number[][] => {
    current.frame++;
    const { at } = draw();
    return [at(20, 20), at(70, 20)];
  };
  const [dark, white, marked] = [
    [0, 0, 64],
    [255, 255, 255],
    [122, 122, 64],
  ];
  assert.deepEqual(look(), [dark, dark]);
  renderDraw();
  // The view must stay the same from frame to frame as long as `renderDrawCnt` stays 0.
  for (let i = 0; i < 3; i++) assert.deepEqual(look(), [white, white]);
  // With a count of 1, the first box is drawn as usual and the second is still white.
  debugFlags.renderDrawCnt++;
  assert.deepEqual(look(), [dark, white]);
  renderDraw();
  assert.deepEqual(look(), [dark, dark]);
  noCacheGraphics();
  assert.deepEqual(look(), [marked, marked]);
  debugFlags.simpleGraphicsDebug = false; // programs can also set the flag directly
  assert.deepEqual(look(), [dark, dark]);
});

test('the sections of the memory report add up to its total', () => {
  // Takes 4 * 256 * 512 bytes, exactly 0.5 MB, which is the lower limit for the textures at the
  // end of this test.
  stage.addChild(new Bitmap(new BitmapData(256, 512)));
  draw();
  const short = logOf(() => MemoryManager.print());
  // Removes the title and the six sections, which leaves the line with the total as `short[0]`.
  const [title, ...sections] = short.splice(0, 7);
  assert.equal(title, 'Memory statistics:');
  for (const kind of ['VRAM', 'RAM']) {
    // The space or colon before the name keeps 'RAM' from matching inside 'VRAM', and 'VRAM'
    // inside 'maxVRAM'.
    const sizes = [...sections, ...short].map((line) =>
      Number(RegExp(`[ :]${kind}: ([\\d.]+) MB`).exec(line)?.[1] ?? 0),
    );
    const total = sizes.pop() ?? 0;
    const counted = sizes.filter((_, i) => !sections[i]?.startsWith('\ttextures:'));
    // Each printed figure is rounded to 0.001 and so is off by up to 0.0005. Five sections and the
    // total give at most 0.003.
    assert.ok(Math.abs(counted.reduce((sum, size) => sum + size, 0) - total) < 0.005, kind);
    assert.ok(total > 0, kind);
  }
  const detailed = logOf(() => MemoryManager.print(true));
  assert.ok(detailed.includes(`\t\tscreen canvas: ${SIZE}x${SIZE} VRAM: 0.038 MB`));
  assert.equal(detailed.at(-1), short[0]);

  const [info] = logOf(() => MemoryManager._global_stats());
  // If the line doesn't match, both values are undefined, become NaN and fail the assertion, which
  // then shows the line.
  const [, vram, count] =
    /^Flash info: VRAM: ([\d.]+) MB \(cnt: (\d+)\), RAM: [\d.]+ MB \(cnt: \d+\)$/.exec(info ?? '') ?? [];
  assert.ok(Number(vram) >= 0.5 && Number(count) > 0, info);
});
