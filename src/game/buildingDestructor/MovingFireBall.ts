import { define, type int } from '../../kernel/asc';
import { addSmoke2, addSmoke2_front, addSmoke2_small } from '../battlefield/effects';
import { chance } from '../general/chance';
import { perBattle } from '../general/perBattle';

/** In pixels a frame. */
const FASTEST_FALL = 10;
const beside = (at: number): number => at + 4 * chance.random() - 2;

/** Flying debris of an explosion. Only its trail of smoke is visible. */
export class MovingFireBall {
  xPos = 0;
  yPos = 0;
  // the velocity, in pixels a frame
  vX = 0;
  vY = 0;
  /** Number of frames until the debris disappears. */
  life: int = 40;
  big = false;
  front = false;

  update(): void {
    if (this.life <= 0) return;
    this.life--;
    (this.big ? (this.front ? addSmoke2 : addSmoke2_small) : addSmoke2_front)(beside(this.xPos), beside(this.yPos));
    this.xPos += this.vX;
    this.yPos += this.vY;
    this.vY = Math.min(this.vY + 0.5, FASTEST_FALL);
  }
  static {
    define(this, 'com.brindlewick.buildingDestructor::MovingFireBall', { plain: true });
  }
}

const flying = perBattle(() => ({ fireballs: [] as MovingFireBall[] }));
export function addMovingFireball(x: number, y: number): void {
  const fireball = new MovingFireBall();
  fireball.xPos = x + chance.below(10) - 5;
  fireball.yPos = y + chance.below(10) - 5;
  fireball.vX = 20 * chance.random() - 10;
  fireball.vY = -5 - chance.below(8);
  fireball.life += chance.below(14) - 7;
  fireball.big = chance.random() > 0.3;
  fireball.front = chance.random() > 0.5;
  flying.fireballs.push(fireball);
}
/** Moves the debris of explosions. Called once a frame. */
export function updateFireballs(): void {
  const { fireballs } = flying;
  for (let i = fireballs.length - 1; i >= 0; i--) {
    const fireball = fireballs[i]!;
    fireball.update();
    if (fireball.life <= 0) fireballs.splice(i, 1);
  }
}
