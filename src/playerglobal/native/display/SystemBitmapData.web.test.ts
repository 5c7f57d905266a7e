/*
 * Checks how bitmaps get, share, lose and regain their GPU textures, from pooled buffers and
 * reused textures to the pictures of films and garbage collection. Each test calls startContext
 * first, and those that encode a PNG also wait for startCodec. Results are mostly read through
 * seen, which draws the bitmap elsewhere, so that what the GPU shows is compared and not just
 * local pixels. The film tests depend on a fake timeline container that is registered once, when
 * the module loads, and records bitmaps in the shared array active.
 */
import assert from 'node:assert/strict';
import { cdp } from '../../../../tools/testing/driver';
import { testOnBothVersions } from '../../../../tools/testing/gl';
import { nextFrame, startContext } from '../../../../tools/testing/renderer';
import { BitmapData } from '../../display/BitmapData';
import { PNGEncoderOptions } from '../../display/encoderOptions';
import { Matrix } from '../../geom/Matrix';
import { Point } from '../../geom/Point';
import type { ByteArray } from '../../utils/ByteArray';
import type { BitmapStore } from '../bitmap/BitmapStore';
import { startCodec } from '../codec/startCodec';
import type { SWFTimelineContainer } from '../format/swf/SWFTimelineContainer';
import { BitmapKind, reuseBitmap } from '../renderer/bitmaps';
import { WTextureBase } from '../renderer3D/WTextureBase';
import { addTimelineContainer } from '../stage/frameLists';
import { SystemBitmapData } from './SystemBitmapData';

const RED = 0xffff0000;
const BLUE = 0xff0000ff;

/** Draws the bitmap into another one, and returns the color of its first pixel there. */
function seen(b: BitmapData): number {
  const target = new BitmapData(1, 1, true, 0);
  target.draw(b);
  const color = target.getPixel32(0, 0);
  target.dispose();
  return color;
}

testOnBothVersions('temporary buffers are reused, and freed after a while', () => {
  startContext();
  // The buffer is larger than requested, 128 by 64 pixels, while _systemWidth and _systemHeight
  // keep the requested 100 by 60.
  const buffer = SystemBitmapData.__popBuffer(100, 60, true);
  assert.deepEqual(
    [buffer._type, buffer.width, buffer.height, buffer._systemWidth, buffer._systemHeight],
    [BitmapKind.BUFFER, 128, 64, 100, 60],
  );
  buffer.setPixel32(0, 0, RED);
  assert.equal(seen(buffer), RED);
  buffer.dispose();
  // A second dispose must not offer the buffer for reuse twice. Otherwise the two requests for 120
  // by 40 pixels below would both get this same buffer while the first is still in use.
  buffer.dispose();
  // 120 by 40 pixels fit into the free buffer of 128 by 64. Its old red pixel must be gone, and as
  // the new request is opaque, the empty buffer shows as black with full alpha.
  const again = SystemBitmapData.__popBuffer(120, 40, false);
  assert.deepEqual(
    [again === buffer, again._systemWidth, again.transparent, seen(again)],
    [true, 120, false, 0xff000000],
  );
  assert.notEqual(SystemBitmapData.__popBuffer(120, 40, false), again);
  again.dispose();
  // Right after its disposal the buffer survives a cleanup, because it may soon be needed again.
  // It becomes invalid once it has stayed unused for long enough.
  SystemBitmapData.__clearUnused();
  assert.equal(again._invalid, false);
  nextFrame(1000);
  SystemBitmapData.__clearUnused();
  assert.equal(again._invalid, true);
});

testOnBothVersions('textures fit their bitmaps closely, and have spare room once the size has changed', () => {
  startContext();
  const draw = (old: BitmapStore | null, side: number) => reuseBitmap(old, BitmapKind.VECTOR, side, side);
  const side = (b: BitmapStore) => b.__getTexture()?.__width;
  // A side of 130 gets a texture 144 wide. 150 no longer fits, so the replacement has a texture
  // 256 wide, and 250 then fits into that without another bitmap.
  const first = draw(null, 130);
  assert.deepEqual([side(new BitmapData(130, 1)), side(first)], [144, 144]);
  const second = draw(first, 150);
  assert.deepEqual([side(second), draw(second, 250) === second], [256, true]);
});

const active: unknown[] = [];
/**
 * Claims to own any bitmap it is asked about, and notes each one that is reported to it as active.
 */
