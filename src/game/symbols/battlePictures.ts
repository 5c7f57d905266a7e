// Renders the pictures of the battle while the player is in the menu, a little in each frame, so that the battle
// doesn't stutter.
import type { MovieClip } from '../../playerglobal/flash';
import { ClipPreRenderer } from '../battlefield/ClipPreRenderer';
import { prepareEffects } from '../battlefield/effectPictures';
import { BACK, FRONT, SOLID } from '../battlefield/layers';
import { rehearseCollapse } from '../buildingDestructor/rehearsal';
import { make } from '../general/make';
import { readDescriptions } from '../tables/LevelData';
import { NEXT_FRAME, runInBackground } from './spareTime';

function* steps(root: MovieClip): Generator<void> {
  readDescriptions();
  yield;
  const tiles: MovieClip[] = []; // indexed by layer
  for (const [layer, name] of [
    [BACK, 'BgLayerTiles'],
    [SOLID, 'AllTiles'],
    [FRONT, 'FrontLayerTiles'],
  ] as const) {
    tiles[layer] = make(name);
    yield;
  }
  // Renders the tiles on a timer of its own, while the next steps run. Started first, because it takes longest.
  ClipPreRenderer.startPreRenderer(tiles);
  yield* prepareEffects(root);
}
/** The steps that render pictures. Null until `prepareBattlePictures` is called. */
let pictureSteps: Generator<void> | null = null;
const rehearsal = rehearseCollapse();

function* allSteps(pictures: Generator<void>): Generator<unknown> {
  yield* pictures;
  while (!ClipPreRenderer.preRenderDone) yield NEXT_FRAME;
  yield* rehearsal;
}
/** Starts to render the pictures in the background. Later calls have no effect. */
export function prepareBattlePictures(root: MovieClip): void {
  if (pictureSteps) return;
  pictureSteps = steps(root);
  runInBackground(root, allSteps(pictureSteps));
}
/**
 * Called when a battle opens. Renders the remaining pictures at once. Stops `rehearsal`, which plays the collapse of a
 * building off-screen so that the first battle doesn't stutter.
 */
export function finishBattlePictures(): void {
  while (pictureSteps && !pictureSteps.next().done);
  rehearsal.return(undefined);
}
