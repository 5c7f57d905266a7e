/*
 * Publishes font and text tags to bytes, reads them back, and compares values and bytes. The
 * shared path is `reread`: it writes a tag with `written`, has the factory create an instance from
 * the type code in the header, and compares the text and bytes of both tags. Checks of exact bytes
 * or offsets use `written` directly and move `data.position` themselves. The first test replaces
 * the global `hooks.storeFont` and restores it at its end, so its counts depend on the order of
 * its steps.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { change, curve, straight } from '../../../../../../tools/testing/fakes/shapes';
import { hooks } from '../../../hooks';
import { SWFGlyphEntry } from '../data/SWFGlyphEntry';
import { SWFKerningRecord } from '../data/SWFKerningRecord';
import { SWFShape } from '../data/SWFShape';
import { SWFTextRecord } from '../data/SWFTextRecord';
import { SWFZoneData } from '../data/SWFZoneData';
import { SWFZoneRecord } from '../data/SWFZoneRecord';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import { SWFData } from '../SWFData';
import type { ITag } from './ITag';
import { TagCSMTextSettings } from './TagCSMTextSettings';
import { TagDefineEditText } from './TagDefineEditText';
import { TagDefineFont } from './TagDefineFont';
import { TagDefineFont2 } from './TagDefineFont2';
import { TagDefineFont3 } from './TagDefineFont3';
import { TagDefineFont4 } from './TagDefineFont4';
import { TagDefineFontAlignZones } from './TagDefineFontAlignZones';
import { TagDefineFontInfo } from './TagDefineFontInfo';
import { TagDefineFontInfo2 } from './TagDefineFontInfo2';
import { TagDefineText } from './TagDefineText';
import { TagDefineText2 } from './TagDefineText2';

/**
 * Gives the bytes as hexadecimal digits, so that a failed comparison shows both contents.
 */
const hex = (data: SWFData): string => data.fromArray(data);
/**
 * Publishes a tag into new data and goes back to the start. Without that step the next read would
 * begin behind the last byte.
 */
const written = (tag: ITag): SWFData => {
  const data = new SWFData();
  tag.publish(data);
  data.position = 0;
  return data;
};
/**
 * Writes a tag and returns it as read again. Checks that all bytes were read, and that both tags are printed and
 * written alike.
 */
function reread<T extends ITag>(tag: T): T {
  // The header has to be read first: it gives the type code that selects the class, and the length
  // that bounds the content.
  const data = written(tag);
  const { type, contentLength } = data.readTagHeader();
  const read = SWFTagFactory.create(type);
  read.parse(data, contentLength, 9);
  assert.equal(data.position, data.length);
  assert.equal(read.toString(2), tag.toString(2));
  assert.equal(hex(written(read)), hex(written(tag)));
  return read as unknown as T;
}
const font = <T extends TagDefineFont>(tag: T, values: Partial<T>): T => Object.assign(tag, values);
const glyph = Object.assign(new SWFShape(), {
  records: [change({ fillStyle1: 1, moveDeltaX: 100 }), straight(0, 900), curve(10, 20, 30, 40), straight(-40, -960)],
});

