// The player's pointer in the battle: where it is, what it is over, and what a press does.
import type { int } from '../../kernel/asc';
import { type DisplayObject, Mouse, MouseEvent, type MovieClip, type Stage } from '../../playerglobal/flash';
import { Cor } from '../Cor';
import { Gamepad } from '../Gamepad';
import { Config } from '../game/Config';
import { Controller } from '../game/Controller';
import { Main } from '../game/Main';
import { Options } from '../game/Options';
import { Input } from '../general/Input';
import { Key } from '../general/Key';
import { Partner } from '../Partner';
import { GamePanel } from '../panels/GamePanel';
import { SoundController } from '../sound/SoundController';
import { make } from '../symbols/make';
import type { ArmyUnitInPlay } from './ArmyUnitInPlay';
import { BuildingDestructorMain as Battle } from './BuildingDestructorMain';
import { holdLand, holdMap } from './camera';
import { hasBegun, isAlive, nearestUnit, seekShip, selectUnit } from './command';
import { deployQueue, temp_SpawnTheUnitNow } from './dropShip';
import { announce, Message, showUnitInfo } from './hud';
import { isPointerOnMap, landUnderPointer } from './miniMap';
import { addCrosshair, aimFrom, moveCameraByStick, removeCrosshair } from './sticks';
import { UnitConfig } from './UnitConfig';

/** From this frame of the introduction on the pointer is the battle's. */
const POINTER_FRAME = 5;
const TRANSPORT = 18;
/** So near, at most, a unit stands that boards a transport. */
const BOARDING_DISTANCE = 150;
/** So far from the middle of a soldier he is still meant. */
const THUMB = 36;
/** The door of a transport, behind its middle. */
const DOOR = 30;
const LAST_BOARDING_FRAME = 10;
const OFF_SCREEN = -10000;
// frames of the pointer
const AIM = 1;
const CHOOSE = 2;

const introduction = (): int => Controller.root?.pleaseWaitMessage?.currentFrame ?? 0;

/** Shows the battle's own pointer over the battlefield, the system's elsewhere. */
function showPointer(): void {
  const { root } = Controller;
  const target = root?.mouseTarget;
  if (!root || !target) return;
  const { mouseX, mouseY } = root.stage as Stage;
  const [x, y] = [Cor.corX_(mouseX), Cor.corY_(mouseY)];
  const isOver =
    !Battle.confirmingAirStrike &&
    introduction() >= POINTER_FRAME &&
    x > -Cor.getGamepadDiv() &&
    mouseX < Gamepad.viewport.width &&
    y > 30 &&
    y < Battle.VIEWWINDOWHEIGHT - 30;
  target.visible = isOver && !Partner.isMobile;
  if (!isOver) {
    Mouse.show();
    return;
  }
  Mouse.hide();
  target.x = x;
  target.y = y;
}

const toGrid = (place: number): number => {
  const start = place - (place % Config.GRIDSIZE);
  return start > place ? start - Config.GRIDSIZE / 2 : start;
};
/** Where the selected unit aims: at the pointer, on phones where the stick says. */
function UpdateMouseWorld(): void {
  const camera = Battle.gameContainer;
  if (!camera) return;
  Battle.mouseXGlobal = Input.mouseX;
  Battle.mouseYGlobal = Input.mouseY;
  if (!Partner.isMobile) {
    Battle.mouseXWorld = Input.mouseX - camera.x;
    Battle.mouseYWorld = Input.mouseY - camera.y;
  } else if (Battle.selectedUnit) aimFrom(Battle.selectedUnit);
  Battle.mouseXWorldGrid = toGrid(Battle.mouseXWorld);
  Battle.mouseYWorldGrid = toGrid(Battle.mouseYWorld);
  const { crosshair, selectedUnit } = Battle;
  if (!Battle.el || !crosshair) return;
  crosshair.visible = selectedUnit !== null;
  if (!selectedUnit) return;
  crosshair.rotation = Battle.joystickAngle;
  crosshair.x = selectedUnit.x + camera.x;
  crosshair.y = selectedUnit.y + camera.y;
}

// boarding

let boarding: { readonly clip: MovieClip; readonly transport: MovieClip } | null = null;
const doorOf = ({ x, scaleX }: MovieClip): number => x - DOOR * scaleX;

