// Tints the layers of the battle to match the type of land, because all lands share the same pictures. Units, enemies
// and explosions aren't tinted, so that they are easy to see.
import type { int } from '../../kernel/asc';
import { ColorTransform } from '../../playerglobal/flash';
import { Battle, LAYERS } from '../battlefield/battleState';

/** Factors for the red, green and blue of a colour, followed by numbers that are added to them. */
type Light = readonly [r: number, g: number, b: number, red: number, green: number, blue: number];
/**
 * The tint of each type of land. Type 1 isn't tinted. `LANDS` in assets/film/symbols/blocks-land.ts defines the
 * matching skies.
 */
const LIGHTS: Readonly<Record<int, Light | undefined>> = {
  2: [1.02, 0.8, 0.66, 34, 8, 4], // canyon: dry grass on red earth
  3: [0.6, 0.78, 0.92, 0, 6, 22], // night
  4: [0.8, 0.56, 0.62, 18, 0, 4], // ash, and a glow from below
  5: [1.06, 1.02, 0.94, 26, 22, 20], // chalk at noon
  6: [0.56, 0.94, 0.86, 0, 14, 18], // under a green moon
};
/** How strongly each layer is tinted, from 0 to 1. Walls and buildings keep more of their own colours. */
const SHARES: Readonly<Record<string, number | undefined>> = {
  frontChunksContainer_bg: 0.4,
  bgTilesContainer: 0.4,
  backTilesContainerBehind2: 1,
  groundTilesContainer: 1,
  backTilesContainerBehind: 1,
  backAnimLayer: 0.4,
  backTilesContainer: 0.4,
  front_frontTilesContainer: 1,
  frontChunksContainer_back: 0.4,
  frontChunksContainer: 1,
};
/** Tints the layers of the battle for a type of land. */
export function tintLayers(land: int): void {
  const light = LIGHTS[land];
  if (!light) return;
  for (const name of LAYERS) {
    const layer = Battle[name];
    const share = SHARES[name];
    if (!layer || !share) continue;
    const [r, g, b] = light.slice(0, 3).map((value) => 1 + (value - 1) * share);
    const [red, green, blue] = light.slice(3).map((value) => value * share);
    layer.transform.colorTransform = new ColorTransform(r, g, b, 1, red, green, blue);
  }
}
