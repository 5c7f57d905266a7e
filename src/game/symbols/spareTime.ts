import { Event, type MovieClip } from '../../playerglobal/flash';
import { clock } from '../general/clock';

/** The time that all background tasks together can use in a frame, in milliseconds. */
const SLICE = 4;
/** A task yields this value to pause until the next frame. */
export const NEXT_FRAME = 'next frame';
/** The background tasks. The newest one runs first. */
const tasks: Iterator<unknown>[] = [];
let screen: string | null = null;

/** Runs a task in the background. In each frame, it runs as many steps as the time allows. */
export function runInBackground(root: MovieClip, steps: Iterator<unknown>): void {
  tasks.push(steps);
  root.addEventListener(Event.EXIT_FRAME, runTasks);
}
function runTasks({ currentTarget }: Event): void {
  const root = currentTarget as MovieClip;
  const isNewScreen = root.currentLabel !== screen;
  screen = root.currentLabel;
  if (isNewScreen) return; // opening a screen takes long enough, so other tasks pause in this frame
  const end = clock.now() + SLICE;
  for (let i = tasks.length - 1; i >= 0 && clock.now() < end; ) {
    const { done, value } = tasks[i]!.next();
    if (done) tasks.splice(i, 1);
    if (done || value === NEXT_FRAME) i--;
  }
  if (!tasks.length) root.removeEventListener(Event.EXIT_FRAME, runTasks);
}