function board(transport: ArmyUnitInPlay, passenger: ArmyUnitInPlay): void {
  transport.loadUnit(passenger);
  if (!transport.clip || !passenger.clip) return;
  const clip = boarding?.clip ?? make<MovieClip & { readonly unit: MovieClip }>('LoadUpAnim');
  (clip.getChildByName('unit') as MovieClip | null)?.gotoAndStop(passenger.clip.currentFrame);
  clip.x = passenger.clip.x;
  clip.y = passenger.clip.y;
  Battle.explosionContainer?.addChild(clip);
  boarding = { clip, transport: transport.clip };
}
/** Draws who boards to the door. */
function moveBoarding(): void {
  if (!boarding) return;
  const { clip, transport } = boarding;
  if (clip.currentFrame < LAST_BOARDING_FRAME) {
    clip.x += (doorOf(transport) - clip.x) / 2;
    clip.y += (transport.y - clip.y) / 2;
  } else {
    remove(clip);
    boarding = null;
  }
}

// what the pointer is over

const isOver = (clip: DisplayObject | null | undefined): boolean =>
  clip?.hitTestPoint(Cor.corX(Battle.mouseXGlobal), Cor.corY(Battle.mouseYGlobal)) ?? false;
function isOverShip(): boolean {
  const ship = Battle.dropshipGraphic;
  return !deployQueue.length && ship?.parent != null && isOver(ship.clickArea);
}
/** On the sign that leads to somebody, or on the hint that calls him. */
const isOverCall = (): boolean =>
  isOver(Controller.root?.wayBack) || (!Battle.selectedUnit && isOver(Controller.root?.hint));
/** While there is nobody to fire, a thumb may come down beside him who is meant. */
function unitBesideThumb(): ArmyUnitInPlay | null {
  const { x = 0, y = 0 } = Battle.gameContainer ?? {};
  const unit = Battle.selectedUnit ? null : nearestUnit(Battle.mouseXGlobal - x);
  const isBeside = (distance: number): boolean => Math.abs(distance) < THUMB;
  return unit && isBeside(unit.x + x - Battle.mouseXGlobal) && isBeside(unit.y + y - Battle.mouseYGlobal) ? unit : null;
}

