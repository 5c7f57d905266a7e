// Handles the mouse or a finger in the battle. The listeners only note what happens. `clickOrHover` then handles a click
// once a frame.
import { type DisplayObject, Event, Mouse, MouseEvent } from '../../playerglobal/flash';
import { Battle } from '../battlefield/battleState';
import { VIEWWINDOWHEIGHT, VIEWWINDOWWIDTH } from '../battlefield/view';
import { Cor } from '../general/Cor';
import { Key } from '../general/Key';
import { Partner } from '../general/Partner';
import { perBattle } from '../general/perBattle';
import { isNear } from '../general/place';
import { screen } from '../general/screen';
import { GamePanel } from '../panels/GamePanel';
import { SoundController } from '../sound/SoundController';
import type { ArmyUnitInPlay } from './ArmyUnitInPlay';
import { boardIfInvited, inviteToBoard } from './boarding';
import { approach, follow, onResize, startMiniMapDrag, startViewDrag } from './camera';
import { fireShots, nearestUnit, seekShip, selectUnit } from './command';
import { deployQueue, placeTestUnit } from './dropShip';
import { announce, showUnitInfo } from './hud';
import { hovered, mouseAim, pointer, press } from './input';
import { isPointerOnMap, levelPointAtPointer } from './miniMap';
import { currentPhase, isPaused, progress } from './phase';
import { testForUnit_mouse } from './pointQueries';
import { selection } from './selection';
import { connectSticks, disconnectSticks } from './sticks';

/** The battle shows its pointer this many frames before the player's first command. Clicks count one frame later. */
const POINTER_LEAD = 2;
/** A tap within this distance of a unit's centre selects it. In pixels along each axis. */
const TAP_RADIUS = 36;

// listening to the pointer

function placePointer({ stageX, stageY }: MouseEvent): void {
  pointer.x = Cor.toGameX(stageX);
  pointer.y = Cor.toGameY(stageY);
}
/** Called when the mouse button or a finger is pressed anywhere on the stage. No move event precedes a touch. */
function onPress(event: MouseEvent): void {
  placePointer(event);
  press.begin();
}
/** Called when the button or the finger is released. A press that no frame will handle ends at once. */
function onRelease(): void {
  if (Battle.overSpecialButton || isPaused()) press.end();
  else press.release();
}
const LISTENERS: readonly [type: string, listener: (event: never) => void][] = [
  [MouseEvent.MOUSE_MOVE, placePointer],
  [MouseEvent.MOUSE_DOWN, onPress],
  [MouseEvent.MOUSE_UP, onRelease],
  [Event.RESIZE, onResize],
];
export function openInput(): void {
  const { stage } = screen.root ?? {};
  if (!stage) return;
  Key.initialize(stage);
  for (const [type, listener] of LISTENERS) stage.addEventListener(type, listener);
  if (Partner.isMobile) connectSticks();
}
export function closeInput(): void {
  for (const [type, listener] of LISTENERS) screen.root?.stage?.removeEventListener(type, listener);
  disconnectSticks();
}

/**
 * Handles a new click. Without one, shows what a click would do. Then fires the shots that the click or the right stick
 * has requested. Called once a frame, after all units have been updated, so that each shot is judged by their new state.
 */
export function clickOrHover(): void {
  if (progress.framesToStart < POINTER_LEAD) {
    if (press.isClickDue && !Battle.overSpecialButton) click();
    else hover();
    selectPendingUnit();
    fireShots();
  }
  press.endFrame();
}

// clicks

function click(): void {
  press.endClick();
  if (isOverSignOrHint()) goToUnits();
  else if (isOverShip()) openShip();
  else if (!placeTestUnit() && !clickUnit()) clickMap();
}
/** Moves the view to the selected unit, or selects the nearest one. If there is none, moves the view to the drop ship. */
function goToUnits(): void {
  const unit = selection.unit ?? nearestUnit();
  if (!unit) {
    seekShip();
    return;
  }
  if (unit !== selection.unit) selectByPointer(unit);
  follow();
  approach();
}
function openShip(): void {
  GamePanel.current?.openPanel('deployNewUnit');
  const instructions = Battle.dropshipGraphic?.instructions;
  if (instructions?.currentLabel === 'on') instructions.gotoAndStop('off');
}
/** Selects the unit at the pointer. Returns false if there is none that can be selected. */
function clickUnit(): boolean {
  const unit = testForUnit_mouse() ?? unitNearPointer();
  if (!unit || unit === selection.unit) return false;
  if (unit.deploying && !selection.unit) pending.unit = unit;
  else if (!unit.deploying && currentPhase() === 'running') selectByPointer(unit);
  else return false;
  return true;
}
/** Fires a shot if a unit is selected. Otherwise the player can drag the view. */
function clickMap(): void {
  const unit = selection.unit;
  const isOnField = pointer.y < VIEWWINDOWHEIGHT;
  // The mini map overlaps the battlefield. If a unit is selected, a press on the overlapping part is a shot.
  if (isPointerOnMap() && !(unit && isOnField)) startMiniMapDrag(levelPointAtPointer);
  else if (!unit) startViewDrag();
  else if (isOnField) {
    press.startFire();
    if (unit.type.isRapidFire && press.isDown) press.requestClick(); // fires again in the next frame
  }
}

