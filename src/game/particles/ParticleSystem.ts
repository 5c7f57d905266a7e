import { define, type int } from '../../kernel/asc';
import { Bitmap, BitmapData, type ColorTransform, Matrix, MovieClip, type Sprite } from '../../playerglobal/flash';
import { isInView } from '../buildingDestructor/view';
import { Cor } from '../Cor';
import { make } from '../symbols/make';

/** A frame of a symbol, around its middle. */
interface Picture {
  readonly data: BitmapData;
  /** Pixels of the bitmap for one of the battle. */
  readonly scale: number;
}
/** By frame. */
export type ParticleSprite = Picture[];

/** A puff goes through the frames of its sprite; a chip keeps one, and falls. */
interface Particle {
  readonly bitmap: Bitmap;
  sprite: ParticleSprite;
  frame: int;
  falls: boolean;
  // on the map, in pixels
  x: number;
  y: number;
  speedX: number;
  speedY: number;
  life: int;
  startLife: int;
}

/** Beyond it, sharper pictures are not worth their memory. */
const MOST_SCALE = 3;
/** The oldest make room for more. */
const MOST = 300;
const GRAVITY = 0.5;
/** Pixels beyond the view in which one is still seen. */
const BORDER = 30;

/** Smoke and rubble of the battle. Each is a bitmap on the stage, which draws hundreds of them in one go. */
export class ParticleSystem {
  /** Stands where the map does. */
  static __layer: Sprite | null = null;
  /** From the oldest to the newest. */
  static __live: Particle[] = [];
  static readonly __idle: Particle[] = [];

  /** Takes the pictures of a symbol, some with each step. The last frame ends it, and is none. */
  static *__take(
    into: ParticleSprite,
    symbol: string,
    size: number,
    frameStep: int,
    tint: ColorTransform,
  ): Generator<void> {
    const clip = make(symbol);
    const scale = Math.min(Math.max(Cor.getScale(), 1), MOST_SCALE);
    for (let frame = 1; frame < clip.totalFrames; frame += frameStep) {
      clip.gotoAndStop(frame);
      const { left, right, top, bottom } = clip.getBounds(clip);
      const half = Math.ceil(Math.max(-left, right, -top, bottom) * size * scale) + 1;
      const data = new BitmapData(2 * half, 2 * half, true, 0);
      data.draw(clip, new Matrix(size * scale, 0, 0, size * scale, half, half), tint);
      into.push({ data, scale });
      if (into.length % 4 === 0) yield;
    }
  }
  static addParticleLayer(container: Sprite): void {
    ParticleSystem.cleanUp();
    ParticleSystem.__layer = new MovieClip();
    container.addChild(ParticleSystem.__layer);
  }

  /** Speeds in pixels a frame, life in frames: it fades all the while. */
  static __puff(sprite: ParticleSprite, x: number, y: number, speedX: number, speedY: number, life: int): void {
    ParticleSystem.__add(sprite, 0, false, x, y, speedX, speedY, life);
  }
  static __chip(
    sprite: ParticleSprite,
    frame: int,
    x: number,
    y: number,
    speedX: number,
    speedY: number,
    life: int,
  ): void {
    ParticleSystem.__add(sprite, frame, true, x, y, speedX, speedY, life);
  }
  static __add(
    sprite: ParticleSprite,
    frame: int,
    falls: boolean,
    x: number,
    y: number,
    speedX: number,
    speedY: number,
    life: int,
  ): void {
    const { __layer: layer, __live: live, __idle: idle } = ParticleSystem;
    if (!layer?.visible || !isInView(x, y, BORDER)) return;
    const used = live.length < MOST ? idle.pop() : live.shift();
    const bitmap = used?.bitmap ?? new Bitmap(null, 'never', true);
    const values = { bitmap, sprite, frame, falls, x, y, speedX, speedY, life, startLife: life };
    live.push(used ? Object.assign(used, values) : values);
    layer.addChild(bitmap);
  }

  /** Once a frame, with the place of the map. */
  static updateParticles(x: number, y: number): void {
    const { __layer: layer, __live: live } = ParticleSystem;
    if (!layer || !live.length) return;
    layer.x = x;
    layer.y = y;
    let count = 0;
    for (const particle of live) {
      if (update(particle)) live[count++] = particle;
      else remove(particle);
    }
    live.length = count;
  }
  /** While they are hidden none are added. */
  static showLayers(): void {
    if (ParticleSystem.__layer) ParticleSystem.__layer.visible = true;
  }
  static hideLayers(): void {
    if (ParticleSystem.__layer) ParticleSystem.__layer.visible = false;
  }
  static cleanUp(): void {
    ParticleSystem.__live.forEach(remove);
    ParticleSystem.__live = [];
  }
  static {
    define(this, 'com.brindlewick.particles::ParticleSystem', { plain: true });
  }
}
function remove(particle: Particle): void {
  particle.bitmap.parent?.removeChild(particle.bitmap);
  ParticleSystem.__idle.push(particle);
}
/** Shows it where it is, and moves it on. False: it is gone. */
function update(particle: Particle): boolean {
  const { bitmap, life } = particle;
  const picture = particle.sprite[particle.frame];
  if (!picture || life <= 0 || !isInView(particle.x, particle.y, BORDER)) return false;
  const { data, scale } = picture;
  if (bitmap.bitmapData !== data) {
    bitmap.bitmapData = data;
    bitmap.smoothing = true;
    bitmap.scaleX = 1 / scale;
    bitmap.scaleY = 1 / scale;
  }
  const half = data.width / scale / 2;
  bitmap.x = particle.x - half;
  bitmap.y = particle.y - half;
  bitmap.alpha = life / particle.startLife;
  particle.x += particle.speedX;
  particle.y += particle.speedY;
  if (particle.falls) particle.speedY += GRAVITY;
  else particle.frame++;
  particle.life--;
  return true;
}
