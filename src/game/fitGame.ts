/** The area that the game is drawn for. */
export const GAME_WIDTH = 640;
export const GAME_HEIGHT = 480;

interface Area {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}
/** Where the game stands in an area: as large as it fits, centred in a wider one, at the top of a narrower one. */
export function fitGame({ x, y, width, height }: Area): { x: number; y: number; scale: number } {
  const scale = Math.min(width / GAME_WIDTH, height / GAME_HEIGHT);
  return { x: x + (width - GAME_WIDTH * scale) / 2, y, scale };
}
