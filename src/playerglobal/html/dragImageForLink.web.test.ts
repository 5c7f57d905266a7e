/*
 * Draws the picture with the renderer under two system names and checks its width and two of its
 * pixels. The codec and the font must be ready before the text is measured.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import lilita from '@expo-google-fonts/lilita-one/400Regular/LilitaOne_400Regular.ttf';
import { startContext } from '../../../tools/testing/renderer';
import { host } from '../../kernel/host';
import { startCodec } from '../native/codec/startCodec';
import { addFont } from '../native/text/loadFonts';
import { dragImageForLink } from './dragImageForLink';

await startCodec();
addFont('device|regular::Segoe UI Regular', lilita);

test('the picture of a dragged link is a rounded box around its text, up to a maximum width', () => {
  startContext();
  const { os } = host;
  for (const [system, color, widest] of [
    ['Windows', 0xff8c8c8c, 192],
    ['Linux', 0xffb3b3b3, 320],
  ] as const) {
    host.os = system;
    const long = dragImageForLink('w'.repeat(100), 'title');
    // The point (2, 12) is left of the text field, which starts at x = 4, so it shows the box
    // colour. The point (0, 0) lies outside the rounded corner and stays transparent.
    assert.deepEqual([long.width, long.getPixel32(2, 12), long.getPixel32(0, 0)], [widest, color, 0]);
    assert.ok(dragImageForLink('short', 'title').width < 60);
  }
  host.os = os;
});
