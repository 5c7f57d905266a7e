/*
 * Checks how fonts are registered and how a `TextFormat` finds its font, combines with other
 * formats and converts its values. The fonts added in `before` are shared by all tests, so a test
 * that removes one has to add it again. They are all made from one file, so the tests tell them
 * apart by name and not by their letters.
 */
import assert from 'node:assert/strict';
import { before, test } from 'node:test';
import dejaVu from '../native/codec/fixtures/DejaVu.ttf';
import { startCodec } from '../native/codec/startCodec';
import { addFont } from '../native/text/loadFonts';
import { XML } from '../xml/XML';
import { Font } from './Font';
import { TextFormat } from './TextFormat';

before(async () => {
  await startCodec();
  for (const style of ['Regular', 'Bold', 'Bold Italic']) addFont(`device|regular::Segoe UI ${style}`, dejaVu);
  addFont('embedded|bold::__film|7|Own', dejaVu);
});

test("a font can be registered only once, and a damaged font file isn't registered", () => {
  assert.equal(addFont('device|bold::Segoe UI Bold', dejaVu), null);
  // 99 zero bytes are no font, and `addFont` answers null, as it does for a name that is already
  // taken.
  assert.equal(addFont('embedded|regular::__film|8|Damaged', new Uint8Array(99)), null);
  assert.deepEqual(
    Font.enumerateFonts(true).map((font) => font.fontName),
    ['Segoe UI Regular', 'Segoe UI Bold', 'Segoe UI Bold Italic', 'Own'],
  );
  // Kept before the memory is cleared, to show that the old object loses its instance as well.
  const last = Font.__findEmbeddedFont('Own', 7, '__film');
  assert.equal(Font.__findEmbeddedFontByTag(7, '__film'), last);
  Font.clearMemory('__film');
  assert.deepEqual([last?.__instance, Font.enumerateFonts().length], [null, 0]);
  // Later tests look for 'Own', so it is registered again.
  addFont('embedded|bold::__film|7|Own', dejaVu);
});

test('a format finds the font file for its font and style, or else that of the system font', () => {
  const fontOf = (format: TextFormat) => Font.enumerateFonts(true).find((f) => f.__instance === format.__getInstance());
  // No font named Arial is registered, so the system font with the same style is used.
  const format = new TextFormat('Arial', 12, null, true, true).__validate();
  assert.equal(fontOf(format)?.fontName, 'Segoe UI Bold Italic');
  format.italic = false;
  assert.equal(fontOf(format)?.fontName, 'Segoe UI Bold');
  format.__setEmbedFonts(true);
  // With embedded fonts there is no such replacement: the result is null until the name fits one.
  assert.equal(format.__getInstance(), null);
  format.font = 'Own';
  assert.equal(fontOf(format)?.fontName, 'Own');
});

test('combining formats changes only the properties that are set', () => {
  const format = new TextFormat('Own', 20, 0x12345678, null, null, null, null, null, 'right').__validate();
  // Only the lower 24 bits of the colour remain: 0x12345678 becomes 0x345678.
  assert.deepEqual([format.color, format.bold, format.align], [0x345678, false, 'right']);
  format.letterSpacing = 3;
  const change = new TextFormat(null, 0.5, 0, true);
  TextFormat.__assign(format, change);
  assert.deepEqual(
    [format.size, format.color, format.bold, format.letterSpacing],
    [0.5, 0, true, 0],
    'black (0) replaces another colour',
  );
  // `__assign` has taken over 0.5 as it was; `__validate` raises it to the minimum of 1.
  assert.equal(format.__validate().size, 1);
  const common = format.__clone();
  TextFormat.__intersect(common, new TextFormat(null, 1, null, false));
  // Equal sizes stay, different values of `bold` become null, and a null font in the other format
  // leaves 'Own' in place.
  assert.deepEqual([common.size, common.bold, common.font], [1, null, 'Own']);
  assert.equal(format.__copyFrom(null).font, 'Segoe UI');
});

test('`__validate` converts strings and XML attributes to numbers', () => {
  const read = { size: '20', leading: new XML('<style leading="5"/>').attribute('leading'), indent: 'none' };
  const { size, leading, indent } = Object.assign(new TextFormat(), read as object).__validate();
  assert.deepEqual([size, leading, indent], [20, 5, 0]);
});