/** Once a frame: a press is used up, or the pointer shows what one would do. */
function clickOrHover(): void {
  if (introduction() > POINTER_FRAME) {
    const isPressed = Battle.mousePressed && !Battle.overSpecialButton;
    if (isPressed) Battle.mousePressed = false;
    (isPressed ? click : hover)();
    meetExpected();
  }
  press.isSeen = true;
  if (press.isOver) endPress();
}
function click(): void {
  if (isOverCall()) {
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
  if (Battle.positioningUnit) {
    temp_SpawnTheUnitNow();
    return;
  }
  const clicked = Battle.testForUnit_mouse() ?? unitBesideThumb();
  if (clicked && hasBegun() && !clicked.deploying && clicked !== Battle.selectedUnit) {
    chooseByPointer(clicked);
    return;
  }
  if (clicked?.deploying && !Battle.selectedUnit) {
    expected = clicked;
    return;
  }
  const unit = Battle.selectedUnit;
  const isOnField = Battle.mouseYGlobal < Battle.VIEWWINDOWHEIGHT;
  // the map reaches into the field: there a press is a shot, if somebody can fire
  if (isPointerOnMap() && !(unit && isOnField)) {
    holdMap(landUnderPointer);
    return;
  }
  if (!unit) holdLand();
  if (!unit || unit.destroyed || !isAlive(unit) || !isOnField || Battle.confirmingAirStrike) return;
  unit.fire();
  Battle.mousePressed = unit.armyUnitStat.unitDefArray[UnitConfig.RAPIDFIRE]; // until the button goes up
}
/** Clicked on his way out of the ship: he is chosen when he is there, unless somebody else is by then. */
let expected: ArmyUnitInPlay | null = null;
function meetExpected(): void {
  if (!expected || expected.deploying) return;
  if (isAlive(expected) && !Battle.selectedUnit) chooseByPointer(expected);
  expected = null;
}
function chooseByPointer(unit: ArmyUnitInPlay): void {
  if (Battle.enterArrowClip?.parent && Battle.selectedUnit) board(unit, Battle.selectedUnit);
  if (Partner.isMobile) addCrosshair();
  selectUnit(unit);
  if (unit.isMechSuit) announce(Message.MECH_SUIT);
  SoundController.playSound(unit.isMechSuit ? 'selectmechsound' : 'select');
}
/** The view goes to him, and he is commanded. */
function goTo(unit: ArmyUnitInPlay): void {
  if (unit !== Battle.selectedUnit) chooseByPointer(unit);
  Battle.scrolledSinceLastMove = false;
  Battle.overrideScrolling = true;
}

function hover(): void {
  const { root } = Controller;
  const isShip = isOverShip();
  const unit = isShip ? null : Battle.testForUnit_mouse();
  const other = unit && unit !== Battle.selectedUnit && isAlive(unit) && !unit.inTransport ? unit : null;
  showInfo(other);
  if (!other || !inviteToBoard(other)) remove(Battle.enterArrowClip);
  root?.mouseTarget?.gotoAndStop(isShip || isOverCall() || (other && !Partner.isMobile) ? CHOOSE : AIM);
  if (isShip && root?.arrows_overlay?.currentLabel !== 'off') root?.arrows_overlay?.gotoAndStop('off');
}
function showInfo(unit: ArmyUnitInPlay | null): void {
  const info = Controller.root?.hoverUnitInfo;
  if (info) info.x = OFF_SCREEN;
  if (unit) showUnitInfo(info, unit);
}
/** Arrows show that the selected unit can board; who stands too far away is asked to come closer. */
function inviteToBoard({ clip: transport, armyUnitStat, transporting }: ArmyUnitInPlay): boolean {
  const unit = Battle.selectedUnit;
  if (armyUnitStat.unitType !== TRANSPORT || transporting || !transport || !unit?.clip) return false;
  if (unit.armyUnitStat.unitDefArray[UnitConfig.FULLMOVEMENT]) return false;
  const { x, y } = unit.clip;
  const isNear = Math.abs(x - transport.x) < BOARDING_DISTANCE && Math.abs(y - transport.y) < BOARDING_DISTANCE;
  if (!isNear) {
    const message = Controller.root?.getCloserMessage;
    if (message?.currentFrame === 1) message.gotoAndPlay(2);
    return false;
  }
  const arrows = Battle.enterArrowClip ?? make<MovieClip>('EnterArrows');
  Battle.enterArrowClip = arrows;
  arrows.x = doorOf(transport);
  arrows.y = transport.y;
  Battle.explosionContainer?.addChild(arrows);
  return true;
}
const remove = (clip: DisplayObject | null): void => {
  clip?.parent?.removeChild(clip);
};

/** A tap may be over before a frame has come: it lasts until one has seen it. */
const press = { isSeen: false, isOver: false };
/** The stage tells it of a press, anywhere. */
function clickHandler(): void {
  Battle.mousePressed = true;
  Battle.mousePressed_forceFire = true;
  press.isSeen = false;
  press.isOver = false;
}
function clickReleaseHandler(): void {
  const isElsewhere =
    Battle.overSpecialButton || Battle.confirmingAirStrike || GamePanel.panelOpen || Options.optionsPanelOpen;
  if (press.isSeen || isElsewhere) endPress();
  else press.isOver = true;
}
function endPress(): void {
  Battle.mousePressed = false;
  Battle.mousePressed_forceFire = false;
  press.isOver = false;
}
function openInput(): void {
  const { root } = Controller;
  if (!root?.stage) return;
  new Input(root);
  Key.initialize(root.stage);
  root.stage.addEventListener(MouseEvent.MOUSE_DOWN, clickHandler);
  root.stage.addEventListener(MouseEvent.MOUSE_UP, clickReleaseHandler);
}
function closeInput(): void {
  Controller.root?.stage?.removeEventListener(MouseEvent.MOUSE_DOWN, clickHandler);
  Controller.root?.stage?.removeEventListener(MouseEvent.MOUSE_UP, clickReleaseHandler);
  endPress();
  boarding = null;
  expected = null;
  Battle.inGame = false;
  removeCrosshair();
}

Battle.__provide({
  __openInput: openInput,
  __closeInput: closeInput,
  __showPointer: showPointer,
  __followPointer() {
    UpdateMouseWorld();
    moveBoarding();
  },
  __clickOrHover: clickOrHover,
  __moveCameraByStick: moveCameraByStick,
});
