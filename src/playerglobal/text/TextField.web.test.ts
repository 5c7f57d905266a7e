/*
 * Draws text fields in a real browser and checks them in two ways: against the browser's own text,
 * for widths and line breaks, and by comparing the pixels of two drawings that must look alike.
 * The fonts are registered once, for the fields and for the page, before the tests run. All tests
 * share one `screen`, so those that draw begin with `emptyStage`, add fields made by `fieldOf`,
 * then call `draw` and `read`. What `read` returns has four values for each pixel.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { FONTS } from '../../../assets/film/fonts';
import { Screen } from '../../../tools/testing/screen';
import { BitmapData } from '../display/BitmapData';
import { Shape } from '../display/Shape';
import type { Sprite } from '../display/Sprite';
import { BlurFilter } from '../filters/BlurFilter';
import { startCodec } from '../native/codec/startCodec';
import { atlases } from '../native/text/FontAtlas';
import { addFont } from '../native/text/loadFonts';
import { TextField } from './TextField';
import { TextFormat } from './TextFormat';

const SIZE = 20;
// The codec is started before the first font is added, and both are awaited at the top level, so
// no test can begin without fonts.
await startCodec();
for (const { name, file } of Object.values(FONTS)) {
  addFont(`device|regular::${name}`, file);
  // The page gets the same file as the fields, or else the comparisons would measure two different
  // fonts. `slice()` makes a copy whose buffer holds exactly this file, even if `file` is a view
  // into a larger buffer.
  document.fonts.add(await new FontFace(name, file.slice().buffer).load());
}
const WIDTH = 128;
const screen = new Screen(WIDTH);
/**
 * Removes what an earlier test has left, since a remaining child would appear in the next picture.
 */
function emptyStage(): Sprite {
  const stage = screen.stage as unknown as Sprite;
  while (stage.numChildren) stage.removeChildAt(0);
  return stage;
}
function fieldOf(text: string, font = 'Lilita One', size = SIZE): TextField {
  const field = new TextField();
  // The format is set before the text, so that the text takes it over when it is assigned.
  field.defaultTextFormat = new TextFormat(font, size);
  field.text = text;
  return field;
}

test("pairs of letters are as wide as in the browser's own text", () => {
  const pen = document.createElement('canvas').getContext('2d')!;
  const letters = 'AFLPTVWYaegorvwy1479 .,-\'"!?';
  for (const { name } of Object.values(FONTS)) {
    pen.font = `1000px "${name}"`;
    pen.letterSpacing = '1px'; // turns off ligatures
    const field = fieldOf('', name, 1000);
    // Collects the pairs that differ instead of stopping at the first, so a failure shows all of
    // them for the font.
    const wrong: string[] = [];
    for (const left of letters)
      for (const right of letters) {
        field.text = left + right;
        // The browser adds the letter spacing of 1px after each of the two letters, hence the 2.
        // At a font size of 1000, the tolerance of 1 is a thousandth of the size.
        const theirs = pen.measureText(left + right).width - 2;
        if (Math.abs(field.textWidth - theirs) > 1) wrong.push(`${left}${right} ${field.textWidth} ${theirs}`);
      }
    assert.deepEqual(wrong, [], name);
  }
});

test('lines break where the browser breaks them', () => {
  const text = 'Shoot the walls. What has cracked will fall, and whoever hid behind it is unsafe.';
  const page = document.createElement('div');
  page.style.cssText = `font: ${SIZE}px "${FONTS.body.name}"; font-variant-ligatures: none`;
  // Splits behind each space, so a word keeps the space that follows it: 'Shoot ', 'the ', 'walls.
  // '. Each word has its own element, whose `offsetTop` tells on which line the browser has put
  // it.
  page.append(
    ...text.split(/(?<= )/).map((word) => Object.assign(document.createElement('span'), { textContent: word })),
  );
  document.body.append(page);
  const field = fieldOf(text, FONTS.body.name);
  field.wordWrap = true;
  for (let width = 80; width < 500; width += 13) {
    page.style.width = `${width}px`;
    // A text field keeps a margin of 2 pixels on each side. For a page that is 80 wide, the field
    // must be 84 wide to leave the same room.
    field.width = width + 4;
    // A map keeps the order of insertion, so its values are the lines from top to bottom, each
    // joined from the words with the same `offsetTop`.
    const lines = new Map<number, string>();
    for (const { offsetTop, textContent } of page.children as unknown as Iterable<HTMLElement>)
      lines.set(offsetTop, (lines.get(offsetTop) ?? '') + textContent);
    assert.deepEqual(
      Array.from({ length: field.numLines }, (_, i) => field.getLineText(i)),
      [...lines.values()],
    );
  }
  page.remove();
});

