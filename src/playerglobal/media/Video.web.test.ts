// Tests of the videos in films. They check the drawn pixels.
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { make } from '../../../tools/film/values';
import { FakeStage } from '../../../tools/testing/fakes/stage';
import { film, move, place } from '../../../tools/testing/fakes/timelines';
import { type Planes, vp6Frame, withAlpha } from '../../../tools/testing/vp6';
import { ColorTransform } from '../geom/ColorTransform';
import { BitmapStore } from '../native/bitmap/BitmapStore';
import { startCodec } from '../native/codec/startCodec';
import { TagVideoFrame } from '../native/format/swf/tags/media';
import { TagDefineVideoStream } from '../native/format/swf/tags/TagDefineVideoStream';
import { VideoDecoder } from '../native/media/VideoDecoder';
import { current } from '../native/now';
import { WebGLContext2D } from '../native/renderer/WebGLContext2D';
import { FilmMovieClip } from '../native/symbols/FilmMovieClip';
import { FilmVideo } from '../native/symbols/FilmVideo';
import { ByteArray } from '../utils/ByteArray';
import { Video } from './Video';

/**
 * The canvas is 64 pixels wide and high, the coded pictures 32.
 */
const SIZE = 64;
const SIDE = 32;
/**
 * Must be larger than any encoded frame, because each frame is copied into an array of at least
 * this length.
 */
const LONG = 1000;
/**
 * A picture of a single colour. Each chroma plane has a quarter as many values as luma, since its
 * resolution is halved in both directions. Chroma of 128 is neutral, so `flat(128)` is grey.
 */
const flat = (y: number, u = 128, v = 128): Planes => ({
  y: new Array(16).fill(y),
  u: new Array(4).fill(u),
  v: new Array(4).fill(v),
});
const RED = flat(81, 90, 240);
const GREEN = flat(145, 54, 34);
const BLUE = flat(41, 240, 110);
/**
 * Without `before` this is a key frame; with it, the frame builds on that picture and can't be
 * decoded alone.
 */
const frame = (now: Planes, before?: Planes) => vp6Frame(SIDE, SIDE, now, before);

let stage: FakeStage;
const ctx = new WebGLContext2D(document.createElement('canvas'));
ctx.configureBackBuffer(SIZE, SIZE);
ctx.atlas.level = 1;
async function start(codecId: number, data: readonly (Uint8Array | null)[]): Promise<FilmMovieClip> {
  await startCodec();
  stage = FakeStage.start();
  current.ctx = ctx;
  // The declared size differs from the coded 32 by 32 on purpose: the width of 24 cuts the picture
  // off, and the height of 99 goes beyond it.
  const stream = Object.assign(new TagDefineVideoStream(), { characterId: 7, width: 24, height: 99, codecId });
  const frames = data.flatMap((bytes, frameNum) => {
    // A `null` leaves a gap: the timeline still has a frame there, but the stream has no new
    // picture for it.
    if (!bytes) return [];
    const videoData = new ByteArray().__fromArrayBuffer(bytes as Uint8Array<ArrayBuffer>);
    return [make(TagVideoFrame, { streamId: 7, frameNum, videoData })];
  });
  // The ratio selects the video frame and counts from 0, while film frames count from 1. Film
  // frame 3 therefore asks for video frame 2.
  const shown = data.map((_, ratio) => [ratio ? move(1, { ratio }) : place(1, 7, { ratio, x: 8, y: 8 })]);
  const clip = new FilmMovieClip();
  clip.constructFromTag(film([stream, ...frames], shown));
  clip.stop();
  stage.addChild(clip);
  return clip;
}
/** Draws a frame and returns the colours at some points of the screen, each as [red, green, blue]. */
function colorsAt(...places: (readonly [x: number, y: number])[]): number[][] {
  stage.drawFrame(ctx);
  const copy = new BitmapStore(SIZE, SIZE);
  ctx.readPixels(copy);
  const pixels = copy.__allocPixels();
  // Four bytes per pixel, row by row: the point (20, 20) starts at byte 4 * (20 * 64 + 20) = 5200.
  // Alpha is left out.
  return places.map(([x, y]) => [...pixels.subarray(4 * (y * SIZE + x), 4 * (y * SIZE + x) + 3)]);
}
/**
 * Allows a difference below 3 per channel, as converting from YUV and blending both round.
 */
const areNear = (actual: number[][], wanted: number[][]) =>
  assert.ok(
    actual.flat().every((v, i) => Math.abs(v - wanted.flat()[i]!) < 3),
    `${JSON.stringify(actual)} is not ${JSON.stringify(wanted)}`,
  );

