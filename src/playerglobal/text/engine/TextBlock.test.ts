/*
 * Runs text blocks with a loaded font and checks how they break text into lines, link those lines,
 * find boundaries, justify and place graphics. A hook prepares the codec, the font and one shared
 * format before the first test. Widths are measured from the atoms of a trial line instead of
 * being written as numbers, so the expected breaks don't depend on the metrics of the font. Inside
 * a test the steps build on each other, because creating or releasing a line changes the links and
 * the validity of its neighbours.
 */
import assert from 'node:assert/strict';
import { before, test } from 'node:test';
import { Sprite } from '../../display/Sprite';
import { EventDispatcher } from '../../events/EventDispatcher';
import dejaVu from '../../native/codec/fixtures/DejaVu.ttf';
import { startCodec } from '../../native/codec/startCodec';
import { addFont } from '../../native/text/loadFonts';
import { vectorOf } from '../../vec/Vector';
import type { ContentElement } from './ContentElement';
import { ElementFormat } from './ElementFormat';
import { GraphicElement } from './GraphicElement';
import { GroupElement } from './GroupElement';
import { TextBlock } from './TextBlock';
import { TextElement } from './TextElement';
import { SpaceJustifier, TextJustifier } from './TextJustifier';
import type { TextLine } from './TextLine';

/**
 * Assigned in the hook below, so `blockOf` may be called inside tests but not while the module
 * loads.
 */
let format: ElementFormat;
before(async () => {
  await startCodec();
  addFont('device|regular::Segoe UI Regular', dejaVu);
  format = new ElementFormat(null, 20);
});

const blockOf = (text: string) => new TextBlock(new TextElement(text, format));
/**
 * Reads the text through the block of the line, so a missing line and a released one both give
 * undefined.
 */
const textOf = (line: TextLine | null): string | undefined =>
  line?.textBlock?.content?.rawText?.substr(line.textBlockBeginIndex, line.rawTextLength);
/** Returns the width of the first `count` characters, or of the whole line if it has fewer. */
function widthOf(block: TextBlock, count: number): number {
  // The trial line has the greatest width and becomes the first line of the block. The test's own
  // `createTextLine(null, ...)` then replaces it. For 'ab\rcd' it ends at the line break with
  // three atoms, hence the limit on `count`.
  const line = block.createTextLine()!;
  return line.getAtomBounds(Math.min(count, line.atomCount) - 1).right;
}

test('lines break between words, and only a word that is too long is broken', () => {
  // Each row has the text, the number of atoms whose width is offered, and the two expected lines.
  // With 7, 'Hello w' would fit, so the break goes back behind the space. With 5 the space hangs
  // over the edge, and with 4 the word itself is cut.
  for (const [text, fitting, first, second] of [
    ['Hello world', 7, 'Hello ', 'world'],
    ['Hello world', 5, 'Hello ', 'world'],
    ['Hello world', 4, 'Hell', 'o world'],
    ['I am', 1, 'I ', 'am'],
    ['I a', 1, 'I ', 'a'],
    ['and/or', 5, 'and/', 'or'],
    ['ab\r\ncd', 6, 'ab\r\n', 'cd'],
    ['ab\rcd', 5, 'ab\r', 'cd'],
    ['ab \ncd', 2, 'ab \n', 'cd'],
    ['ab   ', 2, 'ab   ', undefined],
    ['e\u0301e', 1, 'e\u0301', 'e'],
  ] as const) {
    const block = blockOf(text);
    const line = block.createTextLine(null, widthOf(block, fitting));
    // The second line gets the default width. Where the first one has used up the text, it is null
    // and its text undefined.
    assert.deepEqual([textOf(line), textOf(block.createTextLine(line))], [first, second], JSON.stringify(text));
  }
  const block = blockOf('Hello');
  // Width 0 returns early, while width 1 is tried but is too narrow for a letter.
  assert.deepEqual([block.createTextLine(null, 0), block.createTextLine(null, 1)], [null, null]);
  assert.equal(block.createTextLine(null, 0, 0, true)?.atomCount, 1);
  assert.equal(blockOf('').createTextLine(), null);
});

test('a text block links its lines in order, and the newest one is the last', () => {
  // The lines begin at the characters 0, 2, 4 and 6, because a line break belongs to the line that
  // it ends. Index 4 is therefore in `c`.
  const block = blockOf('a\nb\nc\nd');
  const lines: TextLine[] = [];
  for (let line = block.createTextLine(); line; line = block.createTextLine(line)) lines.push(line);
  const [a, b, c, d] = lines as [TextLine, TextLine, TextLine, TextLine];
  assert.deepEqual([block.firstLine, b.previousLine, c.nextLine, block.lastLine], [a, a, d, d]);
  assert.equal(block.getTextLineAtCharIndex(4), c);
  assert.equal(block.dump().match(/<line /g)?.length, 4);

  // Given in reverse order on purpose. `a` and `d` become neighbours, and `d` turns invalid
  // because the text before it is no longer covered.
  block.releaseLines(c, b);
  assert.deepEqual([a.nextLine, d.previousLine, d.validity, b.textBlock, b.nextLine], [d, a, 'invalid', null, null]);
  assert.throws(() => block.releaseLines(a, b), { name: 'ArgumentError', id: 2004 });
  // An invalid line can't be followed by another one until it is recreated.
  assert.throws(() => block.createTextLine(d), { id: 2004 });
  // The same object takes the text behind `a`, which begins at index 2, so it now holds 'b\n'
  // instead of 'd'.
  assert.equal(block.recreateTextLine(d, a), d);
  assert.deepEqual([textOf(d), d.validity, block.lastLine], ['b\n', 'valid', d]);
  // Here the former first line moves behind `d` and continues with the text at index 4.
  assert.equal(block.recreateTextLine(a, d), a);
  assert.deepEqual([textOf(a), d.nextLine, a.nextLine, block.lastLine], ['c\n', a, null, a]);

  // Without a previous line the block starts over: the new line is both the first and the last.
  const anew = block.createTextLine();
  assert.deepEqual([block.firstLine, block.lastLine, a.validity], [anew, anew, 'invalid']);
  assert.throws(() => block.createTextLine(null, -1), { id: 2004 });
  assert.throws(() => new TextBlock(new TextElement('x')).createTextLine(), { id: 2175 });
});