test('an unchanged text keeps its letters, however many others are rasterised', () => {
  const stage = emptyStage();
  const resting = fieldOf('Resting');
  const other = fieldOf('');
  other.y = 60;
  stage.addChild(resting);
  stage.addChild(other);
  screen.draw();
  const before = screen.read();
  for (let frame = 0; frame < 90; frame++) {
    other.defaultTextFormat = new TextFormat(null, 14 + (frame % 16));
    // Sizes run from 14 to 29 and character codes from 33 to 122. The 12 characters of a frame
    // differ, as 5 times 11 is less than 90. This requests many different letters.
    other.text = String.fromCharCode(...Array.from({ length: 12 }, (_, i) => 33 + ((frame * 7 + i * 5) % 90)));
    screen.draw();
  }
  // Empties the second field, so that the picture can only differ from the first one in the
  // resting text.
  other.text = '';
  screen.draw();
  assert.deepEqual(screen.read(), before);
});

test('a text that grows and turns needs few new atlases, and is sharp again when it stops', () => {
  const moving = fieldOf('Growing');
  emptyStage().addChild(moving);
  screen.draw();
  const before = screen.read();
  const count = atlases.length;
  for (let frame = 0; frame < 120; frame++) {
    // The scale grows from 1 to 6.9 twice, in steps of 0.1, while the text turns by one degree per
    // frame.
    moving.scaleX = moving.scaleY = 1 + (frame % 60) / 10;
    moving.rotation = frame;
    screen.draw();
  }
  moving.scaleX = moving.scaleY = 1;
  // Turned by 180 degrees, the text extends to the left of and above its origin. At 0 it would lie
  // outside the picture.
  moving.x = moving.y = 100;
  moving.rotation = 180;
  screen.draw();
  assert.ok(
    screen.read().some((value) => !value),
    'the text is also visible upside down',
  );
  moving.x = moving.y = moving.rotation = 0;
  // The sharp letters may take some frames to return once the text rests, so the picture is
  // compared after the fourth.
  for (let frame = 0; frame < 4; frame++) screen.draw();
  assert.deepEqual(screen.read(), before);
  assert.ok(atlases.length < count + 12, `${atlases.length - count} more atlases`);
});

test('a letter halfway between two pixels keeps its distance from the others while the text moves', () => {
  const field = fieldOf('lali');
  // All five positions round to the same pixel. If letters were rounded one by one, some would
  // jump earlier than others, and the pictures would differ.
  const pictures = [0, 0.1, 0.2, 0.3, 0.4].map((x) => {
    field.x = x;
    emptyStage().addChild(field);
    screen.draw();
    return screen.read().join();
  });
  assert.equal(new Set(pictures).size, 1);
});

test('a text is clipped at the sides of its field, whether it is scrolled, selected or indented', () => {
  const stage = emptyStage();
  const field = fieldOf('short\nand a longer line');
  field.defaultTextFormat = Object.assign(new TextFormat(), { underline: true });
  // Sets both to 40, so the field covers the columns 40 to 79.
  field.x = field.width = 40;
  stage.addChild(field);
  const isBeside = () => {
    screen.draw();
    // `i / 4` is the number of the pixel, and its remainder by `WIDTH` is the column. Any value
    // below 255 outside the field means that something was drawn there.
    return screen.read().some((value, i) => value < 255 && ((i / 4) % WIDTH < 40 || (i / 4) % WIDTH >= 80));
  };
  for (const place of [0, 30]) {
    field.scrollH = place;
    assert.equal(isBeside(), false, `at ${place}`);
    field.setSelection(0, field.length);
    assert.equal(isBeside(), false, `selected at ${place}`);
    field.setSelection(0, 0);
  }
  field.text = 'in';
  // The twelfth argument is the indent. With 30 of the 40 pixels gone, the text would stick out on
  // the right.
  field.setTextFormat(new TextFormat(null, null, null, null, null, null, null, null, null, null, null, 30));
  assert.equal(isBeside(), false, 'indented');
});

test('the selection and the underline end with the last letter, also at a fractional font size', () => {
  const stage = emptyStage();
  const [whole, fractional] = [SIZE, SIZE + 0.9].map((size) => {
    const field = fieldOf('Underlined', FONTS.body.name, size);
    field.setTextFormat(Object.assign(new TextFormat(), { underline: true }));
    stage.addChild(field);
    // An end of 0 selects nothing, so the first edge is that of the underline and the second that
    // of the selection.
    const edges = [0, field.length].map((end) => {
      field.setSelection(0, end);
      screen.draw();
      return screen.read().reduce((edge, value, i) => (value < 128 ? Math.max(edge, ((i / 4) % WIDTH) | 0) : edge), 0);
    });
    stage.removeChild(field);
    return edges;
  });
  assert.deepEqual(fractional, whole);
});

