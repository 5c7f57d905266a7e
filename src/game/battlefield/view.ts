import type { int } from '../../kernel/asc';
import { Cor } from '../general/Cor';
import { perBattle } from '../general/perBattle';
import type { Box } from '../general/place';
import { Battle } from './battleState';

/** The size of the view, in pixels. The strip below it holds the counters. */
export const VIEWWINDOWWIDTH = 640;
export const VIEWWINDOWHEIGHT = 450;
/**
 * The visible part of the map, in pixels of the map. On wide screens, it includes the strips beside the game's area.
 * `hasMoved` is true if the view has changed since the last frame, and in the first frame of a battle.
 */
const state = perBattle(() => ({ left: Number.NaN, top: 0, right: 0, bottom: 0, hasMoved: true }));
export const view: Readonly<typeof state> = state;

/** Updates `view` from the position of the camera. */
export function updateView(): void {
  const { x, y } = Battle.mapContainer;
  const { sideMargin: side } = Cor;
  const left = -x - side;
  const top = -y;
  state.hasMoved = state.left !== left || state.top !== top || state.right !== VIEWWINDOWWIDTH - x + side;
  state.left = left;
  state.right = VIEWWINDOWWIDTH - x + side;
  state.top = top;
  state.bottom = VIEWWINDOWHEIGHT - y;
}
/**
 * Returns true if a point is in the view, or less than `border` pixels outside. If `border` is negative, points close
 * to the edge don't count as in the view.
 */
export const isInView = (x: number, y: number, border: int): boolean =>
  x > view.left - border && x < view.right + border && y > view.top - border && y < view.bottom + border;

export const isBoxInView = (x: number, y: number, { side, above, below }: Box): boolean =>
  x + side > view.left && x - side < view.right && y + below > view.top && y - above < view.bottom;
