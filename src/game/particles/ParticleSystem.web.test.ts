import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { startContext } from '../../../tools/testing/renderer';
import type { int } from '../../kernel/asc';
import { Bitmap, BitmapData, MovieClip } from '../../playerglobal/flash';
import { BuildingDestructorMain } from '../buildingDestructor/BuildingDestructorMain';
import './ParticleEmitter';
import { ParticleSystem } from './ParticleSystem';

const SIDE = 4;
/** Squares, each in the colour of its frame's number. */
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
    square.x = -SIDE / 2;
    square.y = -SIDE / 2;
    this.addChild(square);
  }
}
const picture = (): BitmapData => ParticleSystem.particleLayers[0]?.bitmapData as BitmapData;
const covered = (): int =>
  picture()
    .getVector(picture().rect)
    .filter((color) => color).length;
/** What is seen in so many frames. */
function watch<T>(frames: int, look: () => T, offset = 0): T[] {
  return Array.from({ length: frames }, (_, i) => {
    ParticleSystem.updateParticles(i * offset);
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

test('a puff shows every other frame of its sprite, and ends before the last', () => {
  ParticleSystem.addEmitter(20, 10, 1, 1, 1, STRAIGHT, 1000, eight, 0, 0, 0, false, false, true, false, true, true);
  assert.deepEqual(
    watch(6, () => picture().getPixel(20, 10)),
    [1, 3, 5, 7, 0, 0],
  );
  assert.equal(ParticleSystem.activeParticles.length, 0);
});

test('particles move with the map and leave nothing behind; out of view they end', () => {
  ParticleSystem.addEmitter(40, 10, 1, 1, 1, STRAIGHT, 1000, eight, 0, 0);
  assert.deepEqual(watch(6, covered, 5), [16, 16, 16, 16, 4, 0]);
});

test('the last batch of an emitter is whole', () => {
  ParticleSystem.addEmitter(20, 10, 5, 3, 2, CIRCULAR, 1000, eight, 0, 1);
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
  ParticleSystem.addEmitter(20, 5, 1, 1, 1, STRAIGHT, 4, eight, 0, 0, 0, false, true);
  const look = (): int[] => [picture().getPixel32(20, 5) >>> 24, ParticleSystem.activeParticles[0]?.yPos ?? -1];
  assert.deepEqual(watch(4, look), [
    [255, 5],
    [204, 5.5],
    [128, 6.5],
    [76, -1],
  ]);
});

test('where frames are late, old particles go that do not fade away', () => {
  const add = (count: int, fadesAway: boolean): void =>
    ParticleSystem.addEmitter(
      20,
      10,
      count,
      count,
      1,
      STRAIGHT,
      100,
      eight,
      0,
      0,
      0,
      false,
      false,
      true,
      false,
      fadesAway,
    );
  add(19, false);
  add(2, true);
  BuildingDestructorMain.realTimeFactor = 1.25;
  assert.deepEqual(
    watch(7, () => ParticleSystem.activeParticles.length),
    [21, 21, 21, 21, 21, 2, 2],
  );
  BuildingDestructorMain.realTimeFactor = 1;
});

test('hidden layers show nothing; what was to come then comes afterwards', () => {
  const [layer] = ParticleSystem.particleLayers;
  ParticleSystem.hideLayers();
  ParticleSystem.addEmitter(20, 10, 1, 1, 1, STRAIGHT, 100, eight, 0, 0);
  assert.deepEqual([layer?.container.visible, layer?.container.numChildren], [false, 0]);
  ParticleSystem.showLayers();
  assert.deepEqual([layer?.container.visible, layer?.container.numChildren], [true, 1]);
  assert.deepEqual(watch(1, covered), [16]);
});
