// What a battle shows is made ready beforehand, a little with each frame of the menu, so that nothing halts.
import { Event, type MovieClip } from '../../playerglobal/flash';
import { ClipPreRenderer } from '../buildingDestructor/ClipPreRenderer';
import { prepareEffects } from '../buildingDestructor/effects';
import { prepareExplosions } from '../buildingDestructor/explosionPictures';
import type { MainTimeline } from './MainTimeline';
import { make } from './make';

function* steps(root: MainTimeline): Generator<void> {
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
  yield* prepareExplosions();
}
let left: Generator<void> | null = null;

/** Begins once, with the first menu. */
export function prepareBattlePictures(root: MainTimeline): void {
  if (left) return;
  const pictures = steps(root);
  left = pictures;
  const goOn = (): void => {
    if (pictures.next().done) root.removeEventListener(Event.ENTER_FRAME, goOn);
  };
  root.addEventListener(Event.ENTER_FRAME, goOn);
}
/** The battle is here: what is still to come comes now. */
export function finishBattlePictures(): void {
  while (left && !left.next().done);
}