test('a font is written with its glyphs, codes and metrics', () => {
  const told: [string, number][] = [];
  // The hook is shared by the whole process, so the original is kept here and put back at the end
  // of this test.
  const neutral = hooks.storeFont;
  hooks.storeFont = (tag) => void told.push([tag.fontName, tag.ascent]);
  const kerning = Object.assign(new SWFKerningRecord(), { code1: 65, code2: 66, adjustment: -40 });
  const values: Partial<TagDefineFont2> = {
    characterId: 3,
    fontName: 'Lilita One',
    bold: true,
    ascent: 18460,
    descent: 4720,
    codeTable: [65, 66],
    glyphShapeTable: [glyph],
    fontAdvanceTable: [600, 700],
    fontKerningTable: [kerning],
  };
  // Both classes get the same values. There are two character codes but one glyph shape, so the
  // second character has no outline.
  for (const tag of [new TagDefineFont2(), new TagDefineFont3()]) {
    font(tag, values);
    const data = written(tag);
    // `head` has the flags, the language, and the length of the name with the zero byte at its end
    const head = tag.type === 48 ? ['81', '00', '0b'] : ['85', '00', '0b'];
    // The bytes are the id 3, the head, the name and the number of characters, 2. Numbers of two
    // bytes have the low byte first. In the flags 0x80 stands for metrics and 0x01 for bold;
    // `TagDefineFont3` adds 0x04 for codes of two bytes. The length 0x0b is 11: ten characters and
    // the zero.
    assert.ok(hex(data).includes(['0300', ...head, '4c696c697461204f6e6500', '0200'].join('')));
    data.position = 0;
    const { contentLength } = data.readTagHeader();
    const read = new (tag.constructor as typeof TagDefineFont2)();
    read.parse(data, contentLength, 9);
    assert.deepEqual(
      [read.fontName, read.bold, read.italic, read.hasLayout, read.ascent, read.descent, read.codeTable],
      ['Lilita One', true, false, true, 18460, 4720, [65, 66]],
    );
    assert.equal(hex(written(read)), hex(data), 'glyphs and metrics are kept, although they are never decoded');
  }
  // One call for each font that was parsed. Writing a font does not call the hook.
  assert.deepEqual(told, [
    ['Lilita One', 18460],
    ['Lilita One', 18460],
  ]);

  // a font without glyphs, for text that is drawn with a font file
  const empty = reread(font(new TagDefineFont3(), { fontName: 'Ä', ascent: 20 }));
  // An ascent alone is enough for the font to count as having metrics, even with no characters.
  assert.deepEqual([empty.fontName, empty.codeTable, empty.hasLayout], ['Ä', [], true]);
  assert.equal(told.length, 3);
  assert.equal(reread(font(new TagDefineFont2(), { fontName: 'Plain' })).hasLayout, false);
  assert.equal(told.length, 3, '`hooks.storeFont` is not called for a font without metrics');
  hooks.storeFont = neutral;

  // One zero at the end belongs to the format and is taken off when reading. A second one is part
  // of the name and has to stay.
  assert.equal(reread(font(new TagDefineFont2(), { fontName: 'Two zeros\0' })).fontName, 'Two zeros\0');
  // 0x416 does not fit into one byte, so writing switches to wide codes although the test did not
  // set `wideCodes`.
  const wide = reread(font(new TagDefineFont2(), { codeTable: [65, 0x416] }));
  assert.deepEqual([wide.wideCodes, wide.codeTable], [true, [65, 0x416]]);
  // The character codes decide how many glyphs are written, so a shape beyond the end of
  // `codeTable` is an error and not silently dropped.
  assert.throws(() => written(font(new TagDefineFont2(), { glyphShapeTable: [glyph] })), /without a character code/);
  reread(font(new TagDefineFont(), { characterId: 9 }));
});

test('the offsets in a font lead to its glyphs and character codes', () => {
  const data = written(font(new TagDefineFont2(), { codeTable: [65, 66, 67], glyphShapeTable: [glyph] }));
  // Skips the tag header (2 bytes), the id (2), the flags, the language, the length of the name,
  // and a name that consists of its zero byte. The number of characters follows.
  data.position = 2 + 2 + 1 + 1 + 1 + 1;
  assert.equal(data.readUI16(), 3);
  const table = data.position;
  const offsets = [data.readUI16(), data.readUI16(), data.readUI16()];
  const codes = data.readUI16();
  // Offsets count from the start of the offset table. Three glyph offsets and the offset of the
  // codes take 2 bytes each, so the first glyph starts at 8.
  assert.equal(offsets[0], 8);
  data.position = table + (offsets[0] ?? 0);
  assert.equal(String(new SWFShape(data)).split('\n').length, 7);
  // Decoding a shape moves the position to its end, which must be where the next offset points.
  // The codes 66 and 67 have no shape in the table, but still get an empty one in the data.
  for (const offset of offsets.slice(1)) {
    assert.equal(data.position, table + offset);
    new SWFShape(data);
  }
  assert.equal(data.position, table + codes);
  assert.deepEqual([data.readUI8(), data.readUI8(), data.readUI8()], [65, 66, 67]);
});

test('character codes, font files and alignment hints of fonts are written and read', () => {
  const info = { fontId: 4, fontName: 'Arial', italic: true, codeTable: [1, 300] };
  // The code 300 needs two bytes, so the codes are expected to come back as wide.
  const read = reread(Object.assign(new TagDefineFontInfo2(), info, { langCode: 2 }));
  assert.deepEqual([read.codeTable, read.wideCodes, read.langCode, read.fontName], [[1, 300], true, 2, 'Arial']);
  assert.deepEqual(reread(Object.assign(new TagDefineFontInfo(), info, { codeTable: [7, 8, 9] })).codeTable, [7, 8, 9]);

  const file = new TagDefineFont4();
  // `Object.assign` returns the font itself, so the four bytes go into the font's own `fontData`.
  Object.assign(file, { characterId: 1, fontName: 'Whole' }).fontData.writeUTFBytes('data');
  const whole = reread(file).clone();
  assert.deepEqual([whole.hasFontData, whole.fontData.length], [true, 4]);

  const zone = Object.assign(new SWFZoneData(), { alignmentCoordinate: 0.5, range: 2 });
  // The second record keeps its initial values, to check that a record nobody filled in can be
  // written too.
  const zones = Object.assign(new TagDefineFontAlignZones(), {
    csmTableHint: 2,
    zoneTable: [Object.assign(new SWFZoneRecord(), { zoneData: [zone, zone], maskY: true }), new SWFZoneRecord()],
  });
  assert.match(String(reread(zones)), /CSMTableHint: thick, Records: 2\n {2}\[0\] MaskY: true, MaskX: false/);
});

