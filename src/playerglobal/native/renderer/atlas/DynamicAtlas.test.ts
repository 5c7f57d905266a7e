/*
 * Checks the packing schemes through the entries they hand out: where a place lies, who owns it
 * and when it is lost. The tests move `current.frame` by hand, because entries store it when
 * assigned or refreshed and expiry is measured against it. Places expire only when a request finds
 * no room, so those tests fill the atlas first, then advance the frame and ask again. Their
 * numbers rely on an idle time of 48 frames.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { current } from '../../now';
import type { DynamicAtlasEntry } from './DynamicAtlasEntry';
import { DynamicAtlasEntryGroup } from './DynamicAtlasEntryGroup';
import { DynamicAtlasFixedScheme } from './DynamicAtlasFixedScheme';
import { DynamicAtlasFloatScheme } from './DynamicAtlasFloatScheme';

beforeEach(() => {
  current.frame = 0;
});
const at = (entry: DynamicAtlasEntry | null) => entry && [entry._posX, entry._posY];

test('a picture gets a place in the smallest free rectangle that fits', () => {
  const atlas = new DynamicAtlasFloatScheme(2048, 384);
  const sizes = [
    [100, 50],
    [100, 50],
    [50, 100],
  ] as const;
  // After the first place, the strip to its right (1948 × 2048) is smaller than the one below
  // (2048 × 1998), so the second place goes to x = 100.
  assert.deepEqual(
    sizes.map(([w, h], i) => at(atlas.selectPos(w, h, i, null))),
    [
      [0, 0],
      [100, 0],
      [200, 0],
    ],
  );
  assert.equal(atlas.selectPos(385, 1, 'too large', null), null);
});

test('when the atlas grows, places stay where they are, and there is room for new ones', () => {
  const atlas = new DynamicAtlasFloatScheme(100, 100);
  const first = atlas.selectPos(100, 100, 'first', null);
  assert.equal(atlas.selectPos(100, 100, 'second', null), null);
  atlas.grow(200);
  const next = ['second', 'third', 'fourth'].map((owner) => at(atlas.selectPos(100, 100, owner, null)));
  assert.deepEqual([at(first), ...next], [[0, 0], [0, 100], [0, 200], null]);
});

test('places never overlap while pictures are added and removed', () => {
  const atlas = new DynamicAtlasFloatScheme(512, 300);
  const held = new Map<number, { entry: DynamicAtlasEntry; width: number; height: number }>();
  let seed = 1;
  // The fixed seed makes each run repeat the same sizes and removals; the first width is 1 + 48271
  // % 120 = 32.
  const random = (n: number) => {
    seed = (Math.imul(seed, 48271) >>> 0) % 2147483647;
    return seed % n;
  };
  let refused = 0;
  for (let owner = 0; owner < 3000; owner++) {
    current.frame++;
    const width = 1 + random(120);
    const height = 1 + random(120);
    const entry = atlas.selectPos(width, height, owner, null);
    if (entry) held.set(owner, { entry, width, height });
    else refused++;
    for (const [o, { entry }] of held) {
      // `selectPos` may have expired this place just now, so ownership is checked before the entry
      // is used.
      if (!entry.verify(o)) held.delete(o);
      else if (random(100) < 3) {
        atlas.freePos(o, entry);
        held.delete(o);
      } else if (random(2)) entry.refresh(o);
    }
    const used = new Uint8Array(512 * 512);
    if (owner % 100) continue;
    for (const { entry, width, height } of held.values())
      for (let y = entry._posY; y < entry._posY + height; y++)
        for (let x = entry._posX; x < entry._posX + width; x++) {
          // An index past the array reads undefined, so a place reaching below the atlas fails
          // here too.
          assert.equal(used[512 * y + x], 0);
          used[512 * y + x] = 1;
        }
  }
  assert.ok(refused < 300, `${refused} refused`);
});

test('an owner keeps a place while using it, and `verify` tells when the place is lost', () => {
  const atlas = new DynamicAtlasFloatScheme(100, 100);
  const first = atlas.selectPos(100, 50, 'first', null)!;
  const second = atlas.selectPos(100, 50, 'second', null)!;
  // Exempts this place from the cleanup in frame 100, which would otherwise free both.
  second._undel = true;
  assert.equal(atlas.selectPos(90, 50, 'first', first), first);
  atlas.freePos('somebody else', first);
  current.frame = 47;
  assert.equal(atlas.selectPos(100, 50, 'third', null), null);
  assert.ok(first.verify('first'));
  current.frame = 100; // long enough after the last cleanup, which was in frame 47
  const third = atlas.selectPos(100, 50, 'third', null);
  assert.deepEqual(at(third), [0, 0]);
  // Freed entries return to a pool, so `first` may now be the same object as `third`; only the
  // owner tells them apart.
  assert.ok(!first.verify('first') && second.verify('second'));
  first.refresh('first'); // has no effect, because the place has a new owner
  atlas.freePos('first', first);
  assert.ok(third?.verify('third'));
});

test('when small places expire, their area can be used for a large one at once', () => {
  const atlas = new DynamicAtlasFloatScheme(100, 100);
  for (let i = 0; i < 16; i++) assert.ok(atlas.selectPos(25, 25, i, null));
  current.frame = 48;
  // The cleanup recomputes the free area as one 100 × 100 rectangle; the 16 freed squares alone
  // would be too small.
  assert.deepEqual(at(atlas.selectPos(100, 100, 'all', null)), [0, 0]);
});

test('a group hands out its cells in order, then those that were unused for the given number of frames', () => {
  const group = new DynamicAtlasEntryGroup(64, 0, 64, 4);
  const taken = Array.from({ length: 16 }, (_, i) => group.select(i, 60)!);
  assert.deepEqual(at(taken[5]!), [80, 16]);
  // In frame 59, -1 + 60 has passed but 0 + 60 hasn't, so only these two are freed. Cell 2 is
  // pushed before 5, so 5 is handed out first.
  for (const i of [5, 2]) taken[i]!._frame = -1;
  current.frame = 59;
  assert.deepEqual([group.select('a', 60), group.select('b', 60), group.select('c', 60)], [taken[5], taken[2], null]);
});

test('a fixed scheme gives the smallest cell that fits, and frees idle cells only when none is left', () => {
  // The blocks are 256 pixels wide, with cells of 128, 64, 32 and 16.
  const atlas = new DynamicAtlasFixedScheme(512, 2, [2, 4, 8, 16]);
  assert.deepEqual(
    [16, 17, 128, 129].map((side) => at(atlas.selectPos(side, side))),
    [[256, 256], [0, 256], [0, 0], null],
  );
  // Side 17 already took one of the 64 cells of size 32; these 63 fill the block.
  for (let i = 1; i < 64; i++) assert.ok(atlas.selectPos(20, i));
  current.frame = 47;
  assert.equal(atlas.selectPos(20, 'next'), null, 'no larger cell is used instead');
  current.frame = 48;
  assert.ok(atlas.selectPos(20, 'next'));
});
