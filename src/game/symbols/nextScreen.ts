import type { MainTimeline } from './MainTimeline';
import { spread } from './spareTime';

/** Where most players go from a screen. */
const NEXT: ReadonlyMap<string | null, string> = new Map([
  ['loader', 'menu'],
  ['menu', 'levelSelect'],
  ['levelSelect', 'levelSetUp'],
  ['levelSetUp', 'theGame'],
]);
/** The battle's plain sky, which shows at low quality alone. */
const HIDDEN = ['sky'];
/** No frame has this label. */
const NONE = '';
let steps: Generator<void> | null = null;

/** Draws the next screen while the player looks at this one, so that it opens without a halt. What this one didn't need of its own goes. */
export function prepareNextScreen(root: MainTimeline): void {
  steps?.return(undefined);
  steps = root.__prepareFrame(NEXT.get(root.currentLabel) ?? NONE, HIDDEN);
  spread(root, steps);
}
