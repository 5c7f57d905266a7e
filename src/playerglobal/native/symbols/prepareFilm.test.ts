/*
 * Checks how a film is prepared: how the work is spread over frames of the page, and what callers
 * are told on success, on failure and on repeated requests. `prepare` builds a film from tags and
 * turns both callbacks into one promise, while a listener copies the progress into `processed`.
 * The mocked frame request stores that value in `waits`, which shows after how many parts a
 * preparation paused.
 */
import assert from 'node:assert/strict';
import { before, beforeEach, mock, test } from 'node:test';
import { film } from '../../../../tools/testing/fakes/timelines';
import { clock } from '../../../kernel/asc';
import { BitmapData } from '../../display/BitmapData';
import { PNGEncoderOptions } from '../../display/encoderOptions';
import { ByteArray } from '../../utils/ByteArray';
import { startCodec } from '../codec/startCodec';
import type { SWFProgressEvent } from '../format/swf/events/SWFProgressEvent';
import { TagDefineBitsJPEG2 } from '../format/swf/tags/TagDefineBitsJPEG2';
import { TagDefineBitsLossless } from '../format/swf/tags/TagDefineBitsLossless';
import { TagDefineSound } from '../format/swf/tags/TagDefineSound';
import { current } from '../now';
import { prepareFilm } from './prepareFilm';

type Tag = Parameters<typeof film>[0][number];
/**
 * Ids start at 1 in each call. The tags share the objects in `values`, so a test that needs one
 * different picture must replace its property, not change the bytes.
 */
const many = <T extends Tag>(count: number, type: new () => T, values: Partial<T> = {}): T[] =>
  Array.from({ length: count }, (_, i) => Object.assign(new type(), { characterId: i + 1 }, values));

let processed = 0;
/** For each frame of the page for which a preparation has waited: the value of `processed` before it. */
const waits: number[] = [];
let bitmapData: ByteArray;
before(async () => {
  await startCodec();
  const picture = new BitmapData(1, 1);
  bitmapData = picture.encode(picture.rect, new PNGEncoderOptions())!;
});
beforeEach(() => {
  processed = 0;
  waits.length = 0;
  // Calls back at once, so a wait is recorded without any real delay.
  mock.method(clock, 'requestAnimationFrame', (callback: () => void) => {
    waits.push(processed);
    callback();
  });
});
/** Prepares a film. Resolves with "complete" or the reason of its failure. */
function prepare(tags: readonly Tag[], names = {}) {
  const swf = film(tags, [[]], names);
  swf.addEventListener('progress', (event) => {
    // The number is copied because the same event object is dispatched again with a higher count.
    processed = (event as SWFProgressEvent).processed;
  });
  const end = new Promise<string>((resolve) => prepareFilm(swf, () => resolve('complete'), resolve));
  return { swf, end };
}

test('at most 512 pictures are prepared in a frame; sounds and a second request need no further one', async () => {
  current.frame = 9; // otherwise the sounds would wait for a later frame of the stage
  const sounds = many(600, TagDefineSound);
  const pictures = many(1100, TagDefineBitsJPEG2, { bitmapData });
  const { swf, end } = prepare([...sounds, ...pictures]);
  const log: string[] = [];
  const again = (): void =>
    prepareFilm(
      swf,
      () => log.push('complete'),
      () => {},
    );
  again();
  // 600 sounds come first, then the pictures wait before those at index 512 and 1024: 600 + 512 =
  // 1112 and 600 + 1024 = 1624. The second request only added listeners to the running
  // preparation, so it completes with the first and nothing is counted twice.
  assert.deepEqual([await end, processed, waits, log], ['complete', 1700, [1112, 1624], ['complete']]);
  again();
  assert.deepEqual([log.length, waits.length], [2, 2], 'a prepared film is complete at once');
  // 400 pictures stay below the limit of 512, and an empty film has nothing to wait for, so
  // `waits` keeps its two entries.
  assert.equal(await prepare(many(400, TagDefineBitsLossless)).end, 'complete');
  assert.equal(await prepare([]).end, 'complete');
  assert.equal(waits.length, 2);
});

test('a film fails if one of its pictures fails', async () => {
  const pictures = many(3, TagDefineBitsJPEG2, { bitmapData });
  pictures[1]!.bitmapData = new ByteArray();
  const { swf, end } = prepare(pictures, { 2: 'film.Sky' });
  assert.equal(await end, `Can't decompress image (tagId = 2, symbol = "film.Sky").`);
  // Only the first picture was counted; the failure ends the preparation before the third.
  assert.equal(processed, 1);
  const later: string[] = [];
  prepareFilm(
    swf,
    () => {},
    (reason) => later.push(reason),
  );
  assert.deepEqual(later, ['']);
});

test('an unregistered film can not be prepared', () => {
  const swf = film([], [[]]);
  // Registration now fails, and `prepareFilm` reports this before it returns, so the test needs no
  // waiting.
  swf.unregister();
  const reasons: string[] = [];
  prepareFilm(
    swf,
    () => {},
    (reason) => reasons.push(reason),
  );
  assert.deepEqual(reasons, ['SWF was unregister while loading abc.js']);
});
