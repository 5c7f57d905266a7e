/*
 * Checks reduced fonts by loading them into the codec module, the same way as whole ones, and
 * comparing what it reads for sample letters. Each test awaits the codec first, because `open`
 * writes to the module's memory.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { FONTS } from '../../assets/film/fonts';
import { ASM } from '../../src/playerglobal/native/codec/ASM';
import { ModuleCPP } from '../../src/playerglobal/native/codec/ModuleCPP';
import { startCodec } from '../../src/playerglobal/native/codec/startCodec';
import { subset } from './subset';

function open(file: Uint8Array) {
  const block = ASM.getBuffer(file.length, 2);
  ModuleCPP.HEAPU8.set(file, block);
  const font = new ModuleCPP.CPPFont('');
  font.load(block);
  return font;
}

test('a font that was reduced by `subset` has the same glyphs and kerning as the whole one', async () => {
  await startCodec();
  const { file } = FONTS.body;
  const [whole, cut] = [open(file), open(await subset(file))];
  const letters = [...'AVToLY,.-19’éŁżẸỹơß€'].map((letter) => letter.charCodeAt(0));
  const kerning = (font: typeof whole) =>
    letters.map((left) =>
      letters.map((right) => font.kernAdvance(font.getGlyph(left).index, font.getGlyph(right).index)),
    );
  // Glyph indices may differ between the two files, so they are set to 0 here, while `kerning`
  // looks up each font's own.
  const shapes = (font: typeof whole) => letters.map((letter) => ({ ...font.getGlyph(letter), index: 0 }));
  // Without this, a letter that both fonts lack would count as equal.
  assert.ok(shapes(cut).every(({ found }) => found));
  assert.deepEqual(shapes(cut), shapes(whole));
  assert.deepEqual(kerning(cut), kerning(whole));
});

test('the title font has the same glyphs for small letters and capitals', async () => {
  await startCodec();
  const title = open(await subset(FONTS.title.file));
  const glyphs = (text: string) => [...text].map((letter) => title.getGlyph(letter.charCodeAt(0)));
  assert.ok(glyphs('AzÉ').every(({ found }) => found));
  // The index is kept in this comparison, so both cases must lead to the very same glyph.
  assert.deepEqual(glyphs('azé, 7!'), glyphs('AZÉ, 7!'));
});
