import { define, type int } from '../../kernel/asc';
import { drawPicture } from '../../playerglobal/extensions';
import { Bitmap, BitmapData, ColorTransform, type MovieClip, Rectangle } from '../../playerglobal/flash';
import { Cor } from '../general/Cor';
import type { Particle } from './Particle';
import type { ParticleEmitter } from './ParticleEmitter';
import { ParticleSprite } from './ParticleSprite';

/** A bitmap that covers the whole view. Particles are drawn into it. */
export interface ParticleLayer {
  readonly container: MovieClip;
  readonly bitmap: Bitmap;
  bitmapData: BitmapData;
}
/**
 * The highest resolution of the layers' bitmaps, in pixels per pixel of the game. A higher one would cost much memory
 * for little effect.
 */
const MOST_RESOLUTION = 2;
/** On slow machines, particles older than this number of frames are removed, except for those with `fadeAway`. */
const OLD = 4;
/** The largest number of emitters that are kept while the layers are hidden. The oldest ones are removed first. */
const MOST_WAITING = 200;

/** Number of different alpha values that particles have while they fade out. */
const SHADES = 10;
/** For each step of fading out, the colour transform that applies it. Null: fully visible. */
const shades = Array.from({ length: SHADES }, (_, i) => (i ? new ColorTransform(1, 1, 1, 1 - i / SHADES) : null));

/**
 * Smoke, fire and rubble: hundreds of small pictures, which are drawn into bitmaps over the battle. Positions are in
 * pixels of the game.
 */
export class ParticleSystem {
  // types of particles, which differ in how they start to move
  static readonly RANDOM: int = 1;
  static readonly CIRCULAR: int = 2;
  static readonly STRAIGHT: int = 3;
  static readonly STRAIGHTWITHWOBBLE: int = 4;
  static readonly FIRE: int = 5;
  static readonly RANDOMUPWARDS: int = 6;
  static readonly STEAM: int = 7;
  /** On slow machines, old particles are removed only if there are more particles than this. */
  static readonly PARTICLESTOCULL: int = 20;

  static root: MovieClip | null = null;
  static screenWidth: int = 0;
  static screenHeight: int = 0;
  /** Speed that falling particles gain in each frame, in pixels a frame. */
  static gravity = 0.5;
  /** Particles that fall faster than this don't gain speed any more. In pixels a frame. */
  static terminalVelocity = 20;
  static inited = false;
  // indexed by id
  static particleSprites: ParticleSprite[] = [];
  static particleLayers: ParticleLayer[] = [];
  static activeEmitters: ParticleEmitter[] = [];
  /** All particles, from the oldest to the newest. */
  static activeParticles: Particle[] = [];
  /**
   * Sprite ids for fire: four stages of small fire, four of big fire, and then a second variant of these eight. Each
   * particle picks one of the two variants at random, so that fire flickers.
   */
  static fireParticleIDs: readonly int[] = [];

  // the area of the screen that the particles of the last frame covered, on all layers
  static particlesMinX = Number.POSITIVE_INFINITY;
  static particlesMinY = Number.POSITIVE_INFINITY;
  static particlesMaxX = Number.NEGATIVE_INFINITY;
  static particlesMaxY = Number.NEGATIVE_INFINITY;
  static particlesPlottedLastFrame: int = 0;
  /** True if no particle has been drawn since the layers were created or last cleared. */
  static firstFrame = true;

  // position of the map on the screen, in pixels
  static xOffsetAdjust = 0;
  static yOffsetAdjust = 0;
  static timeToCullParticles = false;
  static readonly clipRect = new Rectangle();
  /** Width of the strips that wide screens show beside the game, in pixels of the game. */
  private static side: int = 0;
  /** Pixels of a bitmap per pixel of the game. */
  private static resolution = 1;

