// The on-screen sticks of phones. The left one moves the unit. The right one aims when it is turned, and fires when it
// is tapped. A third one moves the camera.
import {
  clearTimeout,
  type Event,
  Keyboard,
  KeyboardEvent,
  type MovieClip,
  Point,
  setTimeout,
} from '../../playerglobal/flash';
import { Gamepad } from '../Gamepad';
import { Controller } from '../game/Controller';
import { Trig } from '../general/Trig';
import { make } from '../symbols/make';
import type { ArmyUnitInPlay } from './ArmyUnitInPlay';
import { Battle } from './battleState';
import { scrollH, scrollV } from './camera';
import { autoSelectUnit, fireByStick } from './command';

interface StickEvent extends Event {
  readonly control: { readonly position: string };
  // despite the name, the position of the stick: from -1 (left, up) to 1 (right, down)
  readonly velocityX: number;
  readonly velocityY: number;
  /** The direction of the stick in degrees, clockwise from straight up. */
  readonly angle: number;
}

// positions closer to the centre of a stick than this have no effect; 1 is the edge
const LEFT_DEAD_ZONE = 0.15;
const RIGHT_DEAD_ZONE = 0.2;
/** The longest touch that counts as a tap, in milliseconds. */
const TAP = 300;
/** The value of `aimDistance` while the right stick is pushed to its edge. */
const AIM_DISTANCE = 200;

/** Distance between the selected unit and the point that it aims at, in pixels. `joystickAngle` is the direction. */
let aimDistance = AIM_DISTANCE;
/** Position of the right stick when it was touched. */
const startPosition = new Point();

const HANDLERS: readonly [type: string, handler: (event: never) => void][] = [
  [KeyboardEvent.KEY_DOWN, onKeyDown],
  ['joystickStart', onTouch],
  ['joystickChange', onChange],
  ['joystickEnd', onRelease],
  ['cameraStart', onCameraTouch],
  ['cameraChange', onCameraChange],
  ['cameraEnd', onCameraRelease],
];
/**
 * Called when a unit is selected. In each battle, the first call adds the crosshair and the listeners of the sticks.
 */
export function addCrosshair(): void {
  const { root } = Controller;
  if (Battle.el || !root) return;
  Battle.el = true;
  Battle.crosshair = make<MovieClip>('Skarnhold_comp_fla::target_3184');
  root.gameContainer?.addChild(Battle.crosshair);
  for (const [type, handler] of HANDLERS) root.stage?.addEventListener(type, handler);
}
/**
 * Removes the crosshair and the listeners of the sticks. Resets the sticks, so that held ones don't affect the next
 * battle.
 */
export function removeCrosshair(): void {
  if (!Battle.el) return;
  Battle.el = false;
  for (const [type, handler] of HANDLERS) Controller.root?.stage?.removeEventListener(type, handler);
  const { crosshair } = Battle;
  crosshair?.parent?.removeChild(crosshair);
  Battle.crosshair = null;
  Battle.cameraMove = false;
  steerBy(0, 0);
  endTurn();
}

const isLeft = ({ control }: StickEvent): boolean => control.position === Gamepad.CONTROL_POSITION_TYPE_LEFT;
function steerBy(x: number, y: number): void {
  Battle.joystickLeft = x < -LEFT_DEAD_ZONE;
  Battle.joystickRight = x > LEFT_DEAD_ZONE;
  Battle.joystickUp = y < -LEFT_DEAD_ZONE;
  Battle.joystickDown = y > LEFT_DEAD_ZONE;
}

function onTouch(event: StickEvent): void {
  if (isLeft(event)) return;
  startPosition.setTo(event.velocityX, event.velocityY);
  Battle.canFire = true;
  clearTimeout(Battle.intervalBefore);
  Battle.intervalBefore = setTimeout(() => {
    Battle.canFire = false;
  }, TAP);
}
function onChange(event: StickEvent): void {
  if (isLeft(event)) steerBy(event.velocityX, event.velocityY);
  else aim(event);
}
const pointsLeft = (angle: number): boolean => angle > 180;
/**
 * Turns the aim by the angle by which the stick has been turned since it left its dead zone. If the stick is pushed to
 * the other side, the unit turns round and its aim is mirrored.
 */
function aim({ velocityX, velocityY, angle }: StickEvent): void {
  Battle.jDistance = Math.hypot(velocityX - startPosition.x, velocityY - startPosition.y);
  const isOut = Math.abs(velocityX) > RIGHT_DEAD_ZONE || Math.abs(velocityY) > RIGHT_DEAD_ZONE;
  if (!Battle.startAngleAssignment) {
    if (!isOut || Battle.jDistance < RIGHT_DEAD_ZONE) return;
    Battle.startAngle = angle;
    Battle.startAngleAssignment = true;
  }
  Battle.scale_angle = angle;
  Battle.joystickAngle = (Battle.lastJoystickAngle + angle - Battle.startAngle + 360) % 360;
  if (Math.abs(velocityX) > RIGHT_DEAD_ZONE && pointsLeft(Battle.joystickAngle) !== velocityX < 0) {
    Battle.joystickAngle = 360 - Battle.joystickAngle;
    Battle.lastJoystickAngle = Battle.joystickAngle;
    Battle.startAngle = angle;
  }
  aimDistance = AIM_DISTANCE * Math.hypot(velocityX, velocityY);
}
/** Sets the point that a unit aims at, from the unit's position, `joystickAngle` and `aimDistance`. */
export function aimFrom({ x, y }: ArmyUnitInPlay): void {
  const radians = Battle.joystickAngle / Trig.RADCONVERT;
  Battle.mouseXWorld = x + aimDistance * Math.sin(radians);
  Battle.mouseYWorld = y - aimDistance * Math.cos(radians);
}
function onRelease(event: StickEvent): void {
  if (isLeft(event)) {
    steerBy(0, 0);
    return;
  }
  if (Battle.jDistance < RIGHT_DEAD_ZONE && Battle.canFire) {
    fireByStick();
    clearTimeout(Battle.intervalBefore);
  }
  endTurn();
}
/** Ends the turn of the right stick. The unit continues to aim in the same direction. */
function endTurn(): void {
  Battle.startAngleAssignment = false;
  Battle.lastJoystickAngle = Battle.joystickAngle;
  Battle.jDistance = 0;
}

function onCameraTouch(): void {
  Battle.cameraMove = true;
}
function onCameraChange({ velocityX, velocityY }: StickEvent): void {
  Battle.eventVelocityX = Math.trunc(velocityX);
  Battle.eventVelocityY = Math.trunc(velocityY);
}
function onCameraRelease(): void {
  Battle.cameraMove = false;
}
/** Scrolls the view while the camera stick is held. Called once a frame, even while the level is being built. */
export function moveCameraByStick(): void {
  if (!Battle.cameraMove) return;
  if (Battle.eventVelocityX) scrollH(-Battle.eventVelocityX);
  if (Battle.eventVelocityY) scrollV(-Battle.eventVelocityY);
}

/** F acts as a press at the pointer's position. P selects the next unit; an on-screen button sends this key. */
function onKeyDown({ keyCode }: KeyboardEvent): void {
  if (keyCode === Keyboard.F) Battle.mousePressed = true;
  else if (keyCode === Keyboard.P) autoSelectUnit();
}
