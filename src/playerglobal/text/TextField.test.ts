/*
 * Checks the layout of text fields: lines, alignment, automatic size, scrolling, formats and HTML.
 * The fields use a real font that is loaded before the tests, so most expectations compare
 * measured values with each other and don't name pixels. The number 4 in many of them is the
 * field's border, 2 pixels on each side. Many tests change a field and then read a property,
 * because the result must be right no matter which property is read first.
 */
import assert from 'node:assert/strict';
import { before, test } from 'node:test';
import lilita from '@expo-google-fonts/lilita-one/400Regular/LilitaOne_400Regular.ttf';
import { Sprite } from '../display/Sprite';
import { Matrix } from '../geom/Matrix';
import { Point } from '../geom/Point';
import { startCodec } from '../native/codec/startCodec';
import { addFont } from '../native/text/loadFonts';
import { TextField } from './TextField';
import { TextFormat } from './TextFormat';

before(async () => {
  await startCodec();
  // The key has neither a film hash nor a character id, so it describes a font of the system.
  addFont('device|regular::Segoe UI Regular', lilita);
});
/**
 * The values are assigned one after the other, with the text first, so the setters run in the
 * order in which a test lists them.
 */
const fieldOf = (text: string, values: Partial<TextField> = {}): TextField =>
  Object.assign(new TextField(), { text, ...values });
/**
 * Lists the stretches of text with a format of their own as start and exclusive end. An end of -1
 * means the end of the text.
 */
const runsOf = (field: TextField) => field.__internal.__content.customRanges.map(({ _start, _end }) => [_start, _end]);
const near = (a: number, b: number): void => assert.ok(Math.abs(a - b) < 1e-6, `${a} is not ${b}`);

test('lines, paragraphs and characters are found by index and by point', () => {
  const field = fieldOf('ab\ncd ef gh', { wordWrap: true, width: 32 });
  const lines = Array.from({ length: field.numLines }, (_, i) => field.getLineText(i));
  assert.deepEqual(lines, ['ab', 'cd ef ', 'gh']);
  // The line break at index 2 belongs to the line that it ends, although `getLineText` leaves it
  // out. Index 3 is the "c" and index 9 the "g".
  assert.deepEqual(
    [2, 3, 9].map((i) => field.getLineIndexOfChar(i)),
    [0, 1, 2],
  );
  // A paragraph goes on over wrapped lines: the one with index 9 begins at 3 and has the 8
  // characters of "cd ef gh". The first has 3, as its line break counts.
  assert.deepEqual(
    [field.getFirstCharInParagraph(9), field.getParagraphLength(0), field.getParagraphLength(9)],
    [3, 3, 8],
  );
  assert.equal(field.getCharBoundaries(2), null);
  // One letter from each of the three lines. The middle of its box must lead back to the same
  // index.
  for (const i of [0, 4, 10]) {
    const { x, y, width, height } = field.getCharBoundaries(i) ?? {};
    assert.equal(field.getCharIndexAtPoint(Number(x) + Number(width) / 2, Number(y) + Number(height) / 2), i);
  }
  assert.ok(field.getLineMetrics(1).width < field.textWidth);
  assert.throws(() => field.getLineText(3), { errorID: 2006 });
  // An empty text still has one line, but no paragraph, hence the length -1.
  const empty = fieldOf('');
  assert.deepEqual(
    [empty.numLines, empty.getLineLength(0), empty.textHeight, empty.getParagraphLength(0)],
    [1, 0, 0, -1],
  );
});

test('a word that is too long for a line is broken, and each line gets at least one letter', () => {
  const field = fieldOf('xx wwwwwwwwww', { wordWrap: true, width: 40 });
  // At a width of 5, the border leaves 1 pixel, which is less than any of these letters needs. A
  // line must take one letter nevertheless, or the layout could not advance.
  for (const width of [40, 5]) {
    field.width = width;
    const lines = Array.from({ length: field.numLines }, (_, i) => field.getLineText(i));
    assert.equal(lines.join(''), field.text);
    assert.ok(lines.length > 3 && lines.every((line) => line.trim()));
  }
  field.text = 'x'.repeat(1000);
  field.width = 1500;
  const lengths = Array.from({ length: field.numLines }, (_, i) => field.getLineLength(i));
  const rest = lengths.pop()!;
  // All lines but the last must be equally full, as all letters have the same width. The last one
  // has the rest and was taken off the list before.
  assert.ok(rest > 0 && lengths.every((n) => n > 150 && n === lengths[0]), `${lengths}, ${rest}`);
});