test('the records of a static text store only what differs from the previous record', () => {
  const entry = (index: number, advance: number) => Object.assign(new SWFGlyphEntry(), { index, advance });
  const record = (values: Partial<SWFTextRecord>) => Object.assign(new SWFTextRecord(), values);
  // `TagDefineText` stores colours without alpha and `TagDefineText2` with it. The colour used
  // below is opaque, so both can return it unchanged.
  for (const tag of [new TagDefineText(), new TagDefineText2()]) {
    tag.textBounds.__setTwips(0, 1000, 0, 200);
    tag.records = [
      record({
        fontId: 2,
        textHeight: 12,
        textColor: 0xff102030,
        xOffset: 1.5,
        yOffset: 10,
        glyphEntries: [entry(3, 7.25), entry(0, -1)],
      }),
      // a new line at the same left edge
      record({
        styles: 1,
        fontId: 2,
        textHeight: 12,
        textColor: 0xff102030,
        xOffset: 1.5,
        yOffset: 20,
        glyphEntries: [entry(90, 0)],
      }),
    ];
    const [first, second] = reread(tag).clone().records;
    // 0x8f is the record mark 0x80 plus font (8), colour (4), y offset (2) and x offset (1). The
    // second record is 0x83: font and colour are left out, and reading fills them in from the
    // first. Its x offset is also unchanged, but is written because the record was given `styles:
    // 1`.
    assert.deepEqual(
      [first, second].map((r) => [r?.styles, r?.fontId, r?.textHeight, r?.textColor, r?.xOffset, r?.yOffset]),
      [
        [0x8f, 2, 12, 0xff102030, 1.5, 10],
        [0x83, 2, 12, 0xff102030, 1.5, 20],
      ],
    );
    assert.deepEqual(first?.glyphEntries, [entry(3, 7.25), entry(0, -1)]);
  }
  assert.equal(reread(new TagDefineText()).records.length, 0);
});

test('a text field is written without the fields that have no value', () => {
  const bare = reread(new TagDefineEditText());
  assert.deepEqual([bare.flags1, bare.flags2, bare.initialText], [0, 0, null]);
  const values = {
    characterId: 7,
    fontId: 3,
    fontHeight: 240,
    textColor: 0xff000000,
    align: 2,
    indent: -20,
    initialText: 'a<b',
    maxLength: 9,
  };
  const full = reread(Object.assign(new TagDefineEditText(), values)).clone();
  // Laying `values` over the result must change nothing, which proves that each of them came back
  // as it was set.
  assert.deepEqual({ ...full, ...values }, { ...full });
  // In `flags1`, 0x87 stands for text (0x80), colour (4), maximum length (2) and font id (1). In
  // `flags2`, 0x20 stands for the layout, needed here for `align` and `indent`.
  assert.deepEqual([full.flags1, full.flags2], [0x87, 0x20]);
  // A font named by class sets 0x80 in `flags2` and leaves the font id flag clear. The height must
  // be stored in this case too.
  const byClass = reread(Object.assign(new TagDefineEditText(), { fontClass: 'game.Font', fontHeight: 200 }));
  assert.deepEqual(
    [byClass.fontClass, byClass.fontHeight, byClass.flags1, byClass.flags2],
    ['game.Font', 200, 0, 0x80],
  );

  const smoothing = { textId: 5, useFlashType: 1, gridFit: 2, thickness: 1.5, sharpness: -2 };
  const data = written(Object.assign(new TagCSMTextSettings(), smoothing));
  // The header 0x128c is type 74 with 12 bytes of content. In 0x50, `useFlashType` 1 is shifted by
  // 6 bits and `gridFit` 2 by 3: 0x40 + 0x10. Then come 1.5 and -2 as 32-bit floats with the low
  // byte first, and a zero byte.
  assert.equal(hex(data), '8c12' + '0500' + '50' + '0000c03f' + '000000c0' + '00');
  assert.deepEqual({ ...reread(Object.assign(new TagCSMTextSettings(), smoothing)) }, smoothing);
});
