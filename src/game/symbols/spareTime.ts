import { Event, type MovieClip } from '../../playerglobal/flash';
import { clock } from '../clock';

/** Milliseconds of each frame, for all work together. */
const SLICE = 4;
/** What a step answers that has to wait for the next frame. */
export const LATER = 'later';
/** What was begun last goes first. */
const works: Iterator<unknown>[] = [];

/** Takes steps in every frame, as many as there is time for, until there are none left. */
export function spread(root: MovieClip, steps: Iterator<unknown>): void {
  works.push(steps);
  root.addEventListener(Event.ENTER_FRAME, goOn);
}
function goOn({ currentTarget }: Event): void {
  const end = clock.now() + SLICE;
  for (let i = works.length - 1; i >= 0 && clock.now() < end; ) {
    const { done, value } = (works[i] as Iterator<unknown>).next();
    if (done) works.splice(i, 1);
    if (done || value === LATER) i--;
  }
  if (!works.length) (currentTarget as MovieClip).removeEventListener(Event.ENTER_FRAME, goOn);
}
