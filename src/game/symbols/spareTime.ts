import { Event, type MovieClip } from '../../playerglobal/flash';
import { clock } from '../clock';

/** Milliseconds of each frame, for all work together. */
const SLICE = 4;
/** What a step answers that has to wait for the next frame. */
export const LATER = 'later';
/** What was begun last goes first. */
const works: Iterator<unknown>[] = [];
let screen: string | null = null;

/** Takes steps in every frame, as many as there is time for, until there are none left. */
export function spread(root: MovieClip, steps: Iterator<unknown>): void {
  works.push(steps);
  root.addEventListener(Event.EXIT_FRAME, goOn);
}
function goOn({ currentTarget }: Event): void {
  const root = currentTarget as MovieClip;
  const hasTurned = root.currentLabel !== screen;
  screen = root.currentLabel;
  if (hasTurned) return; // a frame that opens a screen has enough to do
  const end = clock.now() + SLICE;
  for (let i = works.length - 1; i >= 0 && clock.now() < end; ) {
    const { done, value } = (works[i] as Iterator<unknown>).next();
    if (done) works.splice(i, 1);
    if (done || value === LATER) i--;
  }
  if (!works.length) root.removeEventListener(Event.EXIT_FRAME, goOn);
}