test('a timeline shows the frames of its video; only frames since the last key frame are decoded', async () => {
  const decoded: number[] = [];
  // Frames 0 and 5 are key frames, and frame 2 is a gap.
  const data = [frame(RED), frame(GREEN, RED), null, frame(BLUE, GREEN), frame(RED, BLUE), frame(GREEN)];
  data.push(frame(BLUE, GREEN), frame(RED, BLUE), frame(GREEN, RED), frame(BLUE, GREEN));
  const long = data.map((bytes, i) => {
    const padded = bytes && new Uint8Array(LONG + i); // the length identifies the frame
    padded?.set(bytes!);
    return padded;
  });
  const clip = await start(4, long);
  const { decode } = VideoDecoder.prototype;
  // Records which frames are decoded, then runs the real method. It is put back after the steps,
  // because the prototype is shared with the other tests.
  VideoDecoder.prototype.decode = function (bytes) {
    decoded.push(bytes.length - LONG);
    decode.call(this, bytes);
  };
  const video = clip.getChildAt(0) as Video;
  assert.ok(video instanceof FilmVideo);
  const inside = [20, 20] as const;
  // The video starts at (8, 8). Its region ends at x = 8 + 24 = 32 and its picture at y = 8 + 32 =
  // 40, so the points at 31 and 39 are red, and those at 33 and 41 show the white background.
  areNear(colorsAt([7, 20], inside, [31, 39], [33, 20], [20, 41]), [
    [255, 255, 255],
    [255, 0, 0],
    [255, 0, 0],
    [255, 255, 255],
    [255, 255, 255],
  ]);
  // Each step has a film frame, its colour and the video frames decoded for it. Film frame 3 falls
  // into the gap and shows video frame 1. Frame 6 starts at key frame 5 and skips 3 and 4. Going
  // back to 2 has to start over from key frame 0, and 9 from key frame 5.
  const steps: [number, number[], number[]][] = [
    [3, [0, 255, 0], [1]],
    [6, [0, 255, 0], [5]],
    [10, [0, 0, 255], [6, 7, 8, 9]],
    [10, [0, 0, 255], []],
    [2, [0, 255, 0], [0, 1]],
    [9, [0, 255, 0], [5, 6, 7, 8]],
  ];
  for (const [number, color, frames] of steps) {
    decoded.length = 0;
    clip.gotoAndStop(number);
    areNear(colorsAt(inside), [color]);
    assert.deepEqual([number, ...decoded], [number, ...frames]);
  }
  VideoDecoder.prototype.decode = decode;
  assert.deepEqual([video.videoWidth, video.videoHeight, video.width, video.height], [24, 99, 24, 99]);
  video.attachNetStream(null);
  areNear(colorsAt(inside), [[255, 255, 255]]);
});

test('a video is drawn with its own alpha channel and with its colour transform', async () => {
  const half = flat(128);
  const clip = await start(5, [withAlpha(frame(RED), frame(half))]);
  const place = [20, 20] as const;
  // Red at about half alpha over white leaves about 127 of green and blue.
  areNear(colorsAt(place), [[255, 127, 127]]);
  const video = clip.getChildAt(0) as Video;
  video.alpha = 0.5;
  // Both alphas multiply to about a quarter, so 255 * 0.75 = 191 of the white remains.
  areNear(colorsAt(place), [[255, 191, 191]]);
  // The multipliers of 0 and the offset of 255 turn every colour into blue. The alpha multiplier
  // of 1 also replaces the 0.5 set before, so the result is at half alpha again.
  video.transform.colorTransform = new ColorTransform(0, 0, 0, 1, 0, 0, 255);
  areNear(colorsAt(place), [[127, 127, 255]]);
});

test('a damaged frame does not stop a video, and only a video with a stream can be hit', async () => {
  // Keeps the first three bytes and overwrites the rest.
  const damaged = frame(BLUE, RED).fill(255, 3);
  const clip = await start(4, [frame(RED), damaged, frame(GREEN)]);
  const at = [20, 20] as const;
  colorsAt(at);
  clip.gotoAndStop(2);
  // Only has to return without throwing; the colour of the damaged frame isn't checked.
  colorsAt(at);
  clip.gotoAndStop(3);
  // The third frame is a key frame, so it doesn't depend on the damaged one.
  areNear(colorsAt(at), [[0, 255, 0]]);
  const video = clip.getChildAt(0) as Video;
  const isHit = (x: number, y: number) => video.__internal.__hitTestMask(x, y);
  // The left and top edges don't count as hit, but the right edge at 8 + 24 = 32 does.
  assert.deepEqual([isHit(8, 8), isHit(8.5, 8.5), isHit(32, 20), isHit(32.5, 20)], [false, true, true, false]);
  // The point lies within the default size of 320 by 240, so only the lack of a stream prevents
  // the hit.
  assert.equal(new Video().__internal.__hitTestMask(5, 5), false);
  const plain = new Video(10, 50.7);
  assert.deepEqual([plain.videoWidth, plain.videoHeight, plain.height], [10, 50, 50]);
});
