import { define, type int } from '../../kernel/asc';
import { chance } from '../general/chance';
import { Trig } from '../general/Trig';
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
    (particle, { particlePower: power, angleBetweenParticles: angle }, index) => {
      particle.xSpeed = Math.sin(index * angle) * power;
      particle.ySpeed = Math.cos(index * angle) * power;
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
  xPos: int = 0;
  yPos: int = 0;
  sparksToEmit: int = 0;
  sparksPerFrame: int = 0;
  /** Number of frames without new particles after each `sparksPerFrame` particles. */
  delayBetweenSparks: int = 0;
  sparksEmitted: int = 0;
  /** Number of frames to wait before the next particles are created. */
  delayCount: int = 0;
  particleType: int = RANDOM;
  /** Number of frames until a particle disappears. */
  particleLifeSpan: int = 0;
  particlePower = 0;
  particlePowerRange = 0;
  /** The angle between the particles that are created together, in radians. Only for the type CIRCULAR. */
  angleBetweenParticles = 0;
  declare particleSprite: ParticleSprite;
  declare particleLayer: ParticleLayer;
  gravity = false;
  autoAdjust = false;
  sparkTrail = false;
  bigParticle = false;
  fadeAway = false;
  animate = false;
  /** True if each particle shows a single frame of the sprite, chosen at random. */
  randomFrame = false;

  init(
    x: int,
    y: int,
    sparksToEmit: int,
    sparksPerFrame: int,
    delayBetweenSparks: int,
    particleType: int,
    lifeSpan: int,
    sprite: ParticleSprite,
    layer: ParticleLayer,
    power: number,
    powerRange = 0,
    sparkTrail = false,
    gravity = false,
    autoAdjust = false,
    bigParticle = false,
    fadeAway = false,
    animate = false,
  ): void {
    this.xPos = Math.trunc(x);
    this.yPos = Math.trunc(y);
    this.sparksToEmit = Math.trunc(sparksToEmit);
    this.sparksPerFrame = Math.trunc(sparksPerFrame);
    this.delayBetweenSparks = Math.trunc(delayBetweenSparks);
    this.particleType = particleType;
    this.particleLifeSpan = Math.trunc(lifeSpan);
    this.particleSprite = sprite;
    this.particleLayer = layer;
    this.particlePower = power;
    this.particlePowerRange = powerRange;
    this.angleBetweenParticles = 360 / sparksPerFrame / Trig.RADCONVERT;
    Object.assign(this, { sparkTrail, gravity, autoAdjust, bigParticle, fadeAway, animate });
  }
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
    const particle = new Particle();
    particle.init(this);
    starts.get(this.particleType)?.(particle, this, index);
    if (this.randomFrame) particle.frameToUse = chance.below(this.particleSprite.f) + 1;
    ParticleSystem.activeParticles.push(particle);
    this.sparksEmitted++;
  }
  static {
    define(this, 'com.brindlewick.particles::ParticleEmitter', { plain: true });
  }
}

const makerOf =
  (randomFrame: boolean): typeof ParticleSystem.addEmitter =>
  (x, y, count, perFrame, delay, type, lifeSpan, spriteId, layerId, power, range, trail, gravity, adjust, ...look) => {
    const sprite = ParticleSystem.particleSprites[spriteId];
    const layer = ParticleSystem.particleLayers[layerId];
    if (!sprite || !layer) return;
    const emitter = new ParticleEmitter();
    const spread = [power, range, trail, gravity, adjust ?? true, ...look] as const;
    emitter.init(x, y, count, perFrame, delay, type, lifeSpan, sprite, layer, ...spread);
    emitter.randomFrame = randomFrame;
    ParticleSystem.activeEmitters.push(emitter);
  };
ParticleSystem.addEmitter = makerOf(false);
ParticleSystem.addRandomFrameEmitter = makerOf(true);
