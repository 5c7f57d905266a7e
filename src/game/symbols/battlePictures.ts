// Renders the pictures of the battle while the player is in the menu, a little in each frame, so that the battle
// doesn't stutter.
import type { MovieClip } from '../../playerglobal/flash';
import { ClipPreRenderer } from '../buildingDestructor/ClipPreRenderer';
import { prepareEffects } from '../buildingDestructor/effectPictures';
import { readDescriptions } from '../buildingDestructor/LevelData';
import { rehearseCollapse } from '../buildingDestructor/rehearsal';
import type { MainTimeline } from './MainTimeline';
import { make } from './make';
import { NEXT_FRAME, runInBackground } from './spareTime';

function* steps(root: MainTimeline): Generator<void> {
  readDescriptions();
  yield;
  const tiles: MovieClip[] = []; // indexed by layer
  for (const [layer, name] of [
    [0, 'BgLayerTiles'],
    [1, 'AllTiles'],
    [6, 'FrontLayerTiles'],
  ] as const) {
    tiles[layer] = make(name);
    yield;
  }
  ClipPreRenderer.startPreRenderer(tiles); // uses a timer of its own, and takes longer than the other steps
  yield* prepareEffects(root);
}
let left: Generator<void> | null = null;
const rehearsal = rehearseCollapse();

function* allSteps(pictures: Generator<void>): Generator<unknown> {
  yield* pictures;
  while (!ClipPreRenderer.preRenderDone) yield NEXT_FRAME;
  yield* rehearsal;
}
/** Starts to render the pictures in the background. Later calls have no effect. */
export function prepareBattlePictures(root: MainTimeline): void {
  if (left) return;
  left = steps(root);
  runInBackground(root, allSteps(left));
}
/** Called when a battle opens. Renders the remaining pictures at once, and stops the collapse that is played off-screen. */
export function finishBattlePictures(): void {
  while (left && !left.next().done);
  rehearsal.return(undefined);
}