test('the letter spacing after the last letter belongs to that letter', () => {
  const spaced = Object.assign(new TextFormat(null, 20), { letterSpacing: 10 });
  const field = fieldOf('xxxxxx', { defaultTextFormat: spaced, width: 300 });
  assert.equal(field.getCharIndexAtPoint(field.textWidth, 10), 5);
  field.wordWrap = true;
  for (let width = 60; width < 150; width++) {
    // The last line is left out because it may rightly have a single letter. If there is only one
    // line, the list is empty and `Math.min` returns Infinity, which passes.
    field.width = width;
    const lengths = Array.from({ length: field.numLines - 1 }, (_, i) => field.getLineLength(i));
    assert.ok(Math.min(...lengths) > 1, `lines of ${lengths} letters at a width of ${width}`);
  }
});

test('a word that is too long only for an indented line moves to the next line unbroken', () => {
  const field = fieldOf('a wwwwww', { wordWrap: true, defaultTextFormat: new TextFormat(null, 16) });
  // The whole text now fits exactly into one line. The indent then takes half of that, which
  // leaves too little for the word in the first line, but the second line isn't indented and has
  // enough room.
  field.width = field.textWidth + 4;
  const indent = field.textWidth / 2;
  field.setTextFormat(new TextFormat(null, null, null, null, null, null, null, null, null, null, null, indent));
  const lines = Array.from({ length: field.numLines }, (_, i) => field.getLineText(i));
  assert.deepEqual(lines, ['a ', 'wwwwww']);
});

test('a text fits into a field that has exactly its size', () => {
  // Each size gives other fractions of a pixel. If rounding made the line a tiny bit wider than
  // the field, the last word would wrap.
  for (let size = 8; size < 40; size++) {
    const field = fieldOf('some words', { defaultTextFormat: new TextFormat(null, size), wordWrap: true, width: 500 });
    field.width = field.textWidth + 4;
    assert.equal(field.numLines, 1, `size ${size}`);
  }
  // A negative leading moves the lines closer together, but must not cut off the bottom of the
  // last one.
  const close = Object.assign(new TextFormat(), { leading: -5 });
  const field = fieldOf('1\n2\n', { defaultTextFormat: close, autoSize: 'left' });
  const { y = 0, height = 0 } = field.getCharBoundaries(2) ?? {};
  assert.ok(y + height < field.height, 'the field contains the last letters completely');
  const note = fieldOf('1\n', { type: 'input', autoSize: 'left' });
  // Index 2 is behind the line break, so the caret is in the empty last line. Showing it must not
  // require scrolling.
  note.setSelection(2, 2);
  assert.deepEqual(
    [note.scrollV, note.maxScrollV],
    [1, 1],
    'the field has room for the empty last line, in which the player types',
  );
});

test('the time for laying out a text grows only linearly with its length', () => {
  const start = process.cpuUsage(); // CPU time, because other processes may slow this one down
  const field = fieldOf('x'.repeat(40_000), { wordWrap: true, width: 40 });
  // Reading the number of lines makes sure that the layout is part of the measured time.
  assert.ok(field.numLines > 5000);
  // Each repetition has a bold and a plain part, so this makes 30,000 stretches of text. Searching
  // them from the start for each one would take far too long.
  field.htmlText = '<b>many</b> formats '.repeat(15_000);
  assert.ok(field.numLines > 5000);
  const { user } = process.cpuUsage(start);
  // `cpuUsage` counts microseconds, so the limit is 2 seconds.
  assert.ok(user < 2_000_000, `${user / 1000} ms`);
});

