// Tints the layers of the battle to match the type of land, because all lands share the same pictures. Units, enemies
// and explosions aren't tinted, so that they are easy to see.
import type { int } from '../../kernel/asc';
import { ColorTransform } from '../../playerglobal/flash';
import { Battle } from '../battlefield/battleState';

/** Factors for the red, green and blue of a colour, followed by numbers that are added to them. */
type Light = readonly [r: number, g: number, b: number, red: number, green: number, blue: number];
/**
 * The tint of each type of land. Type 1 isn't tinted. `LANDS` in assets/film/symbols/blocks-land.ts defines the
 * matching skies.
 */
const LIGHTS: Readonly<Record<int, Light | undefined>> = {
  2: [1.02, 0.8, 0.66, 34, 8, 4], // terraces in the evening
  3: [0.6, 0.78, 0.92, 0, 6, 22], // mire at night
  4: [0.8, 0.56, 0.62, 18, 0, 4], // burning land
  5: [1.06, 1.02, 0.94, 26, 22, 20], // white pillars at noon
  6: [0.56, 0.94, 0.86, 0, 14, 18], // hive of the aliens
};
/** How strongly each layer is tinted, from 0 to 1. Walls and buildings keep more of their own colours. */
// biome-ignore format: a line for each strength
const SHARES: Readonly<Record<keyof typeof Battle.layers, number>> = {
  earth: 1, ground: 1, bedrock: 1, plantsBehindUnits: 1, foreground: 1,
  backWalls: 0.4, backWallPieces: 0.4, scenery: 0.4, buildings: 0.4, buildingPieces: 0.4,
  objects: 0, units: 0, front: 0, animations: 0, explosions: 0,
};
/** Tints the layers of the battle for a type of land. */
export function tintLayers(land: int): void {
  const light = LIGHTS[land];
  if (!light) return;
  for (const [name, share] of Object.entries(SHARES)) {
    if (!share) continue;
    const [r, g, b] = light.slice(0, 3).map((value) => 1 + (value - 1) * share);
    const [red, green, blue] = light.slice(3).map((value) => value * share);
    const layer = Battle.layers[name as keyof typeof SHARES];
    layer.transform.colorTransform = new ColorTransform(r, g, b, 1, red, green, blue);
  }
}
