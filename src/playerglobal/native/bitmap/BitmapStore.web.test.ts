/*
 * Checks how bitmaps get, share and give up their GPU textures. Each test calls `startContext`
 * before it makes bitmaps, then looks at texture objects, at `__vramUsed`, or at colours that are
 * read back from a bitmap. Where a release depends on the passing of frames, the test moves on
 * with `nextFrame`.
 */
import assert from 'node:assert/strict';
import { cdp } from '../../../../tools/testing/driver';
import { testOnBothVersions } from '../../../../tools/testing/gl';
import { nextFrame, startContext } from '../../../../tools/testing/renderer';
import { BitmapData } from '../../display/BitmapData';
import { PNGEncoderOptions } from '../../display/encoderOptions';
import { Matrix } from '../../geom/Matrix';
import { Point } from '../../geom/Point';
import { startCodec } from '../codec/startCodec';
import { drawBitmap } from '../display/bitmapDrawing';
import { WTextureBase } from '../renderer3D/WTextureBase';
import { BitmapStore, createBuffer, reuseBitmap } from './BitmapStore';
import { FilmPicture, releaseIdlePictures } from './FilmPicture';

const RED = 0xffff0000;
const BLUE = 0xff0000ff;

/** Draws the bitmap into another one, and returns the color of its first pixel there. */
function seen(b: BitmapStore): number {
  const target = new BitmapData(1, 1, true, 0);
  drawBitmap(target, b, null);
  const color = target.getPixel32(0, 0);
  target.dispose();
  return color;
}

testOnBothVersions('temporary bitmaps reuse the texture of the last one, also within a frame', () => {
  startContext();
  const first = createBuffer(100, 60);
  first.__fill(RED);
  assert.equal(seen(first), RED);
  const texture = first._texture;
  first.dispose();
  // Disposing twice must count once. If the texture were handed back twice, both buffers made next
  // could receive it.
  first.dispose();
  const [again, other] = [createBuffer(120, 40, false), createBuffer(120, 40)];
  // The reused texture last held red, so it has to be cleared: the buffer made with `false` starts
  // as opaque black, the other one as transparent.
  assert.deepEqual([seen(again), seen(other)], [0xff000000, 0]);
  assert.deepEqual([again._texture === texture, other._texture === texture], [true, false]);
});

testOnBothVersions('textures fit their bitmaps closely, and have spare room once the size has changed', () => {
  startContext();
  const draw = (old: BitmapStore | null, side: number) => reuseBitmap(old, side, side);
  const side = (b: BitmapStore) => b.__getTexture()?.__width;
  const first = draw(null, 130);
  assert.deepEqual([side(new BitmapData(130, 1)), side(first)], [144, 144]);
  const second = draw(first, 150);
  // 150 no longer fits into 144, so a texture with room to spare is made, 256 wide. 250 still fits
  // into that, so the same bitmap comes back.
  assert.deepEqual([side(second), draw(second, 250) === second], [256, true]);
});

testOnBothVersions("a film's pictures release their textures while nothing uses them, and restore them", async () => {
  startContext();
  await startCodec();
  const file = new BitmapData(2, 2, true, BLUE).encode(null, new PNGEncoderOptions())!;
  const stored = new FilmPicture(2, 2).__fromPixels(new Uint8Array(16).fill(255), 2, 2);
  const encoded = new FilmPicture(2, 2).__fromEncoded(file, null);
  for (const [picture, color] of [
    [stored, 0xffffffff],
    [encoded, BLUE],
  ] as const)
    for (let i = 0; i < 2; i++) {
      assert.equal(seen(picture), color);
      releaseIdlePictures();
      // The picture was drawn in this frame, so it isn't idle yet and keeps its texture. The
      // second pass starts without one, which shows that it is made again.
      assert.ok(picture._texture);
      nextFrame(1000);
      releaseIdlePictures();
      assert.equal(picture._texture, null);
    }
});

