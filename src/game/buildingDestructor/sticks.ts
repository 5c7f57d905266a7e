// The on-screen sticks of phones. The left one moves the unit. The right one aims when it is turned, and fires when it
// is tapped. A third one moves the camera.
import { GamepadCameraEvent, GamepadJoystickEvent, type GamepadStickEvent } from '../../controls/events/gamepadEvents';
import { Gamepad } from '../../controls/Gamepad';
import { Keyboard, KeyboardEvent } from '../../playerglobal/flash';
import { Battle } from '../battlefield/battleState';
import { clock } from '../general/clock';
import { make } from '../general/make';
import { perBattle } from '../general/perBattle';
import { screen } from '../general/screen';
import { Trig } from '../general/Trig';
import type { ArmyUnitInPlay } from './ArmyUnitInPlay';
import { scrollH, scrollV } from './camera';
import { autoSelectUnit, fireByStick } from './command';
import { aim, leftStick, press } from './input';

// positions closer to the centre of a stick than this have no effect; 1 is the edge
const LEFT_DEAD_ZONE = 0.15;
const RIGHT_DEAD_ZONE = 0.2;
/** The longest touch that counts as a tap, in milliseconds. */
const TAP = 300;
/** The value of `aimDistance` while the right stick is pushed to its edge. */
const AIM_DISTANCE = 200;

/** Distance between the selected unit and the point that it aims at, in pixels. */
let aimDistance = AIM_DISTANCE;

const rightStick = perBattle(() => ({
  // the position of the stick when it was touched, and the time
  startX: 0,
  startY: 0,
  startTime: Number.NEGATIVE_INFINITY,
  /** The distance of the stick from where it was touched; 1: from the centre to the edge. */
  distance: 0,
  /** The angle of the aim minus that of the stick while the player turns it, otherwise null. In degrees. */
  turn: null as number | null,
}));
/** The direction in which the camera stick is pushed to its edge: -1, 0 or 1 for each axis. */
const cameraStick = perBattle(() => ({ x: 0, y: 0 }));

const HANDLERS: readonly [type: string, handler: (event: never) => void][] = [
  [KeyboardEvent.KEY_DOWN, onKeyDown],
  [GamepadJoystickEvent.START, onTouch],
  [GamepadJoystickEvent.CHANGE, onChange],
  [GamepadJoystickEvent.END, onRelease],
  [GamepadCameraEvent.CHANGE, onCameraChange],
  [GamepadCameraEvent.END, onCameraRelease],
];
/**
 * Called when a unit is selected. In each battle, the first call adds the crosshair and the listeners of the sticks.
 */
export function addCrosshair(): void {
  if (Battle.crosshair) return;
  Battle.crosshair = make('Skarnhold_comp_fla::target_3184');
  screen.battleScreen.gameContainer.addChild(Battle.crosshair);
  for (const [type, handler] of HANDLERS) screen.root?.stage?.addEventListener(type, handler);
}
export function removeCrosshair(): void {
  const { crosshair } = Battle;
  if (!crosshair) return;
  for (const [type, handler] of HANDLERS) screen.root?.stage?.removeEventListener(type, handler);
  crosshair.parent?.removeChild(crosshair);
  Battle.crosshair = null;
}

const isLeft = ({ control }: GamepadStickEvent): boolean => control?.position === Gamepad.CONTROL_POSITION_TYPE_LEFT;
function steerBy(x: number, y: number): void {
  leftStick.left = x < -LEFT_DEAD_ZONE;
  leftStick.right = x > LEFT_DEAD_ZONE;
  leftStick.up = y < -LEFT_DEAD_ZONE;
  leftStick.down = y > LEFT_DEAD_ZONE;
}

function onTouch(event: GamepadStickEvent): void {
  if (isLeft(event)) return;
  rightStick.startX = event.velocityX;
  rightStick.startY = event.velocityY;
  rightStick.startTime = clock.now();
  rightStick.distance = 0;
}
function onChange(event: GamepadStickEvent): void {
  if (isLeft(event)) steerBy(event.velocityX, event.velocityY);
  else turnAim(event);
}
const pointsLeft = (angle: number): boolean => angle > 180;
/**
 * Turns the aim by the angle by which the stick has been turned since it left its dead zone. If the stick is pushed to
 * the other side, the unit turns round and its aim is mirrored.
 */
function turnAim({ velocityX, velocityY, angle }: GamepadStickEvent): void {
  rightStick.distance = Math.hypot(velocityX - rightStick.startX, velocityY - rightStick.startY);
  if (rightStick.turn === null) {
    const isOut = Math.abs(velocityX) > RIGHT_DEAD_ZONE || Math.abs(velocityY) > RIGHT_DEAD_ZONE;
    if (!isOut || rightStick.distance < RIGHT_DEAD_ZONE) return;
    rightStick.turn = aim.angle - angle;
  }
  aim.angle = (rightStick.turn + angle + 360) % 360;
  if (Math.abs(velocityX) > RIGHT_DEAD_ZONE && pointsLeft(aim.angle) !== velocityX < 0) {
    aim.angle = 360 - aim.angle;
    rightStick.turn = aim.angle - angle;
  }
  aimDistance = AIM_DISTANCE * Math.hypot(velocityX, velocityY);
}
/** Sets the point that a unit aims at, from the unit's position, the angle of the aim and `aimDistance`. */
export function aimFrom({ x, y }: ArmyUnitInPlay): void {
  const radians = aim.angle / Trig.RADCONVERT;
  aim.x = x + aimDistance * Math.sin(radians);
  aim.y = y - aimDistance * Math.cos(radians);
}
function onRelease(event: GamepadStickEvent): void {
  if (isLeft(event)) {
    steerBy(0, 0);
    return;
  }
  if (rightStick.distance < RIGHT_DEAD_ZONE && clock.now() - rightStick.startTime <= TAP) fireByStick();
  rightStick.turn = null; // the unit continues to aim in the same direction
}

function onCameraChange({ velocityX, velocityY }: GamepadStickEvent): void {
  cameraStick.x = Math.trunc(velocityX);
  cameraStick.y = Math.trunc(velocityY);
}
function onCameraRelease(): void {
  cameraStick.x = cameraStick.y = 0;
}
/** Scrolls the view while the camera stick is held. Called once a frame, even while the level is being built. */
export function moveCameraByStick(): void {
  if (cameraStick.x) scrollH(-cameraStick.x);
  if (cameraStick.y) scrollV(-cameraStick.y);
}

/** F acts as a click at the pointer's position. P selects the next unit; an on-screen button sends this key. */
function onKeyDown({ keyCode }: KeyboardEvent): void {
  if (keyCode === Keyboard.F) press.isClickDue = true;
  else if (keyCode === Keyboard.P) autoSelectUnit();
}
