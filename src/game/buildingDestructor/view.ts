import type { int } from '../../kernel/asc';
import { Cor } from '../Cor';
import { GAME_WIDTH } from '../fitGame';
import { Controller } from '../game/Controller';
import { BuildingDestructorMain } from './BuildingDestructorMain';

/** What is seen of the map, in its pixels, with the strips around the game's area that larger screens show. */
export const view = { left: 0, top: 0, right: 0, bottom: 0, hasMoved: true };

/** How far the stage reaches beyond each side of the game's area, in its own pixels. */
export function sideMargin(): number {
  const { stage } = Controller.root ?? {};
  return stage && Cor.gamepadScale ? Math.max(stage.stageWidth / Cor.gamepadScale - GAME_WIDTH, 0) / 2 : 0;
}

/** All that stands in a new battle is new to the view. */
export function forgetView(): void {
  view.left = Number.NaN;
}
/** Brings the limits of the view in line with the camera. */
export function updateView(): void {
  const { gameContainer, VIEWWINDOWWIDTH, VIEWWINDOWHEIGHT } = BuildingDestructorMain;
  const x = gameContainer?.x ?? 0;
  const y = gameContainer?.y ?? 0;
  const side = sideMargin();
  const above = Cor.deltaY / Cor.gamepadScale || 0;
  const left = -x - side;
  const top = -y - above;
  view.hasMoved = view.left !== left || view.top !== top || view.right !== VIEWWINDOWWIDTH - x + side;
  view.left = left;
  view.right = VIEWWINDOWWIDTH - x + side;
  view.top = top;
  view.bottom = VIEWWINDOWHEIGHT - y + above;
}
/** Whether a point is seen, or lies so near beside that. */
export const isInView = (x: number, y: number, border: int): boolean =>
  x > view.left - border && x < view.right + border && y > view.top - border && y < view.bottom + border;

/** What a clip covers around its place, whichever way it looks. */
export interface Box {
  readonly side: number;
  readonly above: number;
  readonly below: number;
}
export const isBoxInView = (x: number, y: number, { side, above, below }: Box): boolean =>
  x + side > view.left && x - side < view.right && y + below > view.top && y - above < view.bottom;
