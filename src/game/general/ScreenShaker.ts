import { define, type int } from '../../kernel/asc';
import type { MovieClip } from '../../playerglobal/flash';
import { chance } from './chance';
import { screen } from './screen';

/** The largest `screenShakeAmount`, in pixels. */
const MOST = 5;

/** Shakes the battlefield after explosions. */
export class ScreenShaker {
  static gameContainer: MovieClip | null = null;
  // position of the battlefield while nothing shakes
  static gcx = Number.NaN;
  static gcy = Number.NaN;
  /** The strength of the current shake, in pixels. */
  static screenShakeAmount = 0;
  /** Number of frames until the shake ends. */
  static screenShakeTime: int = 0;
  static screenShakeOn = true;

  static init(gameContainer: MovieClip): void {
    ScreenShaker.gameContainer = gameContainer;
    ScreenShaker.gcx = gameContainer.x;
    ScreenShaker.gcy = gameContainer.y;
    ScreenShaker.screenShakeAmount = 0;
    ScreenShaker.screenShakeTime = 0;
  }
  /**
   * Starts a shake. If the screen is still shaking, the shake gets stronger by a fifth of `amount`, and lasts for
   * `time` frames from now.
   */
  static shakeScreen(amount: number, time: int): void {
    const { screenShakeTime, screenShakeAmount } = ScreenShaker;
    ScreenShaker.screenShakeAmount = Math.min(screenShakeTime > 0 ? screenShakeAmount + amount / 5 : amount, MOST);
    ScreenShaker.screenShakeTime = time;
  }
  /** Called once a frame. While a shake lasts, moves the battlefield and its particles by a random distance. */
  static update(): void {
    if (!ScreenShaker.screenShakeOn) ScreenShaker.screenShakeTime = 0;
    if (ScreenShaker.screenShakeTime > 0) ScreenShaker.screenShakeTime--;
    else ScreenShaker.screenShakeAmount = 0;
    const amount = ScreenShaker.screenShakeAmount;
    const x = amount && chance.random() * 2 * amount - amount;
    const y = amount && chance.random() * 2 * amount - amount;
    moveTo(ScreenShaker.gameContainer, x, y);
    moveTo(screen.battleScreen.particleClip, x, y);
  }
  static {
    define(this, 'com.brindlewick.general::ScreenShaker');
  }
}
function moveTo(clip: MovieClip | null | undefined, x: number, y: number): void {
  if (!clip) return;
  clip.x = x;
  clip.y = y;
}
