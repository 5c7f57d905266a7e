import type { MainTimeline } from './MainTimeline';
import { spread } from './spareTime';

/** Where most players go from a screen. */
const NEXT: ReadonlyMap<string | null, string> = new Map([
  ['loader', 'menu'],
  ['menu', 'levelSelect'],
  ['levelSelect', 'levelSetUp'],
  ['levelSetUp', 'theGame'],
]);
let steps: Generator<void> | null = null;

/** Draws the next screen while the player looks at this one, so that it opens without a halt. */
export function prepareNextScreen(root: MainTimeline): void {
  steps?.return(undefined);
  const next = NEXT.get(root.currentLabel);
  steps = next ? root.__prepareFrame(next) : null;
  if (steps) spread(root, steps);
}
