// The on-screen sticks of phones. The left one moves the unit. The right one aims when it is turned, and fires when it
// is tapped. A third one moves the camera.
import type { Clips } from 'film-clips';
import { GamepadCameraEvent, GamepadJoystickEvent, type GamepadStickEvent } from '../../controls/events/gamepadEvents';
import { Gamepad } from '../../controls/Gamepad';
import { Keyboard, KeyboardEvent } from '../../playerglobal/flash';
import { Battle } from '../battlefield/battleState';
import { clock } from '../general/clock';
import { make } from '../general/make';
import { perBattle } from '../general/perBattle';
import { screen } from '../general/screen';
import { scrollH, scrollV } from './camera';
import { quickSelectUnit } from './command';
import { leftStick, press, stickAim } from './input';
import { isPaused } from './phase';
import { selection } from './selection';

// positions closer to the centre of a stick than this have no effect; 1 is the edge
const LEFT_DEAD_ZONE = 0.15;
const RIGHT_DEAD_ZONE = 0.2;
/** The longest touch that counts as a tap, in milliseconds. */
const TAP = 300;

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
export const stickClips = perBattle(() => ({
  /** The sign around the selected unit that shows where it aims. Null on desktops. */
  crosshair: null as Clips['target_3184'] | null,
}));
/** Called on phones when a battle begins. Also adds the crosshair, which stays hidden until a unit is selected. */
export function connectSticks(): void {
  for (const [type, handler] of HANDLERS) screen.root?.stage?.addEventListener(type, handler);
  const crosshair = make('Skarnhold_comp_fla::target_3184');
  crosshair.visible = false;
  stickClips.crosshair = crosshair;
  screen.battleScreen.gameContainer.addChild(crosshair);
}
export function disconnectSticks(): void {
  for (const [type, handler] of HANDLERS) screen.root?.stage?.removeEventListener(type, handler);
  const { crosshair } = stickClips;
  crosshair?.parent?.removeChild(crosshair);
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
/**
 * Turns the aim by the angle by which the stick has been turned since it left its dead zone. If the stick is pushed to
 * the other side, the unit turns round and its aim is mirrored.
 */
function turnAim({ velocityX, velocityY, angle }: GamepadStickEvent): void {
  rightStick.distance = Math.hypot(velocityX - rightStick.startX, velocityY - rightStick.startY);
  if (rightStick.turn === null) {
    const isOut = Math.abs(velocityX) > RIGHT_DEAD_ZONE || Math.abs(velocityY) > RIGHT_DEAD_ZONE;
    if (!isOut || rightStick.distance < RIGHT_DEAD_ZONE) return;
    rightStick.turn = stickAim.angle - angle;
  }
  stickAim.angle = (rightStick.turn + angle + 360) % 360;
  if (Math.abs(velocityX) > RIGHT_DEAD_ZONE && stickAim.isLeftOf() !== velocityX < 0) {
    stickAim.angle = 360 - stickAim.angle;
    rightStick.turn = stickAim.angle - angle;
  }
  stickAim.push = Math.hypot(velocityX, velocityY);
}
/** Shows the crosshair around the selected unit. Called once a frame. */
export function showCrosshair(): void {
  const { crosshair } = stickClips;
  const { unit } = selection;
  if (!crosshair) return;
  crosshair.visible = unit !== null;
  if (!unit) return;
  crosshair.rotation = stickAim.angle;
  crosshair.x = unit.x + Battle.mapContainer.x;
  crosshair.y = unit.y + Battle.mapContainer.y;
}
function onRelease(event: GamepadStickEvent): void {
  if (isLeft(event)) {
    steerBy(0, 0);
    return;
  }
  if (rightStick.distance < RIGHT_DEAD_ZONE && clock.now() - rightStick.startTime <= TAP && !isPaused())
    press.requestShot();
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
  scrollH(-cameraStick.x);
  scrollV(-cameraStick.y);
}

/** F acts as a click at the pointer's position. P selects the next unit; an on-screen button sends this key. */
function onKeyDown({ keyCode }: KeyboardEvent): void {
  if (keyCode === Keyboard.F) press.requestClick();
  else if (keyCode === Keyboard.P) quickSelectUnit(1);
}
