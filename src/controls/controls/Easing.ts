import type { uint } from '../../kernel/asc';
import { clearInterval, setInterval } from '../../playerglobal/utils/functions';

/** Milliseconds between two steps of the animation. */
const INTERVAL = 17;
/** If the shown value differs from the real one by less than this, it becomes equal at once. */
const SNAP_DISTANCE = 0.5;

/**
 * Animates a value that is shown, such as the angle of a steering wheel, towards the real one. Each step covers a third
 * of the difference. The timer stops when both values are equal.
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
