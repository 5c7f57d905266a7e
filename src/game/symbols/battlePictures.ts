// What a battle shows is made ready beforehand, a little with each frame of the menu, so that nothing halts.
import { Event, type MovieClip } from '../../playerglobal/flash';
import { ClipPreRenderer } from '../buildingDestructor/ClipPreRenderer';
import { prepareEffects } from '../buildingDestructor/effectPictures';
import '../buildingDestructor/effects';
import { rehearseCollapse } from '../buildingDestructor/rehearsal';
import { clock } from '../clock';
import type { MainTimeline } from './MainTimeline';
import { make } from './make';

/** Milliseconds of each frame. */
const SLICE = 4;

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
}
let left: Generator<void> | null = null;
const rehearsal = rehearseCollapse();

/** Begins once, with the first menu. */
export function prepareBattlePictures(root: MainTimeline): void {
  if (left) return;
  const pictures = steps(root);
  left = pictures;
  const goOn = (): void => {
    const end = clock.now() + SLICE;
    while (clock.now() < end) {
      if (!pictures.next().done) continue;
      if (!ClipPreRenderer.preRenderDone) return;
      if (!rehearsal.next().done) continue;
      root.removeEventListener(Event.ENTER_FRAME, goOn);
      return;
    }
  };
  root.addEventListener(Event.ENTER_FRAME, goOn);
}
/** The battle is here: what is still to come comes now. */
export function finishBattlePictures(): void {
  while (left && !left.next().done);
  rehearsal.return(undefined);
}
