import type { uint } from '../../kernel/asc';
import { clearInterval, setInterval } from '../../playerglobal/utils/functions';

/** Milliseconds between two steps of the animation. */
const INTERVAL = 17;
/** Below this distance the shown value jumps to the real one. */
const SNAP_DISTANCE = 0.5;

/**
 * Animates a shown value towards the real one, by a third of the distance at each step. Stops its timer when both are
 * equal.
 */
export class Easing {
  private timer: uint = 0;
  constructor(
    private readonly read: () => { readonly shown: number; readonly real: number },
    private readonly show: (value: number) => void,
  ) {}
  start(): void {
    this.timer ||= setInterval(() => this.step(), INTERVAL);
  }
  private step(): void {
    const { shown, real } = this.read();
    if (shown === real) {
      clearInterval(this.timer);
      this.timer = 0;
    } else this.show(Math.abs(real - shown) < SNAP_DISTANCE ? real : shown + (real - shown) / 3);
  }
}