test('lines are aligned, and a field with `autoSize` has the size of its text', () => {
  const field = fieldOf('abc ', { width: 200, x: 100 });
  const startOf = (align: string) => {
    field.setTextFormat(new TextFormat(null, null, null, null, null, null, null, null, align));
    return field.getLineMetrics(0).x;
  };
  const { width } = field.getLineMetrics(0);
  near(startOf('right'), 200 - 4 - width);
  near(startOf('center'), 100 - width / 2);
  assert.equal(startOf('justify'), 2);
  field.autoSize = 'right';
  near(field.width, field.textWidth + 4);
  // The right edge was at 100 + 200 = 300 and stays there while the field shrinks to its text.
  near(field.x, 300 - field.width);
  const right = field.x + field.width;
  const holder = new Sprite();
  holder.addChild(field);
  // Text is appended before each reading, so each of these three ways must take the new text into
  // account by itself, without help from an earlier reading.
  for (const rightEdge of [
    () => field.x + field.width,
    () => field.getBounds(holder).right,
    () => holder.getBounds(holder).right,
  ]) {
    field.appendText('more');
    assert.ok(Math.abs(rightEdge() - right) < 0.05); // bounds are rounded to twips
  }
  field.appendText('more');
  // The position is set while the change of the text may not have been laid out yet. The later
  // layout must not move the field away from 50.
  field.x = 50;
  assert.equal(field.x, 50);
  field.text = '';
  // Only the border is left, 2 pixels at the top and at the bottom. An input field keeps the
  // height of one line for the caret.
  assert.equal(field.height, 4);
  field.type = 'input';
  near(field.height, field.getLineMetrics(0).height + 4);
});

/**
 * Returns all orders of the steps, for example 6 for 3 steps and 120 for 5. Steps are told apart
 * by identity, so the same object must not occur twice.
 */
const ordersOf = <T>(steps: T[]): T[][] =>
  steps.length < 2 ? [steps] : steps.flatMap((s) => ordersOf(steps.filter((t) => t !== s)).map((rest) => [s, ...rest]));

test('the properties of a field with `autoSize` can be set in any order', () => {
  const setUp = (steps: object[]) => {
    const field = new TextField();
    for (const step of steps) {
      Object.assign(field, step);
      assert.ok(Number.isFinite(field.x)); // reading the position must not change the field
    }
    return field;
  };
  const [text, width, x] = [{ text: 'some words' }, { width: 80 }, { x: 20 }];
  // `share` says which part of the width lies to the left of the point that stays in place:
  // nothing for "left", half for "center", the whole width for "right".
  for (const [autoSize, share] of Object.entries({ left: 0, center: 0.5, right: 1 })) {
    const edgeOf = (field: TextField) => field.x + share * field.width;
    // With word wrap, the automatic size affects only the height, so position and width must be
    // those that were set, in all 120 orders.
    for (const steps of ordersOf([text, width, x, { autoSize }, { wordWrap: true }])) {
      const field = setUp(steps);
      assert.deepEqual(
        [field.x, field.width, field.x],
        [20, 80, 20],
        `the field keeps its position and width: ${JSON.stringify(steps)}`,
      );
    }
    for (const steps of ordersOf([text, width, { autoSize }])) {
      const field = setUp([...steps, x]);
      const edge = edgeOf(field);
      assert.equal(field.x, 20, 'a position that was set after the text stays the same');
      field.appendText(' more');
      near(edgeOf(field), edge);
    }
    // The empty field of width 80 at 20 shrinks around its fixed point, which the text then grows
    // from. This point is at 20 for "left", 60 for "center" and 100 for "right".
    near(edgeOf(setUp([width, { autoSize }, x, text])), 20 + share * 80);
    const empty = setUp([width, { autoSize }, x]);
    // Reading the width of the empty field gives just the border, and must not make the field
    // forget its fixed point.
    assert.equal(empty.width, 4);
    near(edgeOf(Object.assign(empty, text)), 20 + share * 80);
  }
});

test('a field with `autoSize` has room for margins and indents', () => {
  for (const margins of [{ leftMargin: 20 }, { rightMargin: 20 }, { leftMargin: 5, indent: 15 }])
    for (const align of ['left', 'center', 'right']) {
      const field = fieldOf('some', { autoSize: 'right', x: 100 });
      const right = field.x + field.width;
      field.setTextFormat(Object.assign(new TextFormat(), margins, { align }));
      // Each set of margins and indents adds up to 20, and the border adds 4.
      near(field.width, field.textWidth + 24);
      near(field.x + field.width, right);
      const { x, width } = field.getLineMetrics(0);
      assert.ok(x + width < field.width - 1.9, `the line fits into the field: ${JSON.stringify(margins)}, ${align}`);
    }
});

test('a field with `autoSize` keeps its edge in place, also if it is scaled and rotated', () => {
  for (const [autoSize, share] of Object.entries({ left: 0, center: 0.5, right: 1 })) {
    const field = fieldOf('some', { autoSize, scaleX: 3, rotation: 30 });
    // In a rotated field, a change of the width has to be balanced in x and y. Therefore the edge
    // is compared as a point outside the field's own coordinates.
    const getEdge = () => field.localToGlobal(new Point(share * field.width, 0));
    const edge = getEdge();
    field.appendText(' words');
    assert.ok(Point.distance(getEdge(), edge) < 0.1, autoSize); // points are rounded to twips
  }
});

