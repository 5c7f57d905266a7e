// The landscape behind the map. It consists of two clips, which move slower than the map.
import type { int } from '../../kernel/asc';
import { MovieClip } from '../../playerglobal/flash';
import { Battle } from '../battlefield/battleState';
import { Options } from '../game/Options';
import { make } from '../general/make';
import { perBattle } from '../general/perBattle';
import { screen } from '../general/screen';
import { tintLayers } from './landLight';

const background = perBattle(() => ({
  /** The parent of both clips. */
  layer: new MovieClip(),
  far: null as MovieClip | null,
  near: null as MovieClip | null,
  /** The type of land, which is also the frame number of the clips. */
  land: 0,
  // vertical offsets of the clips, in pixels
  nearY: 0,
  farY: 0,
}));

export function addBackground(container: MovieClip): void {
  if (!container.stage) return; // nobody would see it, and creating it takes time
  const { layer } = background;
  const far = make('ParallaxFG2');
  const near = make('ParallaxFG1');
  for (const clip of [far, near]) {
    clip.visible = false; // until the first frames of the battle, because the type of land isn't known yet
    layer.addChild(clip);
  }
  container.addChild(layer);
  Object.assign(background, { far, near });
}
export function removeBackground(): void {
  background.layer.parent?.removeChild(background.layer);
}
/** Sets the type of land and the vertical offsets of the clips. Called when the level's document has been read. */
export function setLandscape(land: int, nearY: number, farY: number): void {
  Object.assign(background, { land, nearY, farY });
  tintLayers(land);
}

/** Shows the landscape. At low quality there is only the sky. Called once a frame. */
export function showBackground(): void {
  const { gameContainer, sky } = screen.battleScreen;
  const { layer, near, far, land } = background;
  if (!near || !far) return;
  const isLow = Options.qualitySetting === Options.LOW;
  sky.visible = isLow;
  if (isLow) {
    layer.parent?.removeChild(layer);
    return;
  }
  if (near.currentFrame !== land) {
    near.gotoAndStop(land);
    far.gotoAndStop(land);
  }
  if (!layer.parent) gameContainer.addChildAt(layer, 0);
  if (far.visible)
    near.visible = true; // one frame after the far one, because it takes long to draw them for the first time
  else far.visible = true;
}
/** Moves the near clip at half of the camera's speed and the far one at a quarter. Both repeat horizontally. */
export function scrollBackground(): void {
  if (Options.qualitySetting === Options.LOW) return;
  place(background.near, 2, background.nearY);
  place(background.far, 4, background.farY);
}
function place(clip: MovieClip | null, distance: number, height: number): void {
  if (!clip) return;
  const { x, y } = Battle.mapContainer;
  clip.x = Math.trunc((x / distance) % (clip.width / 2)) || 0;
  clip.y = Math.trunc(y / distance + height);
}
