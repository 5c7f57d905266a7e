import { TimerEvent } from '../events/inputEvents';
import { Timer } from '../utils/Timer';

/** Returns a timer that calls `work` once, 1 ms after it was started. Starting it again before that has no effect. */
export function later(work: () => void): Timer {
  const timer = new Timer(1);
  timer.addEventListener(TimerEvent.TIMER, () => {
    timer.stop();
    work();
  });
  return timer;
}
