import { Event, type MovieClip } from '../../playerglobal/flash';
import { clock } from '../clock';

/** Milliseconds of each frame. */
const SLICE = 4;
/** What a step answers that has to wait for the next frame. */
export const LATER = 'later';

/** Takes steps in every frame, as many as there is time for, until there are none left. */
export function spread(root: MovieClip, steps: Iterator<unknown>): void {
  const goOn = (): void => {
    const end = clock.now() + SLICE;
    while (clock.now() < end) {
      const { done, value } = steps.next();
      if (done) root.removeEventListener(Event.ENTER_FRAME, goOn);
      if (done || value === LATER) return;
    }
  };
  root.addEventListener(Event.ENTER_FRAME, goOn);
}
