/** Size of the game in pixels, before it is scaled to fit the stage. */
export const GAME_WIDTH = 640;
export const GAME_HEIGHT = 480;

interface Area {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}
/**
 * Returns the position and scale at which the game fills an area without being cut. It is centred horizontally and
 * aligned to the top.
 */
export function fitGame({ x, y, width, height }: Area): { x: number; y: number; scale: number } {
  const scale = Math.min(width / GAME_WIDTH, height / GAME_HEIGHT);
  return { x: x + (width - GAME_WIDTH * scale) / 2, y, scale };
}
