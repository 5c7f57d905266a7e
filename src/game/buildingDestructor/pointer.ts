// Handles the player's pointer in the battle: its position, what is under it, and clicks.
import type { Clips } from 'film-clips';
import type { int } from '../../kernel/asc';
import { type DisplayObject, Event, Mouse, MouseEvent, type MovieClip, type Stage } from '../../playerglobal/flash';
import { Cor } from '../Cor';
import { Main } from '../game/Main';
import { Key } from '../general/Key';
import { make } from '../general/make';
import { perBattle } from '../general/perBattle';
import { screen } from '../general/screen';
import { Partner } from '../Partner';
import { SoundController } from '../sound/SoundController';
import type { ArmyUnitInPlay } from './ArmyUnitInPlay';
import { Battle } from './battleState';
import { cameraState, onResize, startMiniMapDrag, startViewDrag } from './camera';
import { nearestUnit, seekShip, selectUnit } from './command';
import { temp_SpawnTheUnitNow } from './dropShip';
import { announce, Message, showUnitInfo } from './hud';
import { aim, pointer, press } from './input';
import { isPointerOnMap, levelPointAtPointer } from './miniMap';
import { currentPhase } from './phase';
import { testForUnit_mouse } from './pointQueries';
import { addCrosshair, aimFrom, removeCrosshair } from './sticks';
import { loadUnit } from './units/transit';
import { VIEWWINDOWHEIGHT, VIEWWINDOWWIDTH } from './view';

/** The battle reacts to the pointer once the loading screen's animation has reached this frame. */
const POINTER_FRAME = 5;
/** The largest distance from which a unit can board a transport, in pixels along each axis. */
const BOARDING_DISTANCE = 150;
/** A tap within this distance of a unit's centre selects it. In pixels along each axis. */
const TAP_RADIUS = 36;
/** The distance from a transport's centre back to its door, in pixels. */
const DOOR = 30;
const LAST_BOARDING_FRAME = 10;
const OFF_SCREEN = -10000;
// frame numbers of the pointer's clip
const AIM = 1;
const SELECT = 2;

/** Returns the current frame of the loading screen's animation. */
const loadingFrame = (): int => screen.battleScreen?.pleaseWaitMessage.currentFrame ?? 0;

/** Shows the battle's own pointer over the battlefield, and the system's pointer elsewhere. */
export function showPointer(): void {
  const { battleScreen } = screen;
  if (!battleScreen) return;
  const target = battleScreen.mouseTarget;
  const { mouseX, mouseY } = battleScreen.stage as Stage;
  const [x, y] = [Cor.corX_(mouseX), Cor.corY_(mouseY)];
  const isOver =
    currentPhase() !== 'confirming' &&
    loadingFrame() >= POINTER_FRAME &&
    x > -Cor.sideMargin &&
    x < VIEWWINDOWWIDTH + Cor.sideMargin &&
    y > 30 &&
    y < VIEWWINDOWHEIGHT - 30;
  target.visible = isOver && !Partner.isMobile;
  if (!isOver) {
    Mouse.show();
    return;
  }
  Mouse.hide();
  target.x = x;
  target.y = y;
}

/**
 * Updates the point that the selected unit aims at. It is at the pointer, or on phones in the direction that the player
 * has set by the right stick. Called once a frame.
 */
export function updateAim(): void {
  const camera = Battle.gameContainer;
  if (!camera) return;
  if (!Partner.isMobile) {
    aim.x = pointer.x - camera.x;
    aim.y = pointer.y - camera.y;
  } else if (Battle.selectedUnit) aimFrom(Battle.selectedUnit);
  const { crosshair, selectedUnit } = Battle;
  if (!crosshair) return;
  crosshair.visible = selectedUnit !== null;
  if (!selectedUnit) return;
  crosshair.rotation = aim.angle;
  crosshair.x = selectedUnit.x + camera.x;
  crosshair.y = selectedUnit.y + camera.y;
}

const boarding = perBattle(() => ({
  /** The animation of a unit that boards a transport. Null if no unit is boarding. */
  clip: null as Clips['LoadUpAnim'] | null,
  transport: null as MovieClip | null,
}));
/** The arrows that invite the selected unit to board a transport. All battles use the same clip. */
let enterArrows: MovieClip | null = null;
/** Returns the x of a transport's door. */
const doorOf = ({ x, scaleX }: MovieClip): number => x - DOOR * scaleX;

