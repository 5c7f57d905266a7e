// What the player does with the pointer and the sticks at the moment.
import { perBattle } from '../general/perBattle';

/** The pointer. The mouse stays where it is when a battle ends, so this persists. */
export const pointer = {
  // the position in the view, in pixels
  x: 0,
  y: 0,
  /** True if a press would select a unit or open the drop ship, instead of firing a shot. */
  isSelecting: false,
};
/** The latest press of the mouse button or a finger. */
export const press = perBattle(() => ({
  /** True until the battle has handled the press. */
  isNew: false,
  /** True while the button or the finger is down. A press that is shorter than a frame lasts until the next frame. */
  isDown: false,
  /** True from the end of a press to the end of the frame. */
  isReleased: false,
  // where the pointer was when it was pressed; its distance from there is how far the player has dragged it
  x: 0,
  y: 0,
  /** True while the press makes the group fire: until it ends, or the pointer leaves the battlefield. */
  firesGroup: false,
}));
/** The directions in which the left stick is pushed. */
export const leftStick = perBattle(() => ({ left: false, right: false, up: false, down: false }));
/**
 * What the selected unit aims at. The angle only changes when the player turns the right stick, so a new battle starts
 * with the angle of the last one.
 */
export const aim = {
  // the point of the map at the pointer, in pixels; on phones, the point that the right stick aims at
  x: 0,
  y: 0,
  /** The direction that the right stick has set, in degrees clockwise from straight up. */
  angle: 100,
};
