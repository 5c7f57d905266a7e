/*
 * Draws a static text to a test screen with and without a filter, and compares all pixels. The
 * filter changes no colours but sends the text through a bitmap, so a difference means that this
 * bitmap was too small or misplaced.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import lilita from '@expo-google-fonts/lilita-one/400Regular/LilitaOne_400Regular.ttf';
import { film } from '../../../../tools/testing/fakes/timelines';
import { Screen } from '../../../../tools/testing/screen';
import type { Sprite } from '../../display/Sprite';
import { BlurFilter } from '../../filters/BlurFilter';
import { startCodec } from '../codec/startCodec';
import { SWFGlyphEntry } from '../format/swf/data/SWFGlyphEntry';
import { SWFTextRecord, TextStyle } from '../format/swf/data/SWFTextRecord';
import { TagDefineFont3 } from '../format/swf/tags/TagDefineFont3';
import { TagDefineText } from '../format/swf/tags/TagDefineText';
import { addFont } from '../text/loadFonts';
import { FilmStaticText } from './FilmStaticText';

await startCodec();
addFont('device|regular::Segoe UI Regular', lilita);

test('a filter cuts nothing off letters that extend beyond the bounds in the film', () => {
  // the first letter extends beyond the bounds to the left, the second one to the top
  const codeTable = [...'j\u00c5'].map((letter) => letter.charCodeAt(0));
  const font = Object.assign(new TagDefineFont3(), { characterId: 1, fontName: 'Small', codeTable });
  const glyphEntries = codeTable.map((_, index) => Object.assign(new SWFGlyphEntry(), { index, advance: 20 }));
  const place = { styles: TextStyle.X_OFFSET, xOffset: 20, yOffset: 60 };
  const record = Object.assign(new SWFTextRecord(), { fontId: 1, textHeight: 40, glyphEntries, ...place });
  const tag = Object.assign(new TagDefineText(), { characterId: 2, records: [record] });
  // In pixels, the bounds reach from 20 to 60 across and only from 55 to 60 down. The letters are
  // 40 high, with their origin at (20, 60), so they rise far above the upper edge.
  tag.textBounds.__setTwips(400, 1200, 1100, 1200);
  const text = new FilmStaticText();
  text.constructFromTag(film([font, tag], [[]]).getDefinitionTag(2));
  const screen = new Screen(100);
  (screen.stage as unknown as Sprite).addChild(text);
  const draw = () => {
    screen.draw();
    return screen.read();
  };
  const whole = draw();
  // Two empty pictures would be equal too, so this makes sure that the black letters were drawn.
  assert.ok(whole.some((value) => !value));
  text.filters = [new BlurFilter(0, 0)]; // blurs nothing, but draws the text through a bitmap
  assert.deepEqual(draw(), whole);
});