function board(transport: ArmyUnitInPlay, passenger: ArmyUnitInPlay): void {
  loadUnit(transport, passenger);
  if (!transport.clip || !passenger.clip) return;
  const clip = boarding.clip ?? make('LoadUpAnim');
  clip.unit.gotoAndStop(passenger.clip.currentFrame);
  clip.x = passenger.clip.x;
  clip.y = passenger.clip.y;
  Battle.explosionContainer?.addChild(clip);
  boarding.clip = clip;
  boarding.transport = transport.clip;
}
/** Moves the animation of a boarding unit towards the door of the transport. Called once a frame. */
export function moveBoarding(): void {
  const { clip, transport } = boarding;
  if (!clip || !transport) return;
  if (clip.currentFrame < LAST_BOARDING_FRAME) {
    clip.x += (doorOf(transport) - clip.x) / 2;
    clip.y += (transport.y - clip.y) / 2;
  } else {
    remove(clip);
    boarding.clip = null;
  }
}

// finding out what is under the pointer

const isPointerOver = (clip: DisplayObject | null | undefined): boolean =>
  clip?.hitTestPoint(Cor.corX(pointer.x), Cor.corY(pointer.y)) ?? false;
function isOverShip(): boolean {
  const ship = Battle.dropshipGraphic;
  return !Battle.deployQueue.length && ship?.parent != null && isPointerOver(ship.clickArea);
}
/**
 * Returns true if a click would move the view to a unit or to the drop ship. That is so if the pointer is over the sign
 * that points to them or, while no unit is selected, over the text that tells the player what to do.
 */
const isOverSignOrHint = (): boolean =>
  isPointerOver(screen.battleScreen?.wayBack) || (!Battle.selectedUnit && isPointerOver(screen.battleScreen?.hint));
/**
 * Returns a unit close to the pointer, so that a tap needn't hit the unit exactly. Returns null while a unit is
 * selected, because a tap is then a shot.
 */
function unitNearPointer(): ArmyUnitInPlay | null {
  const { x = 0, y = 0 } = Battle.gameContainer ?? {};
  const unit = Battle.selectedUnit ? null : nearestUnit(pointer.x - x);
  const isBeside = (distance: number): boolean => Math.abs(distance) < TAP_RADIUS;
  return unit && isBeside(unit.x + x - pointer.x) && isBeside(unit.y + y - pointer.y) ? unit : null;
}

/** Handles a new click. Without one, shows what a click would do. Called once a frame. */
export function clickOrHover(): void {
  if (loadingFrame() > POINTER_FRAME) {
    const isPressed = press.isNew && !Battle.overSpecialButton;
    if (isPressed) press.isNew = false;
    (isPressed ? click : hover)();
    selectPendingUnit();
  }
  release.isDue = true;
  if (release.isRequested) endPress();
}
function click(): void {
  if (isOverSignOrHint()) {
    const called = Battle.selectedUnit ?? nearestUnit();
    if (called) goTo(called);
    else seekShip();
    return;
  }
  if (isOverShip()) {
    Main.inGamePanel?.openPanel('deployNewUnit');
    const instructions = Battle.dropshipGraphic?.instructions;
    if (instructions?.currentLabel === 'on') instructions.gotoAndStop('off');
    return;
  }
  if (temp_SpawnTheUnitNow()) return;
  const clicked = testForUnit_mouse() ?? unitNearPointer();
  if (clicked && currentPhase() === 'running' && !clicked.deploying && clicked !== Battle.selectedUnit) {
    selectByPointer(clicked);
    return;
  }
  if (clicked?.deploying && !Battle.selectedUnit) {
    pending.unit = clicked;
    return;
  }
  const unit = Battle.selectedUnit;
  const isOnField = pointer.y < VIEWWINDOWHEIGHT;
  // The mini map overlaps the battlefield. If a unit is selected, a press on the overlapping part is a shot.
  if (isPointerOnMap() && !(unit && isOnField)) {
    startMiniMapDrag(levelPointAtPointer);
    return;
  }
  if (!unit) startViewDrag();
  if (!unit?.__isAlive || unit.destroyed || !isOnField) return;
  unit.fire();
  // with rapid fire, the press counts as new in the next frame, until the button is released
  press.isNew = unit.type.isRapidFire;
}

/**
 * A unit that was clicked on its way from the drop ship. It is selected when it arrives, unless another unit is selected
 * then.
 */