  static init(root: MovieClip, screenWidth: int, screenHeight: int, gravity = 0.5, terminalVelocity = 20): void {
    Object.assign(ParticleSystem, { root, screenWidth, screenHeight, gravity, terminalVelocity });
    ParticleSystem.particleSprites = [];
    ParticleSystem.particleLayers = [];
    ParticleSystem.activeEmitters = [];
    ParticleSystem.activeParticles = [];
    ParticleSystem.resolution = Math.min(Math.max(Cor.gamepadScale, 1), MOST_RESOLUTION);
    ParticleSystem.inited = true;
    ParticleSystem.firstFrame = true;
  }
  /** Registers a clip as a picture for particles. Returns its id, which `addEmitter` needs. */
  static addParticleSprite(clip: MovieClip, scale = 1, red = 1, green = 1, blue = 1): int {
    return ParticleSystem.particleSprites.push(ParticleSystem.prepParticleBitmap(clip, scale, red, green, blue)) - 1;
  }
  static prepParticleBitmap(clip: MovieClip, scale = 1, red = 1, green = 1, blue = 1): ParticleSprite {
    return new ParticleSprite(clip, scale, new ColorTransform(red, green, blue), ParticleSystem.resolution);
  }

  // adding, showing, hiding and removing layers

  static addParticleLayer(container: MovieClip): void {
    const bitmap = new Bitmap();
    container.addChild(bitmap);
    ParticleSystem.particleLayers.push({ container, bitmap, bitmapData: ParticleSystem.makePicture(bitmap) });
    ParticleSystem.firstFrame = true;
  }
  private static makePicture(bitmap: Bitmap): BitmapData {
    const { screenWidth, screenHeight, side, resolution } = ParticleSystem;
    const data = new BitmapData((screenWidth + 2 * side) * resolution, screenHeight * resolution, true, 0);
    bitmap.bitmapData = data;
    bitmap.smoothing = true;
    bitmap.x = -side;
    bitmap.scaleX = 1 / resolution;
    bitmap.scaleY = 1 / resolution;
    return data;
  }
  private static followStage(): void {
    const side = Math.ceil(Cor.sideMargin);
    if (side === ParticleSystem.side) return;
    ParticleSystem.side = side;
    ParticleSystem.firstFrame = true;
    for (const layer of ParticleSystem.particleLayers) {
      layer.bitmapData.dispose();
      layer.bitmapData = ParticleSystem.makePicture(layer.bitmap);
    }
  }
  static showLayers(): void {
    for (const { container, bitmap } of ParticleSystem.particleLayers) {
      container.visible = true;
      if (!bitmap.parent) container.addChild(bitmap);
    }
  }
  /** Hides the layers. No particles are created until the layers are shown again. */
  static hideLayers(): void {
    for (const { container, bitmap } of ParticleSystem.particleLayers) {
      container.visible = false;
      bitmap.parent?.removeChild(bitmap);
    }
    const surplus = ParticleSystem.activeEmitters.length - MOST_WAITING;
    if (surplus > 0) ParticleSystem.activeEmitters.splice(0, surplus);
  }
  static removeAllLayers(): void {
    for (const { container, bitmapData } of ParticleSystem.particleLayers) {
      while (container.numChildren) container.removeChildAt(0);
      bitmapData.dispose();
    }
    ParticleSystem.particleLayers = [];
  }
  static cleanUp(): void {
    ParticleSystem.activeEmitters = [];
    ParticleSystem.activeParticles = [];
    ParticleSystem.clearParticleLayers();
  }

