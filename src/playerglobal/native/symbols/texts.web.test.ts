import assert from 'node:assert/strict';
import { test } from 'node:test';
import lilita from '@expo-google-fonts/lilita-one/400Regular/LilitaOne_400Regular.ttf';
import { film } from '../../../../tools/testing/fakes/timelines';
import { Screen } from '../../../../tools/testing/screen';
import type { Sprite } from '../../display/Sprite';
import { GlowFilter } from '../../filters/GlowFilter';
import { startCodec } from '../codec/startCodec';
import { SWFGlyphEntry } from '../format/swf/data/SWFGlyphEntry';
import { SWFTextRecord } from '../format/swf/data/SWFTextRecord';
import { TagDefineFont3 } from '../format/swf/tags/TagDefineFont3';
import { TagDefineText } from '../format/swf/tags/TagDefineText';
import { addFont } from '../text/loadFonts';
import { StaticText } from './StaticText';

await startCodec();
addFont('device|regular::Segoe UI Regular', lilita);

test('letters that are larger than those of the film are whole also behind a filter', () => {
  const font = Object.assign(new TagDefineFont3(), { characterId: 1, fontName: 'Small', codeTable: [65] });
  const glyphEntries = [Object.assign(new SWFGlyphEntry(), { advance: 20 })];
  const record = Object.assign(new SWFTextRecord(), { fontId: 1, textHeight: 40, yOffset: 60, glyphEntries });
  const tag = Object.assign(new TagDefineText(), { characterId: 2, records: [record] });
  tag.textBounds.__setTwips(0, 400, 1100, 1200);
  const text = new StaticText();
  text.constructFromTag(film([font, tag], [[]]).getDefinitionTag(2));
  const screen = new Screen(100);
  (screen.stage as unknown as Sprite).addChild(text);
  const getTop = () => {
    screen.draw();
    return screen.read().findIndex((value) => value < 200);
  };
  const top = getTop();
  assert.ok(top > 0);
  text.filters = [new GlowFilter(0, 1, 4, 4, 9)];
  assert.ok(getTop() < top);
});
