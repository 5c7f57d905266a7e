// A sign that points to the player's units or to the drop ship when they are off-screen. A tap on it moves the view to
// them.

import { Battle } from '../battlefield/battleState';
import { isInView, VIEWWINDOWWIDTH } from '../battlefield/view';
import { Cor } from '../general/Cor';
import { Partner } from '../general/Partner';
import { perBattle } from '../general/perBattle';
import { type BattleScreen, screen } from '../general/screen';
import { Trig } from '../general/Trig';
import type { ArmyUnitInPlay } from './ArmyUnitInPlay';
import { camera } from './camera';
import { nearestUnit } from './command';
import { canDeployUnit, isDeploying, shipDoor } from './dropShip';
import { results } from './scoring';
import { selection } from './selection';

type Goal = 'off' | 'soldier' | 'ship';

/** The sign is also shown if its goal is in view, but closer to the edge than this. In pixels. */
const EDGE = 40;
/**
 * The smallest distance between the sign and the left and right edges of the view, in pixels. The space beside the sign
 * is needed for the arrows to enemies and for scrolling by pointer.
 */
const SIGN_MARGIN = 90;
/** The range of the sign's y in the view, in pixels. */
const Y_RANGE = { highest: 104, lowest: 330 };
/** The range of the sign's x in the view on phones, between the two sticks. In pixels. */
const X_BETWEEN_STICKS = { left: 190, right: 450 };

const state = perBattle(() => ({ goal: 'off' as Goal }));
/** Returns what the sign points to off-screen: a unit, the drop ship, or "off" while the sign is hidden. */
export const wayBackTo = (): Goal => state.goal;

/** Shows a sign that points to a unit or the drop ship if the player needs it. Called once a frame. */
export function showWayBack(): void {
  const unit = selection.unit ?? nearestUnit();
  const { x, y } = unit ?? shipDoor;
  const goal = needsSign(unit) && !isInView(x, y, -EDGE) ? (unit ? 'soldier' : 'ship') : 'off';
  state.goal = goal;
  const sign = screen.battleScreen.wayBack;
  if (sign.currentLabel !== goal) sign.gotoAndStop(goal);
  if (sign.arrow) point(sign, x + Battle.mapContainer.x, y + Battle.mapContainer.y);
}
/**
 * Returns true if the player may need a sign that points to `unit` or, if that is null, to the drop ship. The camera
 * follows the selected unit by itself unless the player has scrolled away. The ship isn't needed while units leave it.
 */
function needsSign(unit: ArmyUnitInPlay | null): boolean {
  if (results.levelCompleted) return false;
  if (unit) return unit !== selection.unit || camera.mode === 'stay';
  return canDeployUnit() && !isDeploying();
}
function point(sign: BattleScreen['wayBack'], x: number, y: number): void {
  const hasSticks = Partner.isMobile && selection.unit !== null;
  const left = hasSticks ? X_BETWEEN_STICKS.left : SIGN_MARGIN - Cor.sideMargin;
  const right = hasSticks ? X_BETWEEN_STICKS.right : VIEWWINDOWWIDTH + Cor.sideMargin - SIGN_MARGIN;
  sign.x = Math.min(Math.max(x, left), right);
  sign.y = hasSticks ? Y_RANGE.highest : Math.min(Math.max(y, Y_RANGE.highest), Y_RANGE.lowest);
  if (sign.arrow) sign.arrow.rotation = Math.atan2(y - sign.y, x - sign.x) * Trig.RADCONVERT;
}