const pending = perBattle(() => ({ unit: null as ArmyUnitInPlay | null }));
function selectPendingUnit(): void {
  const { unit } = pending;
  if (!unit || unit.deploying) return;
  if (unit.__isAlive && !Battle.selectedUnit) selectByPointer(unit);
  pending.unit = null;
}
function selectByPointer(unit: ArmyUnitInPlay): void {
  if (enterArrows?.parent && Battle.selectedUnit) board(unit, Battle.selectedUnit);
  if (Partner.isMobile) addCrosshair();
  selectUnit(unit);
  if (unit.type.isMech) announce(Message.MECH_SUIT);
  SoundController.playSound(unit.type.isMech ? 'selectmechsound' : 'select');
}
/** Selects a unit and moves the view to it. */
function goTo(unit: ArmyUnitInPlay): void {
  if (unit !== Battle.selectedUnit) selectByPointer(unit);
  cameraState.scrolledSinceLastMove = false;
  cameraState.overrideScrolling = true;
}

function hover(): void {
  const { battleScreen } = screen;
  const isShip = isOverShip();
  const unit = isShip ? null : testForUnit_mouse();
  const other = unit && unit !== Battle.selectedUnit && unit.__isAlive && !unit.inTransport ? unit : null;
  showInfo(other);
  if (!other || !inviteToBoard(other)) remove(enterArrows);
  pointer.isSelecting = isShip || isOverSignOrHint() || (other !== null && !Partner.isMobile);
  battleScreen?.mouseTarget.gotoAndStop(pointer.isSelecting ? SELECT : AIM);
  if (isShip && battleScreen?.arrows_overlay.currentLabel !== 'off') battleScreen?.arrows_overlay.gotoAndStop('off');
}
function showInfo(unit: ArmyUnitInPlay | null): void {
  const info = screen.battleScreen?.hoverUnitInfo;
  if (info) info.x = OFF_SCREEN;
  if (unit) showUnitInfo(info, unit);
}
/**
 * Returns true if the selected unit can board the given unit, and shows arrows at its door. Otherwise returns false. If
 * the selected unit is only too far away, a message says so.
 */
function inviteToBoard({ clip: transport, type, transporting }: ArmyUnitInPlay): boolean {
  const unit = Battle.selectedUnit;
  if (!type.isTransport || transporting || !transport || !unit?.clip || unit.type.flies) return false;
  const { x, y } = unit.clip;
  const isNear = Math.abs(x - transport.x) < BOARDING_DISTANCE && Math.abs(y - transport.y) < BOARDING_DISTANCE;
  if (!isNear) {
    const message = screen.battleScreen?.getCloserMessage;
    if (message?.currentFrame === 1) message.gotoAndPlay(2);
    return false;
  }
  enterArrows ??= make('EnterArrows');
  enterArrows.x = doorOf(transport);
  enterArrows.y = transport.y;
  Battle.explosionContainer?.addChild(enterArrows);
  return true;
}
const remove = (clip: DisplayObject | null): void => {
  clip?.parent?.removeChild(clip);
};

// listening to the pointer

/** A press can be shorter than a frame. Its release then takes effect only after the next frame has handled the press. */
const release = perBattle(() => ({
  /** True once a frame has handled the press. */
  isDue: false,
  /** True if the button was released before that. */
  isRequested: false,
}));
function placePointer({ stageX, stageY }: MouseEvent): void {
  pointer.x = Cor.corX_(stageX);
  pointer.y = Cor.corY_(stageY);
}
/** Called when the mouse button or a finger is pressed anywhere on the stage. No move event precedes a touch. */
function clickHandler(event: MouseEvent): void {
  placePointer(event);
  press.isNew = press.isDown = press.firesGroup = true;
  press.isReleased = false;
  press.x = pointer.x;
  press.y = pointer.y;
  release.isDue = release.isRequested = false;
}
function clickReleaseHandler(): void {
  const isPaused = ['covered', 'confirming'].includes(currentPhase());
  if (release.isDue || Battle.overSpecialButton || isPaused) endPress();
  else release.isRequested = true;
}
function endPress(): void {
  press.isReleased = press.isDown;
  press.isNew = press.isDown = press.firesGroup = release.isRequested = false;
}
const LISTENERS: readonly [type: string, listener: (event: never) => void][] = [
  [MouseEvent.MOUSE_MOVE, placePointer],
  [MouseEvent.MOUSE_DOWN, clickHandler],
  [MouseEvent.MOUSE_UP, clickReleaseHandler],
  [Event.RESIZE, onResize],
];
export function openInput(): void {
  const { stage } = screen.root ?? {};
  if (!stage) return;
  Key.initialize(stage);
  for (const [type, listener] of LISTENERS) stage.addEventListener(type, listener);
}
export function closeInput(): void {
  for (const [type, listener] of LISTENERS) screen.root?.stage?.removeEventListener(type, listener);
  removeCrosshair();
}