test('the boundaries of letters and words are found in both directions', () => {
  // The accent at index 1 belongs to the atom of the 'e', so the next atom after 0 begins at 2.
  // The text has 9 characters, which allows 0 to 7 forwards and 1 to 8 backwards.
  const block = blockOf('e\u0301a  bc/d');
  assert.deepEqual(
    [0, 2, 3].map((i) => [block.findNextAtomBoundary(i), block.findNextWordBoundary(i)]),
    [
      [2, 3],
      [3, 3],
      [4, 5],
    ],
  );
  assert.deepEqual(
    [1, 5, 6, 8].map((i) => [block.findPreviousAtomBoundary(i), block.findPreviousWordBoundary(i)]),
    [
      [0, 0],
      [4, 3],
      [5, 5],
      [7, 5],
    ],
  );
  assert.throws(() => block.findNextAtomBoundary(8), { id: 2006 });
  assert.throws(() => new TextBlock().findNextWordBoundary(0), { id: 2006 });
});

test('a justifier widens the spaces of a line until its last word ends at the edge', () => {
  const block = blockOf('one two three four');
  // Wide enough for two letters of 'four', so that word moves to the next line and leaves room to
  // distribute.
  const width = widthOf(block, 16) + 0.3;
  block.textJustifier = new SpaceJustifier('en', 'allButLast');
  const line = block.createTextLine(null, width)!;
  assert.deepEqual([textOf(line), line.textWidth > line.unjustifiedTextWidth], ['one two three ', true]);
  // Atom 12 is the last letter of 'three'. The space behind it, atom 13, doesn't count for the
  // edge.
  assert.ok(Math.abs(line.getAtomBounds(12).right - width) < 1e-9);
  const last = block.createTextLine(line, width)!;
  assert.equal(last.textWidth, last.unjustifiedTextWidth);
  const [word, wide] = [blockOf('word'), 200];
  word.textJustifier = new SpaceJustifier('en', 'allIncludingLast');
  // A single word has no spaces, so its letters move apart and the last one starts near the right
  // edge.
  assert.ok((word.createTextLine(null, wide)?.getAtomBounds(3).x ?? 0) > 150);
  // Letter case matters: 'ZH' isn't recognized as East Asian. The justifier for 'ja-JP' shows the
  // inherited name of its base class.
  const kinds = ['en', 'ja-JP', 'ZH'].map((locale) => `${TextJustifier.getJustifierForLocale(locale)}`);
  assert.deepEqual(kinds, ['[object SpaceJustifier]', '[object TextJustifier]', '[object SpaceJustifier]']);
  assert.throws(() => TextJustifier.getJustifierForLocale('x'), { id: 2004 });
});

test('graphics are placed in a line like letters, and event mirrors have the areas of their elements', () => {
  const [mirror, groupMirror] = [new EventDispatcher(), new EventDispatcher()];
  const graphic = new Sprite();
  const elements: ContentElement[] = [
    new TextElement('ab ', format),
    new GraphicElement(graphic, 30, 40, format, mirror),
    new TextElement('cd', format),
  ];
  const vector = vectorOf<ContentElement>('flash.text.engine::ContentElement').create(...elements);
  const block = new TextBlock(new GroupElement(vector, null, groupMirror), null, null, 'rotate90');
  const line = block.createTextLine()!;
  // Atoms 0 to 2 are 'ab ', the graphic is atom 3, and 'cd' follows as 4 and 5.
  const { x } = line.getAtomBounds(3);
  assert.deepEqual(
    [line.totalAscent, line.ascent < 40, line.getAtomGraphic(3), line.hasGraphicElement],
    [40, true, graphic, true],
  );
  // Turned by 90 degrees, the distance along the line becomes y, and the 40 pixels above the
  // baseline become x.
  assert.deepEqual([graphic.parent?.x, graphic.parent?.y, graphic.parent?.rotation], [40, x, 90]);
  assert.deepEqual([line.width, line.height].map(Math.round), [line.totalHeight, line.textWidth].map(Math.round));
  assert.equal(line.getAtomIndexAtPoint(5, x + 1), 3);
  // The group's mirror gets a region for each of the three children, and the graphic adds one for
  // its own mirror.
  assert.deepEqual(
    Array.from(line._mirrorRegions, (region) => region?.element),
    [block.content, block.content, elements[1], block.content],
  );
  const region = line.getMirrorRegion(mirror)?.bounds;
  assert.deepEqual([region?.y, region?.height, region?.right], [x, 30, 40]);

  assert.throws(() => line.getAtomBounds(6), { name: 'RangeError', id: 2006 });
  assert.throws(() => (line.tabIndex = 1), { id: 2181 });
  assert.equal(line.tabIndex, -1);
  assert.equal(line.getBaselinePosition('ideographicCenter'), (line.descent - line.ascent) / 2);
  line.validity = 'static';
  assert.throws(() => line.getAtomBounds(0), { message: 'TODO' });
  assert.deepEqual([line.dump(), line.textBlock], [null, null]);
});