const film = { __hasBitmapData: () => true, __addActiveBitmapData: (b: unknown) => active.push(b) };
addTimelineContainer(film as unknown as SWFTimelineContainer);
testOnBothVersions("a film's pictures restore released textures, and share their pixels with clones", async () => {
  startContext();
  await startCodec();
  active.length = 0;
  const stored = new SystemBitmapData(BitmapKind.SWF, 2, 2, true, 0);
  // Filling the bytes with 255 makes each pixel opaque white, whatever the order of the channels.
  stored.__beginModifyPixels().fill(255);
  stored.__endModifyPixels();
  const source = new BitmapData(2, 2, true, BLUE);
  const encoded = new SystemBitmapData(BitmapKind.SWF, 2, 2, true, 0, false);
  encoded.__fromEncoded(source.encode(null, new PNGEncoderOptions()) as ByteArray, null);
  for (const [picture, color] of [
    [stored, 0xffffffff],
    [encoded, BLUE],
  ] as const) {
    active.length = 0;
    // Disposing a film's picture must not lose it, since it is drawn with its old colour right
    // afterwards.
    picture.dispose();
    // Each round draws the picture, which needs a texture, and then releases that texture. The
    // second round shows that a texture can be restored more than once, and the film is told each
    // time, hence two entries in active.
    for (let i = 0; i < 2; i++) {
      assert.equal(seen(picture), color);
      nextFrame();
      picture.__gc(60);
      assert.equal(picture._texture, null);
      nextFrame(3);
    }
    assert.deepEqual(active, [picture, picture]);
    assert.equal(picture._idleFramesMax, 3, 'a texture that is soon needed again is kept longer next time');

    const copy = picture.clone();
    // A clone of a clone refers to the film's picture itself and not to the clone in between, so
    // changing copy can't affect second.
    const second = copy.clone();
    assert.deepEqual([copy._source, second._source, copy.getPixel32(1, 1)], [picture, picture, color]);
    // Writing one pixel must first give the clone its own copy of the others: pixel (1, 1) keeps
    // the old colour, and so does the film's picture.
    second.setPixel32(0, 0, RED);
    copy.fillRect(copy.rect, RED);
    assert.deepEqual([seen(copy), seen(second), second.getPixel32(1, 1), seen(picture)], [RED, RED, color, color]);
    const third = copy.clone();
    copy.fillRect(copy.rect, 0);
    assert.equal(seen(third), RED, 'a change of the original leaves its clone alone');
  }
});

testOnBothVersions("what is drawn onto a film's picture outlasts the release of its texture", async () => {
  startContext();
  await startCodec();
  const source = new BitmapData(2, 2, true, BLUE);
  const file = source.encode(null, new PNGEncoderOptions()) as ByteArray;
  // Three ways to change a picture: a single pixel, a filled rectangle and a drawing. After each
  // of them the encoded file no longer matches the picture, so restoring the texture from the file
  // would bring back blue.
  const changes: ((b: BitmapData) => void)[] = [
    (b) => b.setPixel32(0, 0, RED),
    (b) => b.fillRect(b.rect, RED),
    (b) => b.draw(new BitmapData(1, 1, true, RED)),
  ];
  for (const change of changes) {
    const picture = new SystemBitmapData(BitmapKind.SWF, 2, 2, true, 0, false);
    picture.__fromEncoded(file, null);
    assert.equal(seen(picture), BLUE);
    change(picture);
    for (let i = 0; i < 2; i++) {
      assert.equal(seen(picture), RED, `${change}, ${i}`);
      nextFrame();
      picture.__gc(60);
    }
  }
});

testOnBothVersions("a new clone of a film's picture can be scrolled, copied or drawn onto itself", () => {
  startContext();
  const picture = new SystemBitmapData(BitmapKind.SWF, 4, 1, true, 0);
  picture.setPixel32(0, 0, RED);
  // The row is red, blue, empty, empty. Moved right by one pixel it becomes red, red, blue, empty,
  // as the first pixel isn't overwritten. If pixels were read after they had changed, red would
  // spread further.
  picture.setPixel32(1, 0, BLUE);
  const changes: ((b: BitmapData) => void)[] = [
    (b) => b.scroll(1, 0),
    (b) => b.copyPixels(b, b.rect, new Point(1, 0)),
    (b) => b.draw(b, new Matrix(1, 0, 0, 1, 1, 0)),
  ];
  for (const change of changes) {
    const copy = picture.clone();
    change(copy);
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
  // Two rounds come before the measurement, so that memory which is kept for reuse is already
  // counted in before.
  round(true);
  round(true);
  const before = WTextureBase.__vramUsed;
  for (let i = 0; i < 5; i++) round(true);
  assert.equal(WTextureBase.__vramUsed, before);
  // bitmaps that were dropped without `dispose` must not be referenced any more
  for (let i = 0; i < 3; i++) round(false);
  round(true);
  // The target of a new WeakRef stays alive until the current job ends, so the collection must
  // wait for a later one. Of the 18 references, made by three rounds of three bitmaps with two
  // each, at most two may survive.
  await new Promise((resolve) => setTimeout(resolve));
  await cdp('HeapProfiler.collectGarbage');
  assert.ok(made.filter((ref) => ref.deref()).length <= 2);
});

testOnBothVersions('GPU memory of bitmaps that are dropped without `dispose` is freed before it runs out', async () => {
  startContext();
  const before = WTextureBase.__vramUsed;
  let most = before;
  // Runs until the used memory falls below its last peak, which means that something was freed, or
  // until it has grown by 700 MB. The peak must stay less than 500 MB above the start.
  while (WTextureBase.__vramUsed >= most && most < before + 700 * 2 ** 20) {
    most = WTextureBase.__vramUsed;
    new BitmapData(1024, 1024).__getTexture();
    nextFrame();
    // Collected objects can't be noticed while a job is running, so each step gives the browser a
    // pause.
    await new Promise((resolve) => setTimeout(resolve));
  }
  assert.ok(most < before + 500 * 2 ** 20, `${most >> 20} MB`);
});

testOnBothVersions('reading a pixel of the glyph atlas throws an error', () => {
  startContext();
  // This kind of bitmap has no local pixels to read, but it can still be drawn, and is empty at
  // first.
  const atlas = new SystemBitmapData(BitmapKind.CPP_BUFFER, 64, 64, true, 0);
  assert.throws(() => atlas.getPixel(0, 0), { message: "This type of buffer doesn't support local pixels" });
  assert.equal(seen(atlas), 0);
});
