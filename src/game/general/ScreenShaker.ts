import { define, type int } from '../../kernel/asc';
import type { MovieClip } from '../../playerglobal/flash';
import { chance } from './chance';
import { perBattle } from './perBattle';
import { screen } from './screen';

/** The largest strength of a shake, in pixels. */
const MOST = 5;

/** Shakes the battlefield after explosions. */
export class ScreenShaker {
  /** The current shake: its strength in pixels, and the number of frames until it ends. */
  static readonly shake = perBattle(() => ({ amount: 0, time: 0 }));
  static screenShakeOn = true;

  /**
   * Starts a shake. If the screen is still shaking, the shake gets stronger by a fifth of `amount`, and lasts for
   * `time` frames from now.
   */
  static shakeScreen(amount: number, time: int): void {
    const { shake } = ScreenShaker;
    shake.amount = Math.min(shake.time > 0 ? shake.amount + amount / 5 : amount, MOST);
    shake.time = time;
  }
  /** Called once a frame. While a shake lasts, moves the battlefield and its particles by a random distance. */
  static update(): void {
    const { shake, screenShakeOn } = ScreenShaker;
    if (!screenShakeOn) shake.time = 0;
    if (shake.time > 0) shake.time--;
    else shake.amount = 0;
    const { amount } = shake;
    const x = amount && chance.random() * 2 * amount - amount;
    const y = amount && chance.random() * 2 * amount - amount;
    const { gameContainer, particleClip } = screen.battleScreen;
    moveTo(gameContainer, x, y);
    moveTo(particleClip, x, y);
  }
  static {
    define(this, 'com.brindlewick.general::ScreenShaker');
  }
}
function moveTo(clip: MovieClip, x: number, y: number): void {
  clip.x = x;
  clip.y = y;
}