/**
 * A unit that was clicked on its way from the drop ship. It is selected when it arrives, unless another unit is selected
 * then.
 */
const pending = perBattle(() => ({ unit: null as ArmyUnitInPlay | null }));
function selectPendingUnit(): void {
  const { unit } = pending;
  if (!unit || unit.deploying) return;
  if (unit.isAlive && !selection.unit) selectByPointer(unit);
  pending.unit = null;
}
function selectByPointer(unit: ArmyUnitInPlay): void {
  boardIfInvited(unit);
  selectUnit(unit);
  if (unit.type.isMech) announce('mechSuit');
  SoundController.playSound(unit.type.isMech ? 'selectmechsound' : 'select');
}

// what is under the pointer

const isPointerOver = (clip: DisplayObject | null): boolean =>
  clip?.hitTestPoint(Cor.toStageX(pointer.x), Cor.toStageY(pointer.y)) ?? false;
function isOverShip(): boolean {
  const ship = Battle.dropshipGraphic;
  return !deployQueue().length && ship?.parent != null && isPointerOver(ship.clickArea);
}
/**
 * Returns true if a click would move the view to a unit or to the drop ship. That is so if the pointer is over the sign
 * that points to them or, while no unit is selected, over the text that tells the player what to do.
 */
const isOverSignOrHint = (): boolean =>
  isPointerOver(screen.battleScreen.wayBack) || (!selection.unit && isPointerOver(screen.battleScreen.hint));
/**
 * Returns a unit close to the pointer, so that a tap needn't hit the unit exactly. Returns null while a unit is
 * selected, because a tap is then a shot.
 */
function unitNearPointer(): ArmyUnitInPlay | null {
  const { x, y } = Battle.mapContainer;
  const tap = { x: pointer.x - x, y: pointer.y - y };
  const unit = selection.unit ? null : nearestUnit(tap.x);
  return unit && isNear(unit, tap, TAP_RADIUS) ? unit : null;
}

// showing what the player points and aims at

function hover(): void {
  hovered.isShip = isOverShip();
  const unit = hovered.isShip ? null : testForUnit_mouse();
  const other = unit && unit !== selection.unit && unit.isAlive && !unit.inTransport ? unit : null;
  showInfo(other);
  inviteToBoard(other);
  const isSelectable = hovered.isShip || isOverSignOrHint() || (other !== null && !Partner.isMobile);
  screen.battleScreen.mouseTarget.gotoAndStop(isSelectable ? 'select' : 'aim');
  if (isSelectable || pointer.y >= VIEWWINDOWHEIGHT || Battle.overSpecialButton) press.stopGroupFire();
}
function showInfo(unit: ArmyUnitInPlay | null): void {
  const info = screen.battleScreen.hoverUnitInfo;
  info.visible = unit !== null;
  if (unit) showUnitInfo(info, unit);
}
/** Shows the battle's own pointer over the battlefield, and the system's pointer elsewhere. */
export function showPointer(): void {
  const { mouseTarget: target } = screen.battleScreen;
  if (!target.stage) return; // the battle runs without a screen
  const [x, y] = [Cor.toGameX(target.stage.mouseX), Cor.toGameY(target.stage.mouseY)];
  const isOver =
    currentPhase() !== 'confirming' &&
    progress.framesToStart <= POINTER_LEAD &&
    x > -Cor.sideMargin &&
    x < VIEWWINDOWWIDTH + Cor.sideMargin &&
    y > 30 &&
    y < VIEWWINDOWHEIGHT - 30;
  target.visible = isOver && !Partner.isMobile;
  if (isOver) Mouse.hide();
  else Mouse.show();
  target.x = x;
  target.y = y;
}
/** Updates the point of the map at the pointer. Called once a frame, because the map may have moved. */
export function updateAim(): void {
  mouseAim.x = pointer.x - Battle.mapContainer.x;
  mouseAim.y = pointer.y - Battle.mapContainer.y;
}
