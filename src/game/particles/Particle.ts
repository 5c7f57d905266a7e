import { define, type int } from '../../kernel/asc';
import { chance } from '../general/chance';
import type { ParticleEmitter } from './ParticleEmitter';
import type { ParticleSprite } from './ParticleSprite';
import { type ParticleLayer, ParticleSystem } from './ParticleSystem';

/** A point of a particle's trail. It is still drawn when the particle has moved on. */
interface TrailPoint {
  x: number;
  y: number;
  /**
   * The frame of the sprite that is drawn next at this point of the trail. The point is removed when the sprite reaches
   * its last frame, which is never drawn.
   */
  frame: int;
  alpha: number;
}
/** The ages at which the second, third and fourth stage of a fire particle begin, in frames. */
const STAGES = [2, 4, 8];
/** In `fireParticleIDs`, the sprites of big fire come this many places after those of small fire. */
const BIG = 4;
/** In `fireParticleIDs`, the second variant of each sprite comes this many places after the first. */
const SECOND_VARIANT = 8;
// limits of a fire particle's vertical speed, in pixels a frame; negative: up
const FASTEST_FIRE = -3;
const SLOWEST_FIRE = -1;

/** A particle that moves, fades out, and can play the frames of its sprite. */
export class Particle {
  xPos = 0;
  yPos = 0;
  // speed, in pixels a frame
  xSpeed = 0;
  ySpeed = 0;
  /** Number of frames for which the particle exists. */
  startLife: int = 0;
  /** Number of frames until the particle disappears. */
  life: int = 0;
  /** Age of the particle in frames. */
  frameCount: int = 0;
  /** The points of the trail, from the oldest to the newest. A particle without a trail has only one. */
  readonly sparkTrail: TrailPoint[] = [];
  declare particleSprite: ParticleSprite;
  declare particleLayer: ParticleLayer;
  gravity = false;
  /** True if the particle moves with the map. False if it stays at its position on the screen. */
  autoAdjust = false;
  hasSparkTrail = false;
  fireParticle = false;
  bigParticle = false;
  /** True if the particle exists until its trail has faded out, even if its own life has ended. */
  fadeAway = false;
  animate = false;
  frameToUse: int = 1;

  init(emitter: ParticleEmitter): void {
    this.xPos = emitter.xPos;
    this.yPos = emitter.yPos;
    this.startLife = emitter.particleLifeSpan;
    this.life = emitter.particleLifeSpan;
    this.frameCount = 0;
    this.particleSprite = emitter.particleSprite;
    this.particleLayer = emitter.particleLayer;
    this.gravity = emitter.gravity;
    this.autoAdjust = emitter.autoAdjust;
    this.hasSparkTrail = emitter.sparkTrail;
    this.bigParticle = emitter.bigParticle;
    this.fadeAway = emitter.fadeAway;
    this.animate = emitter.animate;
  }
  /** Moves and draws the particle. Returns false if it must be removed. */
  update(): boolean {
    if (this.life > 0 || this.fadeAway) this.__move();
    if (this.fireParticle) return this.drawFire() && this.life > 0;
    return this.__draw() && (this.life > 0 || (this.fadeAway && this.sparkTrail.length > 0));
  }
  __move(): void {
    this.frameCount++;
    this.leavePoint();
    this.xPos += this.xSpeed;
    this.yPos += this.ySpeed;
    if (this.fireParticle)
      this.ySpeed = Math.min(Math.max(this.ySpeed + chance.below(2) - 1, FASTEST_FIRE), SLOWEST_FIRE);
    else if (this.gravity && this.ySpeed < ParticleSystem.terminalVelocity) this.ySpeed += ParticleSystem.gravity;
    this.life--;
  }
  private leavePoint(): void {
    const { sparkTrail: trail, xPos: x, yPos: y } = this;
    const [first] = trail;
    const next = first ? Math.min(first.frame + 1, this.particleSprite.f) : 1;
    const frame = this.animate ? next : this.frameToUse;
    const alpha = this.life / this.startLife;
    if (!first || this.hasSparkTrail) {
      trail.push({ x, y, frame, alpha });
      return;
    }
    first.x = x;
    first.y = y;
    first.frame = frame;
    first.alpha = alpha;
  }
  /** Draws the trail. Returns true if its oldest point is in view. */
  __draw(): boolean {
    const { sparkTrail: trail, particleSprite: sprite, particleLayer: layer } = this;
    let isSeen = false;
    for (let i = trail.length - 1; i >= 0; i--) {
      const point = trail[i] as TrailPoint;
      if (point.frame < sprite.f) {
        const { x, y, frame, alpha } = point;
        isSeen = ParticleSystem.plotSingleParticle(x, y, frame, sprite, layer, alpha, this.autoAdjust);
        point.frame++;
      } else trail.splice(i, 1);
    }
    return isSeen;
  }
  private drawFire(): boolean {
    if (chance.random() > 0.6) this.life--;
    const age = this.startLife - this.life;
    const left = this.life / this.startLife;
    const stage = STAGES.filter((end) => age >= end).length;
    const picture = stage + (this.bigParticle ? BIG : 0) + (chance.random() > 0.5 ? SECOND_VARIANT : 0);
    const sprite = ParticleSystem.particleSprites[ParticleSystem.fireParticleIDs[picture] ?? -1];
    if (!sprite) return false;
    const alpha = [1, 1, 0.5][stage] ?? 2 * left;
    const frame = Math.max(10 - Math.floor(10 * left), 1);
    const { xPos: x, yPos: y, particleLayer: layer } = this;
    return ParticleSystem.plotSingleParticle(x, y, frame, sprite, layer, alpha, this.autoAdjust);
  }
  static {
    define(this, 'com.brindlewick.particles::Particle', { plain: true });
  }
}
