/*
 * Follows the cursor from `Mouse` to the style of the body. The steps share static state, so their
 * order matters.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { BitmapData } from '../display/BitmapData';
import { Point } from '../geom/Point';
import { startCodec } from '../native/codec/startCodec';
import { Mouse } from './Mouse';
import { MouseCursorData } from './MouseCursorData';

const shown = () => document.body.style.cursor;

test('the page shows a named cursor, a picture as the cursor, or none', async () => {
  await startCodec();
  Mouse.cursor = 'hand';
  // Firefox would get "grab" here, so the test expects another browser.
  assert.equal(shown(), 'pointer');
  Mouse.systemCursor = 'ibeam';
  assert.equal(shown(), 'text');
  Mouse.systemCursor = null;
  Mouse.hide();
  assert.equal(shown(), 'none');
  Mouse.show();
  assert.throws(
    () => {
      Mouse.cursor = 'sword';
    },
    { errorID: 2008 },
  );
  const data = new MouseCursorData();
  // The data has no picture yet, so it is refused.
  assert.throws(() => Mouse.registerCursor('sword', data), { errorID: 2004 });
  data.data.push(new BitmapData(16, 8, true, 0xffff0000));
  Mouse.registerCursor('sword', data);
  Mouse.cursor = 'sword';
  // The pattern expects quotes and a space that `Mouse` doesn't write: the browser adds them when
  // the style is read back.
  const [, address] = /url\("(data:image\/png;base64,[^"]+)"\), auto/.exec(shown()) ?? [];
  const picture = await createImageBitmap(await (await fetch(address!)).blob());
  assert.deepEqual([picture.width, picture.height], [16, 8]);
  data.hotSpot = new Point(8, 4);
  Mouse.registerCursor('sword', data);
  // Applies the style again, since registering alone leaves the old hot spot on the page.
  Mouse.show();
  assert.match(shown(), /"\) 8 4, auto$/);
});