test('the position of a field is the same whether or not its width was read while it was set up', () => {
  // This step is a function because the matrix belongs to the `transform` object and can't be
  // assigned to the field directly.
  const transform = (field: TextField) => {
    field.transform.matrix = new Matrix(2, 1, 0, 1, 50, 60);
  };
  const steps = [{ scaleX: 3 }, { rotation: 30 }, { x: 20 }, { y: 30 }, transform];
  // Six steps have 720 orders, and each is tried with a longer and with an empty text.
  for (const order of ['some words', ''].flatMap((text) => ordersOf([{ text }, ...steps]))) {
    const placeOf = (isAsked: boolean) => {
      const field = fieldOf('some', { autoSize: 'right' });
      assert.ok(field.width);
      for (const step of order) {
        if (typeof step === 'function') step(field);
        else Object.assign(field, step);
        if (isAsked) assert.ok(field.width);
      }
      // The position is read before and after the matrix, because reading either must not change
      // the other.
      const { x, y } = field;
      const { tx, ty } = field.transform.matrix!;
      return [x, y, tx, ty, field.x, field.y];
    };
    const asked = placeOf(true);
    // positions are rounded to twips
    for (const [i, at] of placeOf(false).entries())
      assert.ok(Math.abs(at - asked[i]!) < 0.1, `${i} of ${JSON.stringify(order)}`);
  }
});

test('the caret stays inside a field with margins', () => {
  const field = fieldOf('', { type: 'input' });
  field.defaultTextFormat = Object.assign(new TextFormat(), { leftMargin: 40, rightMargin: 5 });
  for (let length = 0; length < 30; length++) {
    field.text = 'i'.repeat(length);
    field.setSelection(length, length);
    const { x } = field.__internal.__content.input.getCaretBox();
    // The letters soon need more room than the margins leave, so the field has to scroll sideways
    // to keep the caret between its edges at 0 and 100.
    assert.ok(x > 0 && x < 100, `at ${x} after ${length} letters`);
  }
  // The caret was at 29, which is beyond the new text.
  field.text = 'ii';
  assert.equal(field.caretIndex, 2, 'the caret moves to the end of a shorter text');
});

test('the format of a line break contributes to the height of its line', () => {
  const field = fieldOf('ab\ncd');
  const { height } = field.getLineMetrics(0);
  const heightWith = (end: number) => {
    field.setTextFormat(new TextFormat(null, 6), 0, end);
    return field.getLineMetrics(0).height;
  };
  // The range 0 to 2 leaves out the line break, whose larger format still determines the height.
  // With the end at 3 it is included, and the height halves.
  near(heightWith(2), height);
  near(heightWith(3), height / 2);
});

test('a text scrolls only as far as its last line', () => {
  const field = fieldOf('1\n2\n3\n4\n5');
  const { height } = field.getLineMetrics(0);
  // This is 1 pixel less than three lines and the border need, but three lines still count as
  // visible. So the last scroll position is 5 - 3 + 1 = 3.
  field.height = 3 * height + 3;
  const events: number[] = [];
  field.addEventListener('scroll', () => events.push(field.scrollV));
  assert.deepEqual([field.maxScrollV, field.bottomScrollV], [3, 3]);
  field.scrollV = 9;
  field.scrollV = 3;
  // The value 9 was limited to 3, and setting 3 again changed nothing, so there is one event.
  assert.deepEqual([events, field.bottomScrollV], [[3], 5]);
  near(field.__internal.__content.getScrollTop(), 2 * height);
  field.text = '1\n2';
  assert.deepEqual([field.maxScrollV, field.scrollV], [1, 1]);
});

test('at the end of the scroll range, the last line counts as visible', () => {
  for (const leading of [-5, 0, 10])
    for (const type of ['dynamic', 'input'])
      for (let height = 30; height < 120; height++) {
        const defaultTextFormat = Object.assign(new TextFormat(), { leading });
        const field = fieldOf('1\n2\n3\n', { defaultTextFormat, type, height });
        field.scrollV = field.maxScrollV;
        // Otherwise the player could not reach the last line. The heights in steps of one pixel
        // also cover fields that cut through a line.
        assert.equal(field.bottomScrollV, field.numLines, `${type}, ${height} high, leading ${leading}`);
      }
});