  /**
   * Draws all particles. Called once a frame with the position of the map on the screen. The newest particles are drawn
   * first, so that older ones cover them. `isSlow`: old particles disappear if there are many.
   */
  static updateParticles(xOffset = 0, yOffset = 0, isSlow = false): void {
    const { activeEmitters, activeParticles } = ParticleSystem;
    ParticleSystem.xOffsetAdjust = xOffset;
    ParticleSystem.yOffsetAdjust = yOffset;
    const isMany = activeParticles.length > ParticleSystem.PARTICLESTOCULL;
    ParticleSystem.timeToCullParticles = isMany && isSlow;
    for (let i = activeEmitters.length - 1; i >= 0; i--) if (!activeEmitters[i]?.update()) activeEmitters.splice(i, 1);
    ParticleSystem.followStage();
    ParticleSystem.clearParticleLayers();
    for (let i = activeParticles.length - 1; i >= 0; i--) {
      const particle = activeParticles[i]!;
      const isCulled = ParticleSystem.timeToCullParticles && particle.frameCount > OLD && !particle.emitter.fadeAway;
      if (isCulled || !particle.update()) activeParticles.splice(i, 1);
    }
    for (const { bitmap } of ParticleSystem.particleLayers)
      bitmap.visible = ParticleSystem.particlesPlottedLastFrame > 0;
  }
  /**
   * Clears the area that particles have covered since the last call. If no particles have been drawn since, clears the
   * layers completely.
   */
  static clearParticleLayers(): void {
    const { clipRect: area, particlesMinX: x, particlesMinY: y, side, resolution: scale } = ParticleSystem;
    area.setTo((x + side) * scale, y * scale, ParticleSystem.particlesMaxX - x, ParticleSystem.particlesMaxY - y);
    area.width *= scale;
    area.height *= scale;
    area.inflate(1, 1); // because of rounding, particles can cover another line of pixels
    for (const { bitmapData } of ParticleSystem.particleLayers)
      bitmapData.fillRect(ParticleSystem.firstFrame ? bitmapData.rect : area, 0);
    ParticleSystem.particlesMinX = Number.POSITIVE_INFINITY;
    ParticleSystem.particlesMinY = Number.POSITIVE_INFINITY;
    ParticleSystem.particlesMaxX = Number.NEGATIVE_INFINITY;
    ParticleSystem.particlesMaxY = Number.NEGATIVE_INFINITY;
    ParticleSystem.particlesPlottedLastFrame = 0;
    ParticleSystem.firstFrame = true;
  }
  /**
   * Draws a frame of a sprite. The centre is a point of the map, or of the screen if `isOnMap` is false. Returns false
   * if the sprite is out of view.
   */
  static plotSingleParticle(
    x: number,
    y: number,
    frame: int,
    sprite: ParticleSprite,
    { bitmapData }: ParticleLayer,
    alpha = 1,
    isOnMap = true,
  ): boolean {
    const { screenWidth, screenHeight, side, resolution: scale } = ParticleSystem;
    const { w, h } = sprite;
    const left = x - Math.floor(w / 2) + (isOnMap ? ParticleSystem.xOffsetAdjust : 0);
    const top = y - Math.floor(h / 2) + (isOnMap ? ParticleSystem.yOffsetAdjust : 0);
    if (left < -side - w || top < -h || left > screenWidth + side + w || top > screenHeight + h) return false;
    const shade = Math.floor(SHADES * (1 - Math.min(Math.max(alpha, 0), 1)));
    if (shade < SHADES)
      drawPicture(
        bitmapData,
        sprite.getPicture(frame),
        Math.trunc((left + side) * scale),
        Math.trunc(top * scale),
        shades[shade],
      );
    ParticleSystem.particlesMinX = Math.min(ParticleSystem.particlesMinX, left);
    ParticleSystem.particlesMinY = Math.min(ParticleSystem.particlesMinY, top);
    ParticleSystem.particlesMaxX = Math.max(ParticleSystem.particlesMaxX, left + w);
    ParticleSystem.particlesMaxY = Math.max(ParticleSystem.particlesMaxY, top + h);
    ParticleSystem.particlesPlottedLastFrame++;
    ParticleSystem.firstFrame = false;
    return true;
  }
  static {
    define(this, 'com.brindlewick.particles::ParticleSystem', { plain: true });
  }
}
