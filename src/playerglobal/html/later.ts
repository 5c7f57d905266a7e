import { TimerEvent } from '../events/inputEvents';
import { Timer } from '../utils/Timer';

/** Returns a timer that runs `work` one tick after it was started, and only once if it is started repeatedly. */
export function later(work: () => void): Timer {
  const timer = new Timer(1);
  timer.addEventListener(TimerEvent.TIMER, () => {
    timer.stop();
    work();
  });
  return timer;
}