test('the selection begins with its first letter, also if that is moved closer to the letter before it', () => {
  const field = fieldOf('AV', FONTS.body.name, 60);
  field.textColor = 0xffffff; // only the selection is visible
  emptyStage().addChild(field);
  field.setSelection(1, 2);
  screen.draw();
  // Finds the leftmost dark column. It starts with `WIDTH`, so a selection that isn't drawn fails
  // the test.
  const left = screen.read().reduce((edge, value, i) => (value < 128 ? Math.min(edge, (i / 4) % WIDTH) : edge), WIDTH);
  assert.ok(Math.abs(left - (field.getCharBoundaries(1)?.x ?? 0)) < 1, `${left}`);
});

test('a field with `autoSize` shows its last letter completely', () => {
  const stage = emptyStage();
  for (const [text, font, size] of [
    ['y0A', FONTS.digits.name, 15],
    ['Zk', FONTS.body.name, 14],
  ] as const) {
    const field = fieldOf(text, font, size);
    stage.addChild(field);
    screen.draw();
    const whole = screen.read();
    field.autoSize = 'left';
    screen.draw();
    assert.deepEqual(screen.read(), whole, text);
    stage.removeChild(field);
  }
});

test('a filter cuts nothing off text that extends beyond its field', () => {
  const stage = emptyStage();
  const draw = () => {
    screen.draw();
    return screen.read();
  };
  // The fields are too low, turned, or mirrored. The last two extend to the left of their origin
  // and need an `x` that keeps them in view.
  for (const place of [{ height: 5 }, { width: 30, rotation: 90, x: 60 }, { width: 30, scaleX: -1, x: 90 }]) {
    const field: TextField = Object.assign(fieldOf('(gjy) long'), place);
    stage.addChild(field);
    const whole = draw();
    field.filters = [new BlurFilter(0, 0)]; // blurs nothing, but draws the text through a bitmap
    assert.deepEqual(draw(), whole, JSON.stringify(place));
    stage.removeChild(field);
  }
});

test('a field with any `autoSize` is drawn into a bitmap from its own corner, also before its layout', () => {
  const pictures = ['left', 'right'].map((autoSize) => {
    const field = Object.assign(fieldOf('Hi'), { autoSize });
    const picture = new BitmapData(100, 30, false, 0xffffff);
    picture.draw(field);
    // The field begins with a width of 100. With 'right' its right edge stays there and `x` moves,
    // while with 'left' `x` stays 0.
    assert.equal(Math.round(field.x + field.width), autoSize === 'right' ? 100 : Math.round(field.width));
    return picture.getPixels(picture.rect);
  });
  assert.deepEqual(pictures[1], pictures[0]);
  const field = Object.assign(new TextField(), { autoSize: 'right' });
  new BitmapData(100, 30).draw(field);
  field.text = 'Hi';
  assert.equal(
    Math.round(field.x + field.width),
    100,
    'the right edge stays in place, although the field was drawn while it was empty',
  );
});

test('letters are also drawn if the renderer uses no batches', () => {
  screen.ctx.atlas.level = 0;
  emptyStage().addChild(fieldOf('I', FONTS.title.name, 400)); // such a large letter has a texture of its own
  screen.draw();
  // Restored before the assertion, so that a failure doesn't leave the shared screen without
  // batches for the next test.
  screen.ctx.atlas.level = 1;
  assert.ok(screen.read().some((value) => !value));
});

test('a text field that is used as a mask shows only what is behind its letters', () => {
  const stage = emptyStage();
  const shape = new Shape();
  shape.graphics.beginFill(0xff0000);
  shape.graphics.drawRect(0, 0, WIDTH, WIDTH);
  const letters = fieldOf('I', FONTS.title.name, 50);
  stage.addChild(shape);
  stage.addChild(letters);
  shape.mask = letters;
  screen.draw();
  const pixels = screen.read();
  const { x = 0, width = 0 } = letters.getCharBoundaries(0) ?? {};
  // Reads the green value in row 35: it is 0 for the red shape and 255 for the white background.
  // Column 10 is at 4 * (4480 + 10) + 1 = 17961.
  const isRed = (at: number) => pixels[4 * (35 * WIDTH + Math.round(at)) + 1] === 0;
  assert.deepEqual([isRed(x + width / 2), isRed(x + width + 10)], [true, false]);
});
