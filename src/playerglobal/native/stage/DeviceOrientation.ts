import type { int } from '../../../kernel/asc';
import type { Stage } from '../../display/Stage';
import { StageOrientationEvent } from '../../events/statusEvents';

/**
 * The delay before the orientation sensor is started, in milliseconds. Starting it takes browsers some time, which
 * would delay the first picture.
 */
const SENSOR_DELAY = 1000;

const queryLandscape = (): MediaQueryList => matchMedia('(orientation: landscape)');

/** Tells how the device is held, and how the stage must be rotated if the application needs the other orientation. */
export class DeviceOrientation {
  private landscape = queryLandscape();
  private last = this.__current;
  /** How far the device is turned clockwise, as seen by the player, in degrees. 0: upright in portrait orientation. */
  private spin: int | null = null;
  /**
   * The value of `spin` when the device was last held in the right orientation. It decides in which direction the stage
   * is rotated while the orientation is wrong.
   */
  private lastCorrectSpin: int = 0;
  constructor(
    private readonly stage: Stage,
    /** The orientation that the application needs, "landscape" or "portrait". Any other value allows both. */
    readonly __needed: string | null,
  ) {
    setTimeout(() => addEventListener('deviceorientation', (e) => this.onSensor(e), true), SENSOR_DELAY);
  }
  get __current(): string {
    return this.landscape.matches ? 'landscape' : 'portrait';
  }
  get __isWrong(): boolean {
    return (this.__needed === 'landscape' || this.__needed === 'portrait') && this.__needed !== this.__current;
  }
  /** The angle in degrees by which the stage is rotated while the orientation is wrong: 90 or -90. */
  get __correction(): int {
    return this.lastCorrectSpin <= 0 === (this.__needed === 'landscape') ? 90 : -90;
  }
  private onSensor({ beta, gamma }: DeviceOrientationEvent): void {
    const b = ((beta ?? 0) * Math.PI) / 180;
    const g = ((gamma ?? 0) * Math.PI) / 180;
    const isFirst = this.spin === null;
    this.spin = Math.trunc((Math.atan2(Math.cos(b) * Math.sin(g), Math.sin(b)) * 180) / Math.PI);
    if (isFirst && !this.__isWrong) this.lastCorrectSpin = this.spin;
  }
  /** Called when the page has another size. Dispatches events if the device was turned. */
  __onWindowResize(): void {
    this.landscape = queryLandscape(); // Firefox updates existing media queries only after "resize"
    const { last, __current, __isWrong } = this;
    if (!__isWrong) this.lastCorrectSpin = this.spin ?? 0;
    if (__current === last) return;
    this.last = __current;
    const { ORIENTATION_CHANGE, ORIENTATION_MISMATCH } = StageOrientationEvent;
    for (const type of __isWrong ? [ORIENTATION_CHANGE, ORIENTATION_MISMATCH] : [ORIENTATION_CHANGE])
      this.stage.dispatchEvent(new StageOrientationEvent(type, true, false, last, __current));
  }
}
