/*
 * Checks fonts and texts that come from a film, from the tag to the object and the rasterised
 * letters. The tests build font and text tags by hand, and most register a real font file for the
 * film's font before they put a clip on the stage. Text is then checked through its public
 * properties, through the versions of the glyph atlases, or through the lines that
 * `stage.validate` returns. The atlases belong to the module and outlive a test, so they are
 * compared before and after a step.
 */
import assert from 'node:assert/strict';
import { before, test } from 'node:test';
import lilita from '@expo-google-fonts/lilita-one/400Regular/LilitaOne_400Regular.ttf';
import { film, label, place, remove, runFrames, square, startFrames } from '../../../../tools/testing/fakes/timelines';
import { define, type int } from '../../../kernel/asc';
import { Font } from '../../flash';
import { startCodec } from '../codec/startCodec';
import { SWFGlyphEntry } from '../format/swf/data/SWFGlyphEntry';
import { SWFTextRecord } from '../format/swf/data/SWFTextRecord';
import { EditTextFlag, EditTextFlag2, TagDefineEditText } from '../format/swf/tags/TagDefineEditText';
import { TagDefineFont3 } from '../format/swf/tags/TagDefineFont3';
import { TagDefineText2 } from '../format/swf/tags/TagDefineText2';
import { atlases } from '../text/FontAtlas';
import { addFont } from '../text/loadFonts';
import { DynamicText } from './DynamicText';
import { FilmMovieClip } from './FilmMovieClip';
import { FilmStaticText } from './FilmStaticText';
import { prepareFrame } from './prepareFrame';

const FONT = 1;
const TEXT = 2;
/**
 * The code table maps glyph indexes to letters: 0 is A, 1 is B and 2 is C. The static text below
 * refers to its letters by these indexes.
 */
const font = () =>
  Object.assign(new TagDefineFont3(), { characterId: FONT, fontName: 'Own', codeTable: [65, 66, 67], ascent: 16000 });
// Glyphs are rasterised in the memory of the codec module, so it must have started before a text
// is drawn.
before(startCodec);

test('an object of a font class describes the font that the film links to the class', () => {
  class Headline extends Font {
    static {
      define(this, 'symbols.texts::Headline');
    }
  }
  const swf = film([font()], [[]], { [FONT]: 'symbols.texts.Headline' });
  // The key contains the film's hash, so the film must exist before its font can be registered.
  addFont(`embedded|regular::${swf.hash}|${FONT}|Own`, lilita);
  assert.equal(new Headline().fontName, 'Own');
  assert.ok(Font.enumerateFonts().every((known) => known instanceof Font && !(known instanceof Headline)));
});

test('a text field has the text and format of its film, also when it is reused after changes', () => {
  const stage = startFrames();
  // Lengths in the tag are twips, 20 to a pixel. The font height of 370 is 18.5 pixels and is
  // reported as 19, while the margin of 50 is 2.5 pixels and is reported as 2. The top byte of the
  // colour is alpha, which `textColor` leaves out.
  const text = Object.assign(new TagDefineEditText(), {
    characterId: TEXT,
    flags1: EditTextFlag.READ_ONLY | EditTextFlag.MULTILINE,
    flags2: EditTextFlag2.NO_SELECT | EditTextFlag2.HTML,
    fontId: FONT,
    fontHeight: 18 * 20 + 10,
    textColor: 0x80ff0000,
    align: 2,
    leftMargin: 50,
    initialText: 'a <b>b</b>',
  });
  text.bounds.__setTwips(0, 2000, 0, 600);
  const swf = film([font(), text], [[place(1, TEXT, { instanceName: 'label' })], [remove(1)]]);
  addFont(`embedded|regular::${swf.hash}|${FONT}|Own`, lilita);
  const root = new FilmMovieClip() as FilmMovieClip & { label: DynamicText };
  root.constructFromTag(swf);
  // Without this, `runFrames` could move the clip on by itself, and the test needs to choose its
  // frames.
  root.stop();
  stage.addChild(root);
  const { label } = root;
  const look = () => {
    const { font: name, size, color, align, leftMargin } = label.defaultTextFormat;
    const { text: shown, width, height, type, selectable, multiline, textColor, numLines } = label;
    return {
      name,
      size,
      color,
      align,
      leftMargin,
      shown,
      width,
      height,
      type,
      selectable,
      multiline,
      textColor,
      numLines,
    };
  };
  assert.ok(label instanceof DynamicText);
  const first = look();
  assert.deepEqual(first, {
    ...{ name: 'Own', size: 19, color: 0xff0000, align: 'center', leftMargin: 2, shown: 'a b', width: 100, height: 30 },
    ...{ type: 'dynamic', selectable: false, multiline: true, textColor: 0xff0000, numLines: 1 },
  });
  // Character 2 is the bold "b". The whole text mixes bold and normal letters, so its common value
  // is null.
  assert.deepEqual([label.getTextFormat(2).bold, label.getTextFormat().bold], [true, null]);
  assert.ok(label.textWidth > 10);
  Object.assign(label, { text: 'new\nlines', width: 50, selectable: true, textColor: 1, border: true });
  // Frame 2 removes the text and frame 1 places it again, which is what makes the timeline reuse
  // the object.
  root.gotoAndStop(2);
  runFrames();
  root.gotoAndStop(1);
  // The identity matters: a newly created text would have the right look anyway, and the reset
  // would go untested.
  assert.equal(root.label, label);
  assert.deepEqual([look(), label.border], [first, false]);
});

