// What the player does with the pointer and the sticks at the moment.
import type { int } from '../../kernel/asc';
import { Partner } from '../general/Partner';
import { perBattle } from '../general/perBattle';
import type { Place } from '../general/place';
import { Trig } from '../general/Trig';

/** Shots have their full power if the player aims at a point at least this far from the unit, in pixels. */
const FULL_POWER = 125;

/** The pointer's position in the view, in pixels. The mouse stays where it is when a battle ends, so this persists. */
export const pointer = { x: 0, y: 0 };
/** What the pointer points at. */
export const hovered = perBattle(() => ({ isShip: false }));
/**
 * A press of the mouse button or a finger. If it is shorter than a frame, it lasts until the next frame has handled it.
 */
class Press {
  /**
   * `new`: no frame has handled the press yet. `released`: the same, but the button is already up again. `held`: a frame
   * has handled the press, and the button is still down.
   */
  private state: 'none' | 'new' | 'released' | 'held' = 'none';
  /** True if the next frame must handle a click. */
  isClickDue = false;
  /** True if this frame must fire a shot. */
  isShotDue = false;
  /** True while a press on the battlefield makes the group fire: until it ends, or the pointer leaves the battlefield. */
  firesGroup = false;

  get isDown(): boolean {
    return this.state !== 'none';
  }
  begin(): void {
    this.state = 'new';
    this.isClickDue = true;
  }
  /** Makes the next frame handle a click, even if no button is pressed. */
  requestClick(): void {
    this.isClickDue = true;
  }
  /** Called when the click has been handled, and when it must have no effect on the battle. */
  endClick(): void {
    this.isClickDue = false;
  }
  /** Makes the next frame fire once, wherever the pointer is. Called when the player taps the right stick. */
  requestShot(): void {
    this.isShotDue = true;
  }
  /** Called when a click on the battlefield fires. The group can continue to fire as long as the button is held. */
  startFire(): void {
    this.requestShot();
    this.firesGroup = this.isDown;
  }
  /** Called when the pointer leaves the battlefield. */
  stopGroupFire(): void {
    this.firesGroup = false;
  }
  /** Called when the button or the finger is released. */
  release(): void {
    if (this.state === 'new') this.state = 'released';
    else if (this.state === 'held') this.end();
  }
  end(): void {
    this.state = 'none';
    this.isClickDue = this.firesGroup = false;
  }
  /** Called in each frame, after the press has been handled. */
  endFrame(): void {
    this.isShotDue = false;
    if (this.state === 'new') this.state = 'held';
    else if (this.state === 'released') this.end();
  }
}
/** The current press. Only its methods change it. */
export const press: Readonly<Press> = perBattle(() => new Press());
/** The directions in which the left stick is pushed. */
export const leftStick = perBattle(() => ({ left: false, right: false, up: false, down: false }));
/**
 * What the player aims at. `unit.aim` follows it. The right stick's values only change when the player moves it, so a new
 * battle starts with those of the last one.
 */
export const playerAim = {
  // the point of the map at the pointer, in pixels; on phones, the point that the right stick aims at
  x: 0,
  y: 0,
  /** The direction that the right stick has set, in degrees clockwise from straight up. */
  angle: 100,
  /** How far the right stick was last pushed; 1: to its edge. */
  push: 1,

  /** `x` is a position on the map. On phones, only the direction of the stick counts. */
  isLeftOf(x: number): boolean {
    return Partner.isMobile ? this.angle > 180 : this.x < x;
  },
  /**
   * Returns the angle at which a unit must aim from a point of the map, in radians. 0: straight ahead, positive: down.
   * `direction` is the side that the unit faces. On phones, an aim behind the unit is mirrored to its front.
   */
  angleFrom({ x, y }: Place, direction: int): number {
    if (Partner.isMobile) return (this.angle > 180 ? 270 - this.angle : this.angle - 90) / Trig.RADCONVERT;
    return Math.atan2(this.y - y, (this.x - x) * direction);
  },
  /** Returns the power of a shot from a point of the map, from 0 to 1. */
  powerFrom({ x, y }: Place): number {
    return Math.min(Math.hypot(this.x - x, this.y - y) / FULL_POWER, 1);
  },
};
