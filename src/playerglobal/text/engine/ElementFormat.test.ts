/*
 * Checks how element formats find fonts, lock themselves and measure text. The fonts registered
 * before the tests are copies of one font file under different names, so a match is recognised by
 * its font instance and not by its glyphs. The later tests build on that setup, because measures
 * need a loaded font.
 */
import assert from 'node:assert/strict';
import { before, test } from 'node:test';
import dejaVu from '../../native/codec/fixtures/DejaVu.ttf';
import { startCodec } from '../../native/codec/startCodec';
import { addFont } from '../../native/text/loadFonts';
import { Font } from '../Font';
import { ElementFormat } from './ElementFormat';
import { FontDescription } from './FontDescription';

before(async () => {
  await startCodec();
  for (const style of ['Regular', 'Bold', 'Bold Italic']) addFont(`device|regular::Segoe UI ${style}`, dejaVu);
  for (const id of [7, 8]) addFont(`embedded|regular::__film|${id}|Own`, dejaVu);
});

test('a format uses the loaded font that matches its description best', () => {
  const fontOf = (format: ElementFormat) => {
    // The loaded instance is traced back to its registered font. The id is appended because both
    // film fonts are named "Own", which gives "Own7" or "Own8".
    const font = Font.enumerateFonts(true).find((f) => f.__instance === format.__getInstance());
    return font && `${font.fontName}${font._fontId ?? ''}`;
  };
  // An embedded match ignores the weight, so bold "Own" still gives "Own7". The lookup
  // "embeddedCFF2" doesn't search films, and an unknown name falls back to the system font.
  // "heavy" is neither plain nor bold, so its style is empty and no font is found.
  for (const [expected, ...description] of [
    ['Segoe UI Regular'],
    ['Segoe UI Bold Italic', 'Any', 'bold', 'italic'],
    ['Segoe UI Bold', 'Own', 'bold', 'normal', 'embeddedCFF2'],
    ['Own7', 'Own', 'bold', 'normal', 'embeddedCFF'],
    ['Segoe UI Regular', 'Unknown', 'normal', 'normal', 'embeddedCFF'],
    [undefined, 'Any', 'heavy'],
  ])
    assert.equal(fontOf(new ElementFormat(new FontDescription(...(description as string[])))), expected);
  // The character id picks font 8 among those with the same name. Cloning copies only the
  // settings, so the clone finds 7.
  const bound = new FontDescription('Own', 'normal', 'normal', 'embeddedCFF');
  bound.__setCharacterId(8, '__film');
  const format = new ElementFormat(bound);
  assert.deepEqual([fontOf(format), fontOf(format.clone())], ['Own8', 'Own7']);
});

test("locked descriptions and formats can't be changed, but their copies can", () => {
  const description = new FontDescription();
  const format = new ElementFormat(description, 20, -1);
  new ElementFormat(description);
  assert.deepEqual([description.locked, format.locked, format.color, format.locale], [true, false, 0xffffffff, 'en']);
  description.locked = true;
  // The format has already locked the description, so setting true again changes nothing, while
  // setting false throws.
  for (const write of [() => (description.fontName = 'x'), () => (description.locked = false)])
    assert.throws(write, { id: 2185 });
  format.locked = true;
  for (const write of [
    () => (format.fontSize = 1),
    () => (format.locked = true),
    () => (format.fontDescription = null),
  ])
    assert.throws(write, { id: 2184 });
  const copy = format.clone();
  copy.fontSize += 1;
  assert.deepEqual([copy.fontSize, copy.color, format.fontSize, description.fontName], [21, 0xffffffff, 20, '_serif']);
});

test('font metrics grow with the font size, except for the relative sizes of subscripts and superscripts', () => {
  const [small, large] = [10, 20].map((size) => new ElementFormat(null, size).getFontMetrics());
  assert.ok(small && large);
  const { emBox, underlineThickness, subscriptScale, strikethroughOffset } = small;
  assert.deepEqual([emBox.y < 0, emBox.width, subscriptScale], [true, emBox.height, large.subscriptScale]);
  assert.ok(underlineThickness > 0 && strikethroughOffset < 0);
  assert.equal(large.underlineThickness, 2 * underlineThickness);
  assert.equal(new ElementFormat(new FontDescription('Any', 'heavy')).getFontMetrics(), null);
});
