// Compares the metrics and glyphs that the codec module reads from a font with the browser's own text.
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { ASM } from './ASM';
import file from './fixtures/DejaVu.ttf';
import { ModuleCPP } from './ModuleCPP';
import { startCodec } from './startCodec';

/**
 * The font's units per em. Text drawn at this size in pixels has one pixel per font unit, so the
 * browser's measurements compare directly with the metrics.
 */
const UNITS = 2048;
async function load() {
  await startCodec();
  // Owner 2 is `OWNER_FONT`. The font keeps using this block, so the tests free it only after
  // `font.delete()`.
  const block = ASM.getBuffer(file.length, 2);
  ModuleCPP.HEAPU8.set(file, block);
  const font = new ModuleCPP.CPPFont('test');
  font.load(block);
  return { font, block };
}
async function canvas(size: number) {
  const face = new FontFace('test', file as Uint8Array<ArrayBuffer>);
  // The face must be loaded before it is used, or the canvas would measure and draw with a
  // fallback font.
  document.fonts.add(await face.load());
  const context = new OffscreenCanvas(512, 512).getContext('2d', { willReadFrequently: true });
  if (!context) throw new Error('no canvas');
  context.font = `${size}px test`;
  return context;
}

test('metrics and kerning match those of the browser', async () => {
  const { font, block } = await load();
  const text = await canvas(UNITS);
  const width = (s: string) => text.measureText(s).width;
  const glyph = (s: string) => font.getGlyph(s.charCodeAt(0));
  for (const letter of 'AVTo.é_Wi ') {
    const { found, advanceWidth, y1, y2, leftSideBearing } = glyph(letter);
    const box = text.measureText(letter);
    assert.ok(found);
    assert.equal(advanceWidth, box.width, letter);
    // the browser returns the bounds of what it would draw, which are slightly larger
    const { actualBoundingBoxAscent: up, actualBoundingBoxDescent: down, actualBoundingBoxLeft: left } = box;
    // The signs differ: y points down in the font results, whereas the browser gives the ascent as
    // a positive distance upwards and the left bound as a positive distance to the left. The
    // tolerance is 2048 / 50, about 41 units.
    for (const [ours, theirs] of [
      [-y1, up],
      [y2, down],
      [-leftSideBearing, left],
    ] as const)
      assert.ok(Math.abs(ours - theirs) <= UNITS / 50, `${letter}: ${ours} ${theirs}`);
  }
  // The browser doesn't report kerning, so it is derived as the width of the pair minus the widths
  // of its two letters.
  for (const [left, right] of ['AV', 'To', 'Wé', 'oo'] as unknown as [string, string][])
    assert.equal(
      font.kernAdvance(glyph(left).index, glyph(right).index),
      width(left + right) - width(left) - width(right),
      left + right,
    );
  const box = text.measureText('A');
  assert.deepEqual(
    [font.unitsPerEm, font.typoAscent > 0, font.usWinAscent, font.usWinDescent],
    [UNITS, true, box.fontBoundingBoxAscent, box.fontBoundingBoxDescent],
  );
  // The font has no glyph for this character, so the lookup gives index 0.
  assert.equal(font.getGlyph(0x4e00).found, false);
  font.delete();
  ASM.freeBuffer(block);
});

test('glyphs look as in the browser under any transform', async () => {
  const { font, block } = await load();
  const text = await canvas(UNITS);
  // The scales are small because the text is 2048 pixels high: a factor of 0.2 gives about 410
  // pixels, which fits the canvas of 512. The last matrix also rotates.
  for (const letter of 'AoéW')
    for (const [a, b, c, d] of [
      [0.2, 0, 0, 0.2],
      [0.1, 0, 0, 0.3],
      [0.15, 0.1, -0.1, 0.15],
    ] as [number, number, number, number][]) {
      const { index } = font.getGlyph(letter.charCodeAt(0));
      const { x1, y1, x2, y2 } = font.getGlyphScaleMatrix(index, a, b, c, d);
      const border = 2;
      // The border is added on both sides: a box from -3 to 50 gives 53 + 4 = 57 pixels.
      const [width, height] = [x2 - x1 + 2 * border, y2 - y1 + 2 * border];
      const target = ASM.getBuffer(width * height * 4, 2);
      assert.equal(font.renderGlyphMatrix(target, index, a, b, c, d, width, height, border), target);
      // A copy, because the block is freed before the comparison.
      const ours = ModuleCPP.HEAPU8.slice(target, target + width * height * 4);
      ASM.freeBuffer(target);
      // `clearRect` follows the current transform, so without the reset it would leave parts of
      // the previous glyph.
      text.resetTransform();
      text.clearRect(0, 0, 512, 512);
      // Moves the corner of the box to (border, border), where the codec module draws it too.
      text.setTransform(a, b, c, d, border - x1, border - y1);
      text.fillText(letter, 0, 0);
      const theirs = text.getImageData(0, 0, width, height).data;
      let difference = 0;
      // Compares only alpha, the coverage: the glyph is white in our pixels but black on the
      // canvas.
      for (let i = 3; i < ours.length; i += 4) difference += Math.abs(ours[i]! - theirs[i]!);
      // On average, alpha may differ by less than 1 of 255 per pixel.
      assert.ok(difference / width / height < 1, `${letter} under ${a} ${b} ${c} ${d}`);
    }
  font.delete();
  ASM.freeBuffer(block);
  // Fails if a font file or glyph block is still allocated in the heap.
  assert.equal(ASM.heapUsageSize(), 0);
});