test('the letters of a prepared frame are rasterised before it shows', () => {
  const stage = startFrames();
  const text = Object.assign(new TagDefineEditText(), { characterId: TEXT, fontId: FONT, fontHeight: 400 });
  text.initialText = 'ABC';
  text.bounds.__setTwips(0, 2000, 0, 600);
  const swf = film([font(), text], [[], [label('next'), place(1, TEXT, { scale: 2 })]]);
  addFont(`embedded|regular::${swf.hash}|${FONT}|Own`, lilita);
  const root = new FilmMovieClip();
  root.constructFromTag(swf);
  root.stop();
  stage.addChild(root);
  const drawn = (): int[] => atlases.map(({ bitmap }) => bitmap._version);
  const before = drawn();
  // Spreading goes through all steps of the preparation, so that it is complete before the
  // versions are read again.
  assert.ok([...prepareFrame(root, 'next')].length);
  const early = drawn();
  root.gotoAndStop('next');
  stage.validate();
  assert.notDeepEqual(early, before);
  // Showing the frame must upload nothing more. Glyphs prepared for another size than that of the
  // text at scale 2 would have to be rasterised again here, and would change a version.
  assert.deepEqual(drawn(), early);
});

test('a clip with a text has no content cache, which would blur the letters', () => {
  const texts = [TagDefineEditText, TagDefineText2].map((type) => Object.assign(new type(), { characterId: TEXT }));
  // The square is the counterexample: with it, the same clip does get a cache. So a null for the
  // two texts is due to the text, not to the number of children.
  for (const tag of [square(TEXT), ...texts]) {
    const stage = startFrames();
    const root = new FilmMovieClip();
    const shapes = Array.from({ length: 10 }, (_, i) => place(i + 2, 3));
    root.constructFromTag(film([square(3), tag], [[place(1, TEXT), ...shapes]]));
    stage.addChild(root);
    stage.validate();
    assert.equal(root.__internal._contentCache !== null, !texts.includes(tag as TagDefineText2), tag.constructor.name);
  }
});

test('the letters of static text are placed by its matrix, its offsets and the widths of the letters before', () => {
  const stage = startFrames();
  const record = (values: Partial<SWFTextRecord>, ...indexes: number[]) => {
    const glyphEntries = indexes.map((index) => Object.assign(new SWFGlyphEntry(), { index, advance: 10 }));
    return Object.assign(new SWFTextRecord(), { fontId: FONT, textHeight: 20, glyphEntries }, values);
  };
  const text = Object.assign(new TagDefineText2(), { characterId: TEXT });
  text.records = [
    record({ xOffset: 5, yOffset: 30 }, 0, 1),
    record({ xOffset: 5, yOffset: 30, textColor: 0x80ff0000 }, 2),
  ];
  text.textBounds.__setTwips(0, 2000, 0, 1000);
  text.textMatrix.__setTo(2, 0, 0, 2, 7, 9);
  const swf = film([font(), text], [[place(1, TEXT)]]);
  addFont(`embedded|regular::${swf.hash}|${FONT}|Own`, lilita);
  const root = new FilmMovieClip();
  root.constructFromTag(swf);
  stage.addChild(root);
  const shown = root.getChildAt(0)!;
  assert.ok(shown instanceof FilmStaticText);
  assert.deepEqual([shown.text, shown.width, shown.hitTestPoint(50, 40)], ['ABC', 100, true]);
  // Without a colour of its own, a record is opaque black. In 0x80ff0000 the top byte is alpha,
  // 128 of 255.
  assert.deepEqual(
    shown.__internal.__glyphs.map(({ format }) => [format.color, Math.round(format.alpha * 255)]),
    [
      [0, 255],
      [0, 255],
      [0xff0000, 128],
    ],
  );
  // A line splits into seven pieces before the position, two of them empty because of the leading
  // spaces. The next piece is x.
  const places = (stage.validate() ?? [])
    .filter((line) => line.startsWith('  at'))
    .map((line) => line.split(' ').slice(7));
  const [a = 0, b = 0, c = 0] = places.map(([x]) => Number(x));
  // The matrix doubles the advance of 10, so letters are 20 pixels apart, also across the two
  // records. The first starts at 2 * 5 + 7 = 17, and the others follow near 37 and 57. The
  // tolerance leaves room for the shapes of the letters.
  assert.ok(Math.abs(b - a - 20) < 3 && Math.abs(c - b - 20) < 3, String(places));
  assert.ok(a >= 17 && a < 20);
});
