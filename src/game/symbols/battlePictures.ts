// What a battle shows is made ready beforehand, a little with each frame of the menu, so that nothing halts.
import { Event, type MovieClip } from '../../playerglobal/flash';
import { ClipPreRenderer } from '../buildingDestructor/ClipPreRenderer';
import { Cor } from '../Cor';
import { particleSystem } from '../pending';
import type { MainTimeline } from './MainTimeline';
import { make } from './make';

/** The particles of the battle, which knows them by their place: symbol, scale, and multipliers of red, green and blue. */
const PARTICLES: readonly (readonly [name: string, scale: number, r: number, g: number, b: number])[] = [
  ['FireballAnim', 0.5, 1, 1, 1],
  ['RubbleParticles', 3, 1, 1, 1],
  ['StarParticles', 1, 0, 1, 0],
  ['StarParticles', 1, 0, 1, 1],
  ['StarParticles', 1, 0, 0, 1],
  ['StarParticles', 1, 1, 0, 1],
  ['SteamParticle1', 1, 1, 1, 1],
  ['SteamParticle2', 0.75, 1, 1, 1],
  ['SteamParticle3', 1.1, 1, 1, 1],
  ['SteamParticle1', 0.5, 0.4, 0.4, 0.4],
  ['SteamParticle2', 0.75, 0.4, 0.4, 0.4],
  ['SteamParticle3', 0.6, 0.4, 0.4, 0.4],
  ['SteamParticle1', 1, 0.4, 0.4, 1],
  ['SteamParticle2', 0.75, 0.7, 0.7, 1],
  ['SteamParticle3', 1.1, 0.4, 0.4, 0.6],
  ['MistParticle', 0.6, 1, 1, 1],
  ['HurricaneParticle', 2, 1, 1, 1],
  ['FireballAnim', 0.75, 1, 1, 0.7],
  ['MistParticle', 0.45, 0.8, 0.8, 0.8],
  ['AntiGravParticle', 1, 1, 1, 1],
];

function* steps(root: MainTimeline): Generator<void> {
  const particles = particleSystem();
  particles?.init(root, Cor.bWidth, 450);
  for (const [name, ...look] of PARTICLES) {
    particles?.addParticleSprite(make(name), ...look);
    yield;
  }
  const tiles: MovieClip[] = []; // by the layer of a level
  for (const [layer, name] of [
    [0, 'BgLayerTiles'],
    [1, 'AllTiles'],
    [6, 'FrontLayerTiles'],
  ] as const) {
    tiles[layer] = make(name);
    yield;
  }
  ClipPreRenderer.startPreRenderer(tiles);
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
