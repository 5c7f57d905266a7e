// Whoever is called must be in the picture. Where he isn't, a sign says which way he is; the view goes there when it is tapped.
import type { DisplayObject, MovieClip } from '../../playerglobal/flash';
import { Controller } from '../game/Controller';
import { Trig } from '../general/Trig';
import { Partner } from '../Partner';
import type { ArmyUnitInPlay } from './ArmyUnitInPlay';
import { BuildingDestructorMain as Battle } from './BuildingDestructorMain';
import { nearestUnit } from './command';
import { canSendSomebody, isSending, shipDoor } from './dropShip';
import { isInView, sideMargin } from './view';

/** It has a label for each of those whom it leads to. */
export type WayBack = MovieClip & { readonly arrow?: DisplayObject };
type Goal = 'off' | 'soldier' | 'ship';

/** So near to the edge of the view nobody is looked for. */
const EDGE = 40;
/** The sign stands so far from the edge: there a press would scroll, and other arrows stand. */
const INSET = 90;
const HEIGHT = { highest: 104, lowest: 330 };
/** Where a thumb reaches it between the sticks of phones. */
const BETWEEN_STICKS = { left: 190, right: 450 };

let goal: Goal = 'off';
/** Where the way back leads to. */
export const wayBackTo = (): Goal => goal;

/** Once a frame. */
function showWayBack(): void {
  const unit = Battle.selectedUnit ?? nearestUnit();
  const { x, y } = unit ?? shipDoor;
  goal = isMissed(unit) && !isInView(x, y, -EDGE) ? (unit ? 'soldier' : 'ship') : 'off';
  const sign = Controller.root?.wayBack;
  if (!sign) return;
  if (sign.currentLabel !== goal) sign.gotoAndStop(goal);
  if (sign.arrow && Battle.gameContainer) point(sign, x + Battle.gameContainer.x, y + Battle.gameContainer.y);
}
/** The view comes back by itself to who is steered, and nobody needs the ship while somebody walks out of it. */
function isMissed(unit: ArmyUnitInPlay | null): boolean {
  if (Battle.levelCompleted) return false;
  if (unit) return unit !== Battle.selectedUnit || Battle.scrolledSinceLastMove;
  return canSendSomebody() && !isSending();
}
function point(sign: WayBack, x: number, y: number): void {
  const hasSticks = Partner.isMobile && Battle.selectedUnit !== null;
  const left = hasSticks ? BETWEEN_STICKS.left : INSET - sideMargin();
  const right = hasSticks ? BETWEEN_STICKS.right : Battle.VIEWWINDOWWIDTH + sideMargin() - INSET;
  sign.x = Math.min(Math.max(x, left), right);
  sign.y = hasSticks ? HEIGHT.highest : Math.min(Math.max(y, HEIGHT.highest), HEIGHT.lowest);
  if (sign.arrow) sign.arrow.rotation = Math.atan2(y - sign.y, x - sign.x) * Trig.RADCONVERT;
}

Battle.__provide({ __showWayBack: showWayBack });