testOnBothVersions('a bitmap shares the picture that it shows until it is changed, and so do its clones', () => {
  startContext();
  const picture = new BitmapStore(2, 2).__fill(BLUE);
  const copy = BitmapData.__showing(picture);
  const second = copy.clone();
  assert.deepEqual([copy._source, second._source, copy.getPixel32(1, 1)], [picture, picture, BLUE]);
  second.setPixel32(0, 0, RED);
  copy.fillRect(copy.rect, RED);
  // Writing one pixel of `second` must carry over its others, so (1, 1) is still blue, and neither
  // change may reach `picture`.
  assert.deepEqual([seen(copy), seen(second), second.getPixel32(1, 1), seen(picture)], [RED, RED, BLUE, BLUE]);
  const third = copy.clone();
  copy.fillRect(copy.rect, 0);
  assert.equal(seen(third), RED, 'a change of the original leaves its clone alone');
});

testOnBothVersions("a new clone of a film's picture can be scrolled, copied or drawn onto itself", () => {
  startContext();
  const picture = new BitmapData(4, 1, true, 0);
  picture.setPixel32(0, 0, RED);
  picture.setPixel32(1, 0, BLUE);
  const changes: ((b: BitmapData) => void)[] = [
    (b) => b.scroll(1, 0),
    (b) => b.copyPixels(b, b.rect, new Point(1, 0)),
    (b) => b.draw(b, new Matrix(1, 0, 0, 1, 1, 0)),
  ];
  for (const change of changes) {
    const copy = BitmapData.__showing(picture);
    change(copy);
    // The row starts as red, blue, 0, 0 and moves right by one, while the first pixel keeps its
    // red. If pixels were read after they were overwritten, red would spread along the row.
    assert.deepEqual([...copy.getVector(copy.rect)], [RED, RED, BLUE, 0], String(change));
  }
});

testOnBothVersions('disposed bitmaps free their GPU memory, and dropped ones can be garbage collected', async () => {
  startContext();
  const made: WeakRef<object>[] = [];
  const round = (isDisposed: boolean) => {
    for (let i = 0; i < 3; i++) {
      const b = new BitmapData(30, 30, false, RED);
      b.setPixel(5, 5, BLUE);
      b.copyPixels(b, b.rect, b.rect.topLeft);
      assert.equal(b.getPixel(5, 5), 0xff);
      if (isDisposed) b.dispose();
      else made.push(new WeakRef(b), new WeakRef(b._texture?.__textureID as object));
    }
    nextFrame();
  };
  round(true);
  round(true);
  // Measured after two rounds, so that memory which is allocated once and then kept doesn't count
  // as a leak.
  const before = WTextureBase.__vramUsed;
  for (let i = 0; i < 5; i++) round(true);
  assert.equal(WTextureBase.__vramUsed, before);
  // bitmaps that were dropped without `dispose` must not be referenced any more
  for (let i = 0; i < 3; i++) round(false);
  round(true);
  // A new `WeakRef` keeps its target alive until the current job ends, so the collection has to
  // wait for another task.
  await new Promise((resolve) => setTimeout(resolve));
  await cdp('HeapProfiler.collectGarbage');
  // Nine bitmaps were dropped with two references each, so at most 2 of 18 may survive.
  assert.ok(made.filter((ref) => ref.deref()).length <= 2);
});

testOnBothVersions('GPU memory of bitmaps that are dropped without `dispose` is freed before it runs out', async () => {
  startContext();
  const before = WTextureBase.__vramUsed;
  let most = before;
  // Runs until usage falls below the highest value so far, which means that something was freed,
  // or until it is 700 MB above the start, which fails the check below.
  while (WTextureBase.__vramUsed >= most && most < before + 700 * 2 ** 20) {
    most = WTextureBase.__vramUsed;
    new BitmapData(1024, 1024).__getTexture();
    nextFrame();
    await new Promise((resolve) => setTimeout(resolve));
  }
  assert.ok(most < before + 500 * 2 ** 20, `${most >> 20} MB`);
});
