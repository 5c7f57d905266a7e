import { TimerEvent } from '../events/inputEvents';
import { Timer } from '../utils/Timer';

/** Started any number of times, the timer does its work once, a tick later. */
export function later(work: () => void): Timer {
  const timer = new Timer(1);
  timer.addEventListener(TimerEvent.TIMER, () => {
    timer.stop();
    work();
  });
  return timer;
}
