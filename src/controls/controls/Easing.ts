import type { uint } from '../../kernel/asc';
import { clearInterval, setInterval } from '../../playerglobal/utils/functions';

/** In milliseconds. */
const INTERVAL = 17;
const NEAR = 0.5;

/** Lets what is shown come after the real value, a third of the way at each step. Nothing runs once it has arrived. */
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
    } else this.show(Math.abs(real - shown) < NEAR ? real : shown + (real - shown) / 3);
  }
}
