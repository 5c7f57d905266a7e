import { define, type int } from '../../kernel/asc';
import { chance } from '../general/chance';
import type { ParticleEmitter } from './ParticleEmitter';
import { ParticleSystem } from './ParticleSystem';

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
  xPos: number;
  yPos: number;
  // speed, in pixels a frame
  xSpeed = 0;
  ySpeed = 0;
  /** Number of frames until the particle disappears. */
  life: int;
  /** Age of the particle in frames. */
  frameCount: int = 0;
  /** The points of the trail, from the oldest to the newest. A particle without a trail has only one. */
  readonly sparkTrail: TrailPoint[] = [];
  gravity: boolean;
  fireParticle = false;
  /** The frame of the sprite that is shown if the sprite isn't animated. */
  frameToUse: int = 1;

  /** The settings of its emitter also apply to the particle. */
  constructor(readonly emitter: ParticleEmitter) {
    this.xPos = emitter.xPos;
    this.yPos = emitter.yPos;
    this.life = emitter.particleLifeSpan;
    this.gravity = emitter.gravity;
  }
  /** Moves and draws the particle. Returns false if it must be removed. */
  update(): boolean {
    const { fadeAway } = this.emitter;
    if (this.life > 0 || fadeAway) this.move();
    if (this.fireParticle) return this.drawFire() && this.life > 0;
    return this.draw() && (this.life > 0 || (fadeAway && this.sparkTrail.length > 0));
  }
  private move(): void {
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
    const { emitter, sparkTrail: trail, xPos: x, yPos: y } = this;
    const [first] = trail;
    const next = first ? Math.min(first.frame + 1, emitter.particleSprite.f) : 1;
    const frame = emitter.animate ? next : this.frameToUse;
    const alpha = this.life / emitter.particleLifeSpan;
    if (!first || emitter.sparkTrail) {
      trail.push({ x, y, frame, alpha });
      return;
    }
    first.x = x;
    first.y = y;
    first.frame = frame;
    first.alpha = alpha;
  }
  /** Draws the trail. Returns true if its oldest point is in view. */
  private draw(): boolean {
    const { sparkTrail: trail } = this;
    const { particleSprite: sprite, particleLayer: layer, autoAdjust } = this.emitter;
    let isSeen = false;
    for (let i = trail.length - 1; i >= 0; i--) {
      const point = trail[i]!;
      if (point.frame < sprite.f) {
        const { x, y, frame, alpha } = point;
        isSeen = ParticleSystem.plotSingleParticle(x, y, frame, sprite, layer, alpha, autoAdjust);
        point.frame++;
      } else trail.splice(i, 1);
    }
    return isSeen;
  }
  private drawFire(): boolean {
    if (chance.random() > 0.6) this.life--;
    const { particleLifeSpan: lifeSpan, particleLayer: layer, bigParticle, autoAdjust } = this.emitter;
    const age = lifeSpan - this.life;
    const left = this.life / lifeSpan;
    const stage = STAGES.filter((end) => age >= end).length;
    const picture = stage + (bigParticle ? BIG : 0) + (chance.random() > 0.5 ? SECOND_VARIANT : 0);
    const sprite = ParticleSystem.particleSprites[ParticleSystem.fireParticleIDs[picture] ?? -1];
    if (!sprite) return false;
    const alpha = [1, 1, 0.5][stage] ?? 2 * left;
    const frame = Math.max(10 - Math.floor(10 * left), 1);
    return ParticleSystem.plotSingleParticle(this.xPos, this.yPos, frame, sprite, layer, alpha, autoAdjust);
  }
  static {
    define(this, 'com.brindlewick.particles::Particle', { plain: true });
  }
}
