// The sticks of phones: the left one moves, the right one aims like a dial and fires by a tap, the camera's moves the view.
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
import { BuildingDestructorMain as Battle } from './BuildingDestructorMain';
import { autoSelectUnit, fireByStick } from './command';

interface StickEvent extends Event {
  readonly control: { readonly position: string };
  // how far it is turned out, -1 to 1
  readonly velocityX: number;
  readonly velocityY: number;
  /** In degrees, clockwise from straight up. */
  readonly angle: number;
}

/** Less than this the left stick moves nobody. */
const LEFT_REST = 0.15;
/** Less than this the right stick is only touched. */
const RIGHT_REST = 0.2;
/** The longest tap, in milliseconds. */
const TAP = 300;
const AIM_DISTANCE = 200;

/** How far from the selected unit it aims; `joystickAngle` says where to. */
let aimDistance = AIM_DISTANCE;
/** How far out the stick was when it was touched. */
const touched = new Point();

const HANDLERS: readonly [type: string, handler: (event: never) => void][] = [
  [KeyboardEvent.KEY_DOWN, onKeyDown],
  ['joystickStart', onTouch],
  ['joystickChange', onChange],
  ['joystickEnd', onRelease],
  ['cameraStart', onCameraIn],
  ['cameraChange', onCamera],
  ['cameraEnd', onCameraOut],
];
/** From the first unit that is chosen to the end of the battle. */
export function addCrosshair(): void {
  const { root } = Controller;
  if (Battle.el || !root) return;
  Battle.el = true;
  Battle.crosshair = make<MovieClip>('Skarnhold_comp_fla::target_3184');
  root.gameContainer?.addChild(Battle.crosshair);
  for (const [type, handler] of HANDLERS) root.stage?.addEventListener(type, handler);
}
/** Sticks that are still held say nothing more: the next battle begins at rest. */
export function removeCrosshair(): void {
  if (!Battle.el) return;
  Battle.el = false;
  for (const [type, handler] of HANDLERS) Controller.root?.stage?.removeEventListener(type, handler);
  const { crosshair } = Battle;
  crosshair?.parent?.removeChild(crosshair);
  Battle.crosshair = null;
  Battle.cameraMove = false;
  steerBy(0, 0);
}

const isLeft = ({ control }: StickEvent): boolean => control.position === Gamepad.CONTROL_POSITION_TYPE_LEFT;
function steerBy(x: number, y: number): void {
  Battle.joystickLeft = x < -LEFT_REST;
  Battle.joystickRight = x > LEFT_REST;
  Battle.joystickUp = y < -LEFT_REST;
  Battle.joystickDown = y > LEFT_REST;
}

function onTouch(event: StickEvent): void {
  if (isLeft(event)) return;
  touched.setTo(event.velocityX, event.velocityY);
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
/** A dial: the aim turns by what the stick is turned since it was first out. Pushed to the other side, it turns the unit round, which aims as high as before. */
function aim({ velocityX, velocityY, angle }: StickEvent): void {
  Battle.jDistance = Math.hypot(velocityX - touched.x, velocityY - touched.y);
  const isOut = Math.abs(velocityX) > RIGHT_REST || Math.abs(velocityY) > RIGHT_REST;
  if (!Battle.startAngleAssignment) {
    if (!isOut || Battle.jDistance < RIGHT_REST) return;
    Battle.startAngle = angle;
    Battle.startAngleAssignment = true;
  }
  Battle.scale_angle = angle;
  Battle.joystickAngle = (Battle.lastJoystickAngle + angle - Battle.startAngle + 360) % 360;
  if (Math.abs(velocityX) > RIGHT_REST && pointsLeft(Battle.joystickAngle) !== velocityX < 0) {
    Battle.joystickAngle = 360 - Battle.joystickAngle;
    Battle.lastJoystickAngle = Battle.joystickAngle;
    Battle.startAngle = angle;
  }
  aimDistance = AIM_DISTANCE * Math.hypot(velocityX, velocityY);
}
/** The aim goes with the unit. */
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
  Battle.startAngleAssignment = false;
  Battle.lastJoystickAngle = Battle.joystickAngle;
  if (Battle.jDistance < RIGHT_REST && Battle.canFire) {
    fireByStick();
    clearTimeout(Battle.intervalBefore);
  }
  Battle.jDistance = 0;
}

function onCameraIn(): void {
  Battle.cameraMove = true;
}
function onCamera({ velocityX, velocityY }: StickEvent): void {
  Battle.eventVelocityX = Math.trunc(velocityX);
  Battle.eventVelocityY = Math.trunc(velocityY);
}
function onCameraOut(): void {
  Battle.cameraMove = false;
}
/** Once a frame, even while the level is being built. */
export function moveCameraByStick(): void {
  if (!Battle.cameraMove) return;
  if (Battle.eventVelocityX) Battle.scrollH(-Battle.eventVelocityX);
  if (Battle.eventVelocityY) Battle.scrollV(-Battle.eventVelocityY);
}

function onKeyDown({ keyCode }: KeyboardEvent): void {
  if (keyCode === Keyboard.F) Battle.mousePressed = true;
  else if (keyCode === Keyboard.P) autoSelectUnit();
}
