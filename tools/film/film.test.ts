/*
 * Checks the made game film against the drawings it comes from, as data and without drawing
 * pixels. The drawings are first merged into the shared `art`, which the tests then read. The last
 * test parses the film's bytes and starts from the symbols that have a linkage; `compare` turns
 * each frame of a drawing and of its clip into lists of text lines and goes down into nested
 * clips. One set of visited symbols serves the whole walk.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import 'all-classes';
import drawnFilm from 'drawn-film';
import films from 'made-films';
import { faults } from '../../assets/film/check';
import { film as art, type FilmSymbol, type Standing, standing } from '../../assets/film/format';
import { defineSymbols } from '../../src/game/symbols/symbols';
import type { Matrix } from '../../src/playerglobal/geom/Matrix';
import { startCodec } from '../../src/playerglobal/native/codec/startCodec';
import { SWF } from '../../src/playerglobal/native/format/swf/SWF';
import type { SWFTimelineContainer } from '../../src/playerglobal/native/format/swf/SWFTimelineContainer';
import { TagDefineEditText } from '../../src/playerglobal/native/format/swf/tags/TagDefineEditText';
import { TagDefineShape3 } from '../../src/playerglobal/native/format/swf/tags/TagDefineShape3';
import { TagDefineSound } from '../../src/playerglobal/native/format/swf/tags/TagDefineSound';
import { TagDefineSprite } from '../../src/playerglobal/native/format/swf/tags/TagDefineSprite';
import { ByteArray } from '../../src/playerglobal/utils/ByteArray';
import { matrixOf } from './values';

Object.assign(art, drawnFilm);

test('the drawings include all symbols, labels and children that the game needs', () => {
  assert.deepEqual(faults(), []);
  defineSymbols(); // throws an error if required.json names a class that the game lacks
});

/**
 * A missing name becomes empty text whether it is null or undefined, so an unnamed child gives the
 * same line from a tag as from a drawing.
 */
const line = (depth: number, name: string | null | undefined, matrix: Matrix | null, kind: string): string =>
  `${depth} ${name ?? ''} ${matrix} ${kind}`;
const drawn = ({ depth, name, at, art, text }: Standing): string =>
  line(depth, name, matrixOf(at), art ? 'shape' : text ? `text ${text.first}` : 'clip');

/** Compares each frame of a symbol with that of the clip made from it, and does the same with all clips inside. */
function compare(symbol: FilmSymbol, clip: SWFTimelineContainer, seen: Set<FilmSymbol>): void {
  // The symbol is marked before the descent, so a clip that is placed many times is compared once
  // and a repeated symbol ends the recursion.
  if (seen.has(symbol)) return;
  seen.add(symbol);
  const { name, frames, labels, sounds = {} } = symbol;
  assert.equal(clip._frames.length, frames, `${name}: frames`);
  assert.deepEqual(Object.fromEntries(clip.frameIndexes), labels, `${name}: labels`);
  clip._frames.forEach((frame, i) => {
    const where = `${name}, frame ${i + 1}`;
    const expected = standing(symbol, i + 1);
    const made = frame.getObjectsSortedByDepth().map(({ depth, nameTag, matrixTag, characterId }) => {
      const tag = clip.getDefinitionTag(characterId);
      const inner = expected.find((child) => child.depth === depth);
      // Children are paired by depth. A clip with nothing drawn at its depth isn't entered; the
      // lists compared below then differ.
      if (tag instanceof TagDefineSprite && inner?.clip) compare(art.symbols[inner.clip]!, tag, seen);
      const kind =
        tag instanceof TagDefineShape3
          ? 'shape'
          : tag instanceof TagDefineEditText
            ? `text ${tag.initialText}`
            : 'clip';
      return line(depth, nameTag?.instanceName, matrixTag?.matrix ?? null, kind);
    });
    assert.deepEqual(made, expected.map(drawn), where);
    // Sounds are keyed by frame numbers from 1: a sound under 3 is expected at index 2.
    assert.equal(frame.sounds?.length ?? 0, i + 1 in sounds ? 1 : 0, `${where}: sounds`);
  });
}

test('each frame of the finished film shows what was drawn for it', async () => {
  await startCodec();
  const [made] = films;
  assert.ok(made);
  assert.ok(made.bytes.length < 1_300_000, `the game starts late, as its film has ${made.bytes.length} bytes`);
  const film = new SWF(new ByteArray().__fromArrayBuffer(made.bytes.slice()), made.path);
  const seen = new Set<FilmSymbol>();
  for (const symbol of Object.values(art.symbols)) {
    // Symbols without a linkage can't be looked up by name here; they are compared only where a
    // linked clip contains them.
    if (!symbol.linkage) continue;
    const id = film.getSWFSymbol(symbol.linkage)?.tagId;
    assert.ok(id !== undefined, `${symbol.linkage} is missing`);
    const tag = film.getDefinitionTag(id);
    if (symbol.sound) assert.ok(tag instanceof TagDefineSound);
    else compare(symbol, tag as TagDefineSprite | SWF, seen);
  }
  const sounds = film._tags.filter((tag) => tag instanceof TagDefineSound);
  const seconds = sounds.reduce((sum, { soundSampleCount }) => sum + soundSampleCount / 44100, 0);
  // Each second counts as 48000 * 4 = 192,000 bytes, so the limit is reached at about 208 seconds
  // for all sounds together.
  assert.ok(seconds * 48000 * 4 < 40e6, `${seconds} seconds of sound take too much of a phone's memory`);
  for (const key of Object.keys(made.fonts)) {
    // Takes apart keys such as `x/embedded|regular::hash|12|Name`. The bar before `::` is skipped,
    // and the id must lead to a font tag with the same name.
    const [, hash, id, name] = /::(.*)\|(.*)\|(.*)$/.exec(key) ?? [];
    const tag = film.getDefinitionTag(Number(id));
    assert.deepEqual([hash, tag && 'fontName' in tag && tag.fontName], [made.hash, name]);
  }
});
