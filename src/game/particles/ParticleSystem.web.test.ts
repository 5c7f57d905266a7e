/*
 * Draws particles into a real bitmap and reads the pixels back to check how they move, age and
 * end. Before each test, a view of 60 by 30 pixels gets one layer and one sprite of eight frames.
 * A test then adds emitters and steps the system with `watch`, whose readings, one per frame, are
 * compared with a worked list. They come from the picture of the first layer or from the lists of
 * active particles and emitters.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { startContext } from '../../../tools/testing/renderer';
import type { int } from '../../kernel/asc';
import { Bitmap, BitmapData, MovieClip } from '../../playerglobal/flash';
import { addEmitter } from './ParticleEmitter';
import { ParticleSystem } from './ParticleSystem';

const SIDE = 4;
/** A clip with a square on each frame. The colour of the square is the frame's number. */
class Numbers extends MovieClip {
  constructor(private readonly count: int) {
    super();
    this.gotoAndStop(1);
  }
  override get totalFrames(): int {
    return this.count;
  }
  override gotoAndStop(frame: int | string): void {
    while (this.numChildren) this.removeChildAt(0);
    const square = new Bitmap(new BitmapData(SIDE, SIDE, true, 0xff000000 + Number(frame)));
    // The square is centred on the clip's origin, so the pixel at a particle's own position lies
    // inside it.
    square.x = -SIDE / 2;
    square.y = -SIDE / 2;
    this.addChild(square);
  }
}
const picture = (): BitmapData => ParticleSystem.particleLayers[0]!.bitmapData;
/**
 * Empty pixels are 0, so this counts what is drawn. One whole square gives SIDE * SIDE = 16.
 */
const covered = (): int =>
  picture()
    .getVector(picture().rect)
    .filter((color) => color).length;
/**
 * Updates the particles for a number of frames, and returns what `look` finds in each. In each frame, the map moves by
 * `offset` pixels.
 */
function watch<T>(frames: int, look: () => T, offset = 0, isSlow = false): T[] {
  return Array.from({ length: frames }, (_, i) => {
    // The system gets the map's position, not a step: with an offset of 5, the frames pass 0, 5,
    // 10 and so on.
    ParticleSystem.updateParticles(i * offset, 0, isSlow);
    return look();
  });
}
const { STRAIGHT, CIRCULAR } = ParticleSystem;
let eight: int;

beforeEach(() => {
  startContext();
  ParticleSystem.init(new MovieClip(), 60, 30);
  ParticleSystem.addParticleLayer(new MovieClip());
  eight = ParticleSystem.addParticleSprite(new Numbers(8));
});

test('an animated particle shows every other frame of its sprite, and ends before the last one', () => {
  // The life span is far longer than the six frames, so it is the animation that ends the
  // particle.
  addEmitter(20, 10, eight, { particleType: STRAIGHT, particleLifeSpan: 1000, fadeAway: true, animate: true });
  assert.deepEqual(
    watch(6, () => picture().getPixel(20, 10)),
    [1, 3, 5, 7, 0, 0],
  );
  assert.equal(ParticleSystem.activeParticles.length, 0);
});

test('particles move with the map, leave no traces, and are removed when they leave the view', () => {
  addEmitter(40, 10, eight, { particleType: STRAIGHT, particleLifeSpan: 1000 });
  // A trace of an earlier position would raise the count above 16. In the fifth frame, only 4
  // pixels of the square are still in view.
  assert.deepEqual(watch(6, covered, 5), [16, 16, 16, 16, 4, 0]);
});

test('an emitter creates as many particles as usual in its last batch, even if fewer are left', () => {
  // The second batch comes in the fourth frame, after two frames of delay. By then 2 of the 5
  // sparks are left, but 3 are made: 6 in all.
  const batches = { sparksToEmit: 5, sparksPerFrame: 3, delayBetweenSparks: 2 };
  addEmitter(20, 10, eight, { ...batches, particleType: CIRCULAR, particleLifeSpan: 1000, particlePower: 1 });
  const count = (): int[] => [ParticleSystem.activeParticles.length, ParticleSystem.activeEmitters.length];
  assert.deepEqual(watch(5, count), [
    [3, 1],
    [3, 1],
    [3, 1],
    [6, 0],
    [6, 0],
  ]);
});

test('particles fade and fall', () => {
  addEmitter(20, 5, eight, { particleType: STRAIGHT, particleLifeSpan: 4, gravity: true });
  // In the fourth frame, the particle has left the list, hence -1, but its picture is still there
  // with an alpha of 76. The fall gets faster by 0.5 per frame: 5, 5.5, 6.5.
  const look = (): int[] => [picture().getPixel32(20, 5) >>> 24, ParticleSystem.activeParticles[0]?.yPos ?? -1];
  assert.deepEqual(watch(4, look), [
    [255, 5],
    [204, 5.5],
    [128, 6.5],
    [76, -1],
  ]);
});

test('on slow machines, old particles are removed unless they have `fadeAway`', () => {
  const add = (count: int, fadeAway: boolean): void => {
    const all = { sparksToEmit: count, sparksPerFrame: count };
    addEmitter(20, 10, eight, { ...all, particleType: STRAIGHT, particleLifeSpan: 100, fadeAway });
  };
  // Seven frames don't use up a life span of 100, so the drop from 21 to 2 is not due to age.
  add(19, false);
  add(2, true);
  assert.deepEqual(
    watch(7, () => ParticleSystem.activeParticles.length, 0, true),
    [21, 21, 21, 21, 21, 2, 2],
  );
});

test('hidden layers show no particles; an emitter that is added meanwhile starts when they are shown again', () => {
  const [layer] = ParticleSystem.particleLayers;
  ParticleSystem.hideLayers();
  addEmitter(20, 10, eight, { particleType: STRAIGHT, particleLifeSpan: 100 });
  assert.deepEqual([layer?.container.visible, layer?.container.numChildren], [false, 0]);
  ParticleSystem.showLayers();
  assert.deepEqual([layer?.container.visible, layer?.container.numChildren], [true, 1]);
  assert.deepEqual(watch(1, covered), [16]);
});
