import { define, type int } from '../../kernel/asc';
import { chance } from '../general/chance';
import { Particle } from './Particle';
import type { ParticleSprite } from './ParticleSprite';
import { type ParticleLayer, ParticleSystem } from './ParticleSystem';

const { RANDOM, CIRCULAR, FIRE, RANDOMUPWARDS, STEAM } = ParticleSystem;
const moveBy = (particle: Particle, x: number, y: number): void => {
  particle.xPos += x;
  particle.yPos += y;
};
const anySpeed = (power: number): int => chance.below(2 * power) - power;

/** Maps a particle type to the function that sets the speed of a new particle. Other types start without speed. */
const starts = new Map<int, (particle: Particle, emitter: ParticleEmitter, index: int) => void>([
  [
    RANDOM,
    (particle, { particlePower: power }) => {
      particle.xSpeed = anySpeed(power);
      particle.ySpeed = anySpeed(power);
    },
  ],
  [
    CIRCULAR,
    (particle, { particlePower: power, sparksPerFrame: count }, index) => {
      const angle = (2 * Math.PI * index) / count;
      particle.xSpeed = Math.sin(angle) * power;
      particle.ySpeed = Math.cos(angle) * power;
    },
  ],
  [
    FIRE,
    (particle, { particlePower: power }) => {
      particle.ySpeed = -(chance.random() * power + 1);
      moveBy(particle, chance.below(6) - 3, chance.below(6) - 3);
      particle.fireParticle = true;
    },
  ],
  [
    RANDOMUPWARDS,
    (particle, { particlePower: power }) => {
      particle.xSpeed = anySpeed(power);
      particle.ySpeed = -chance.below(power);
    },
  ],
  [
    STEAM,
    (particle, { particlePower: power, particlePowerRange: range }) => {
      particle.xSpeed = chance.below(2) - 1;
      particle.ySpeed = -(power - chance.below(range));
      particle.gravity = false;
      moveBy(particle, chance.below(4) - 2, chance.below(4) - 2);
    },
  ],
]);

/** Creates `sparksToEmit` particles: `sparksPerFrame` at a time, then none for `delayBetweenSparks` frames. */
export class ParticleEmitter {
  sparksToEmit: int = 1;
  sparksPerFrame: int = 1;
  delayBetweenSparks: int = 1;
  /** One of the types that `ParticleSystem` lists. */
  particleType: int = RANDOM;
  /** Number of frames until a particle disappears. */
  particleLifeSpan: int = 0;
  /** The speed of new particles, in pixels a frame. The type decides in which direction they move. */
  particlePower = 0;
  /** Only for the type STEAM: the speed is reduced by a random integer below this. */
  particlePowerRange = 0;
  gravity = false;
  /** True if the particles move with the map. False if they stay at their position on the screen. */
  autoAdjust = true;
  sparkTrail = false;
  /** True for big fire. */
  bigParticle = false;
  /** True if a particle exists until its trail has faded out. */
  fadeAway = false;
  /** True if each particle plays the frames of the sprite. */
  animate = false;
  /** True if each particle shows a single frame of the sprite, chosen at random. */
  randomFrame = false;
  private sparksEmitted: int = 0;
  /** Number of frames to wait before the next particles are created. */
  private delayCount: int = 0;

  constructor(
    readonly xPos: int,
    readonly yPos: int,
    readonly particleSprite: ParticleSprite,
    readonly particleLayer: ParticleLayer,
  ) {}
  /** Creates the next particles if the delay is over. Returns false once all have been created. */
  update(): boolean {
    if (this.delayCount || this.sparksEmitted >= this.sparksToEmit) this.delayCount--;
    else {
      for (let i = 0; i < this.sparksPerFrame; i++) this.emit(i);
      this.delayCount = this.delayBetweenSparks;
    }
    return this.sparksEmitted < this.sparksToEmit;
  }
  private emit(index: int): void {
    const particle = new Particle(this);
    starts.get(this.particleType)?.(particle, this, index);
    if (this.randomFrame) particle.frameToUse = chance.below(this.particleSprite.f) + 1;
    ParticleSystem.activeParticles.push(particle);
    this.sparksEmitted++;
  }
  static {
    define(this, 'com.brindlewick.particles::ParticleEmitter', { plain: true });
  }
}

/**
 * Adds an emitter at a point of the map. It creates its first particles in the next frame. `spriteId` and `layerId` are
 * indices of `particleSprites` and `particleLayers`.
 */
export function addEmitter(
  x: number,
  y: number,
  spriteId: int,
  settings: Partial<ParticleEmitter>,
  layerId: int = 0,
): void {
  const sprite = ParticleSystem.particleSprites[spriteId];
  const layer = ParticleSystem.particleLayers[layerId];
  if (!sprite || !layer) return;
  const emitter = new ParticleEmitter(Math.trunc(x), Math.trunc(y), sprite, layer);
  ParticleSystem.activeEmitters.push(Object.assign(emitter, settings));
}
