// What the player does with the pointer and the sticks at the moment.
import type { int } from '../../kernel/asc';
import { Partner } from '../general/Partner';
import { perBattle } from '../general/perBattle';
import type { Place } from '../general/place';
import { Trig } from '../general/Trig';

/** Shots have their full power if the player aims at a point at least this far from the unit, in pixels. */
const FULL_POWER = 125;
/** Shots have their full power if the right stick is pushed at least this far; 1: to its edge. */
const FULL_PUSH = 0.625;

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

/** The aim of the mouse: the point of the map at the pointer, in pixels. */
export const mouseAim = {
  x: 0,
  y: 0,
  isLeftOf(x: number): boolean {
    return this.x < x;
  },
  /**
   * Returns the angle at which a unit must aim from a point of the map, in radians. 0: straight ahead, positive: down.
   * `direction` is the side that the unit faces.
   */
  angleFrom({ x, y }: Place, direction: int): number {
    return Math.atan2(this.y - y, (this.x - x) * direction);
  },
  /** Returns the power of a shot from a point of the map, from 0 to 1. */
  powerFrom({ x, y }: Place): number {
    return Math.min(Math.hypot(this.x - x, this.y - y) / FULL_POWER, 1);
  },
};
/**
 * The aim of the right stick on phones. It is a direction, whatever the position of the unit. It only changes when the
 * player moves the stick, so a new battle starts with the aim of the last one.
 */
export const stickAim = {
  /** In degrees clockwise from straight up. */
  angle: 100,
  /** How far the stick was last pushed; 1: to its edge. */
  push: 1,
  isLeftOf(): boolean {
    return this.angle > 180;
  },
  /** An aim behind the unit is mirrored to its front. */
  angleFrom(): number {
    return (this.angle > 180 ? 270 - this.angle : this.angle - 90) / Trig.RADCONVERT;
  },
  powerFrom(): number {
    return Math.min(this.push / FULL_PUSH, 1);
  },
};
/** Returns the aim of the player. `unit.aim` follows it. */
export const playerAim = (): Pick<typeof mouseAim, 'isLeftOf' | 'angleFrom' | 'powerFrom'> =>
  Partner.isMobile ? stickAim : mouseAim;