test("a text that fits into its field can't be scrolled", () => {
  const wide = Object.assign(new TextFormat(), { leading: 10 });
  for (const values of [{ text: '1\n2' }, { text: '1\n2', type: 'input' }, { text: '1\n2\n' }]) {
    const field = fieldOf('', { defaultTextFormat: wide, ...values });
    field.height = field.textHeight + 4;
    // Moving the caret makes a field show the caret's line, which must not scroll it here.
    field.setSelection(3, 3);
    assert.deepEqual(
      [field.scrollV, field.maxScrollV, field.bottomScrollV],
      [1, 1, field.numLines],
      JSON.stringify(values),
    );
  }
});

test('a "scroll" listener that scrolls back causes no endless loop', () => {
  const field = fieldOf('1\n2\n3\n4\n5', { type: 'input', height: 30 });
  let heard = 0;
  field.addEventListener('scroll', () => {
    heard++;
    // The lowest scroll position is 1, so 0 is limited to that. It works against the field, which
    // wants to show the caret.
    field.scrollV = 0;
  });
  field.setSelection(9, 9); // moves the caret to the last line, so the field tries to show that
  assert.equal(field.scrollV, 1);
  assert.ok(heard < 20, `${heard} events`);
});

test('parts of a text can have formats of their own', () => {
  const field = fieldOf('abcdef');
  const big = new TextFormat(null, 30);
  field.setTextFormat(big);
  assert.deepEqual(runsOf(field), [[0, -1]]);
  field.setTextFormat(new TextFormat(null, null, 0xff0000), 2, 4);
  // The new range splits the existing one at 2 and 4. The open end -1 becomes the text's length,
  // 6.
  assert.deepEqual(runsOf(field), [
    [0, 2],
    [2, 4],
    [4, 6],
  ]);
  // This range overlaps two others, so both are split, at 1 and at 3. Values that are null in the
  // format leave the existing ones alone, so the letter at 2 stays red.
  field.setTextFormat(new TextFormat(null, 10), 1, 3);
  assert.deepEqual(runsOf(field), [
    [0, 1],
    [1, 2],
    [2, 3],
    [3, 4],
    [4, 6],
  ]);
  assert.deepEqual(
    [2, 3].map((i) => field.getTextFormat(i, i + 1).size),
    [10, 30],
  );
  assert.equal(field.getTextFormat(2, 3).color, 0xff0000);
  // A value is null if the letters of the range differ in it: from 0 to 3 there are the sizes 30
  // and 10. An end beyond the text, such as 9, is allowed.
  assert.deepEqual(
    [field.getTextFormat(1, 3), field.getTextFormat(0, 3), field.getTextFormat(3, 9)].map(({ size }) => size),
    [10, null, 30],
  );
  field.textColor = 0xff;
  assert.equal(field.getTextFormat(2, 3).color, 0xff);
  // Assigning the text removes the formats of its parts even if the text is the same as before.
  field.text = 'abcdef';
  assert.deepEqual(runsOf(field), []);
});

test('a password field shows asterisks', () => {
  const field = fieldOf('wide\ni', { displayAsPassword: true });
  const shown = fieldOf('****\n*');
  // The line break isn't masked, so the lines are the same as those of the asterisks.
  for (const line of [0, 1]) near(field.getLineMetrics(line).width, shown.getLineMetrics(line).width);
});

test('HTML can be assigned and read', () => {
  const field = fieldOf('a < b & c');
  const html = field.htmlText;
  field.htmlText = html;
  assert.deepEqual([field.text, field.htmlText], ['a < b & c', html]);
  field.htmlText = 'plain <b>bold</b>';
  assert.deepEqual([field.text, runsOf(field).length], ['plain bold', 2]);
  field.text = 'plain bold';
  assert.deepEqual(runsOf(field), []);
  field.htmlText = 'plain <b>bold</b>';
  assert.equal(field.getTextFormat(7, 8).bold, true);
  field.appendText(' & more');
  // No tag separates the words, so appending has removed the bold part, and the "&" is escaped.
  assert.match(field.htmlText, />plain bold &amp; more</);
  field.multiline = true;
  field.htmlText = '<p>one</p><p>two</p>';
  assert.equal(field.text, 'one\ntwo');
  field.htmlText = '';
  // The new default format must apply to HTML that is assigned later, although the field was
  // emptied through `htmlText` before.
  field.defaultTextFormat = new TextFormat(null, 30);
  field.htmlText = 'begun anew';
  assert.equal(field.getTextFormat(0, 1).size, 30);
});
