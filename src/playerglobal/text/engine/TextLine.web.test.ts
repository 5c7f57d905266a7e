/*
 * Puts text lines on a real stage and checks them by the colours of pixels and by the events that
 * arrive. The codec, the font and the stage are set up once, before the tests, which share that
 * stage. Each test changes display objects, lets frames pass with `stageFrames`, and only then
 * reads colours, at positions computed from the atoms of the line.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import barlow from '@expo-google-fonts/barlow/500Medium/Barlow_500Medium.ttf';
import { cdp, colorAt } from '../../../../tools/testing/driver';
import { showStage, stageFrames } from '../../../../tools/testing/stage';
import { Bitmap } from '../../display/Bitmap';
import { BitmapData } from '../../display/BitmapData';
import { Sprite } from '../../display/Sprite';
import type { Event } from '../../events/Event';
import { EventDispatcher } from '../../events/EventDispatcher';
import { startCodec } from '../../native/codec/startCodec';
import { addFont } from '../../native/text/loadFonts';
import { vectorOf } from '../../vec/Vector';
import type { ContentElement } from './ContentElement';
import { ElementFormat } from './ElementFormat';
import { GraphicElement } from './GraphicElement';
import { GroupElement } from './GroupElement';
import { TextBlock } from './TextBlock';
import { TextElement } from './TextElement';
import type { TextLine } from './TextLine';

await startCodec();
addFont('device|regular::Segoe UI Regular', barlow);
const stage = await showStage();
// Without scaling and with alignment at the top left, stage coordinates can be used directly as
// positions for `colorAt` and for clicks.
stage.scaleMode = 'noScale';
stage.align = 'TL';

test('a rotated line shows its letters and graphics, and forwards mouse events to event mirrors', async () => {
  const format = new ElementFormat(null, 40, 0xff0000);
  const graphic = new Sprite();
  graphic.graphics.beginFill(0xff00);
  graphic.graphics.drawRect(0, 0, 20, 20);
  const heard: string[] = [];
  const mirror = new EventDispatcher();
  for (const type of ['click', 'addedToStage', 'removedFromStage'])
    mirror.addEventListener(type, (event: Event) => heard.push(event.type));
  const elements = vectorOf<ContentElement>('flash.text.engine::ContentElement').create(
    new TextElement('III', format),
    new GraphicElement(graphic, 40, 40, format, mirror),
  );
  const block = new TextBlock(new GroupElement(elements), null, null, 'rotate90');
  const line = block.createTextLine()!;
  line.x = 50;
  line.y = 20;
  stage.addChild(line);
  await stageFrames(1);
  // Atom 3 is the graphic behind the three letters, so its x is the length of the text before it.
  // The rotation turns that into a distance downwards.
  const { x: end } = line.getAtomBounds(3);
  const stem = 20 + line.getAtomCenter(1); // the rotated baseline is at x = 50, with the letters one below the other
  assert.deepEqual(await colorAt(60, stem), [255, 0, 0]);
  // The point is 10 pixels into the square along the line and 30 above the baseline, which the
  // rotation turns into x = 50 + 30.
  assert.deepEqual(await colorAt(80, 20 + end + 10), [0, 255, 0]);

  const click = async (x: number, y: number) => {
    for (const type of ['mousePressed', 'mouseReleased'])
      await cdp('Input.dispatchMouseEvent', { type, x, y, button: 'left', clickCount: 1 });
    // Empties the list, so each call returns only what was heard since the one before.
    return heard.splice(0);
  };
  // 'addedToStage' was already heard when the line was added, and is still in the list at the
  // first click.
  assert.deepEqual(await click(80, 20 + end + 10), ['addedToStage', 'click']);
  assert.deepEqual(await click(60, 20 + end + 30), []); // beside the graphic, but in the space that is reserved for it
  // The mirror belongs to the graphic element alone, so a click on a letter doesn't reach it.
  assert.deepEqual(await click(60, stem), []);
  stage.removeChild(line);
  assert.deepEqual(heard, ['removedFromStage']);
});

test('letters move with their line, also from outside onto the stage', async () => {
  const format = new ElementFormat(null, 40, 0xff0000);
  const page = new Sprite();
  // Two lines, one pixel apart, are put on the page, but only the first gets a name.
  const [line] = [0, 1].map((y) => {
    const made = new TextBlock(new TextElement('I'.repeat(20), format)).createTextLine()!;
    made.y = 40 + y;
    return page.addChild(made) as TextLine;
  }) as [TextLine];
  stage.addChild(page);
  const last = line.getAtomCenter(19);
  const isSeen = async (x: number, y: number) => {
    await stageFrames(1);
    // Green is 0 in the red letters and 255 in the white background.
    return (await colorAt(x, y))[1] === 0;
  };
  assert.ok(await isSeen(last, 30));
  page.y = 100;
  assert.ok(await isSeen(last, 130));
  page.x = -3000;
  assert.equal(await isSeen(last, 130), false);
  // Puts the last letter at x = 20, after the page was entirely to the left of the stage.
  page.x = 20 - last;
  assert.ok(await isSeen(20, 130));
  // The bitmap is below the baseline, so it doesn't cover the tested pixel, which is 10 above it.
  line.addChild(new Bitmap(new BitmapData(10, 10))).x = last; // the only child of the line
  await stageFrames(3); // lets some frames pass without changes
  for (let step = 0; step < 10; step++) {
    line.y += 20;
    await stageFrames(1);
  }
  // Ten steps of 20 move the baseline from 40 to 240. With the page at y = 100 it is at 340, and
  // the pixel is again 10 above it.
  assert.ok(await isSeen(20, 330));
  stage.removeChild(page);
});

test('a line that is used as a mask shows only what is behind its letters', async () => {
  const sheet = new Sprite();
  sheet.graphics.beginFill(0xff);
  sheet.graphics.drawRect(0, 0, 300, 300);
  const line = new TextBlock(new TextElement('III', new ElementFormat(null, 40))).createTextLine()!;
  line.y = 40;
  for (const object of [sheet, line]) stage.addChild(object);
  sheet.mask = line;
  await stageFrames(1);
  const middle = line.getAtomCenter(1);
  // Halfway between two stems is a gap, where the mask has to hide the sheet.
  const between = (middle + line.getAtomCenter(2)) / 2;
  assert.deepEqual(
    [await colorAt(middle, 30), await colorAt(between, 30)],
    [
      [0, 0, 255],
      [255, 255, 255],
    ],
  );
});
