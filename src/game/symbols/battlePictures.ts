// What a battle shows is made ready beforehand, a little with each frame of the menu, so that nothing halts.
import type { MovieClip } from '../../playerglobal/flash';
import { ClipPreRenderer } from '../buildingDestructor/ClipPreRenderer';
import { prepareEffects } from '../buildingDestructor/effectPictures';
import { readDescriptions } from '../buildingDestructor/LevelData';
import { rehearseCollapse } from '../buildingDestructor/rehearsal';
import type { MainTimeline } from './MainTimeline';
import { make } from './make';
import { LATER, spread } from './spareTime';

function* steps(root: MainTimeline): Generator<void> {
  readDescriptions();
  yield;
  const tiles: MovieClip[] = []; // by the layer of a level
  for (const [layer, name] of [
    [0, 'BgLayerTiles'],
    [1, 'AllTiles'],
    [6, 'FrontLayerTiles'],
  ] as const) {
    tiles[layer] = make(name);
    yield;
  }
  ClipPreRenderer.startPreRenderer(tiles); // goes on by itself, and takes longest
  yield* prepareEffects(root);
}
let left: Generator<void> | null = null;
const rehearsal = rehearseCollapse();

function* allSteps(pictures: Generator<void>): Generator<unknown> {
  yield* pictures;
  while (!ClipPreRenderer.preRenderDone) yield LATER;
  yield* rehearsal;
}
/** Begins once, with the first menu. */
export function prepareBattlePictures(root: MainTimeline): void {
  if (left) return;
  left = steps(root);
  spread(root, allSteps(left));
}
/** The battle is here: what is still to come comes now. */
export function finishBattlePictures(): void {
  while (left && !left.next().done);
  rehearsal.return(undefined);
}
