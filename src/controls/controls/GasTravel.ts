import { ResizeMode } from '../constants';
import type { PedalModel } from '../models/PadModel';
import { Easing } from './Easing';

const MAX_SPEED = 100;
/** The angle to which the pedal's needle turns while a finger presses the pedal, in degrees. 90 is the maximum. */
const PRESSED = 60;
/**
 * The needle's angle while the pedal is released, in degrees: beside the game (`WINDOW`) and over it (`TRANSPARENT`).
 */
const RESTING = { [ResizeMode.WINDOW]: -90, [ResizeMode.TRANSPARENT]: -15 } as const;

/** How far a gas pedal is pressed. In automatic mode the finger sets it, in manual mode the application. */
export class GasTravel {
  private resting = 0;
  private readonly easing: Easing;
  constructor(
    private readonly model: PedalModel,
    private readonly isAutomatic: boolean,
    redraw: () => void,
  ) {
    this.easing = new Easing(
      () => ({ shown: model.viewAcceleration, real: model.acceleration }),
      (value) => {
        model.viewAcceleration = value;
        redraw();
      },
    );
    this.rest(ResizeMode.TRANSPARENT);
    model.viewAcceleration = model.acceleration;
  }
  /**
   * Turns the needle to its angle in `RESTING` for `gamepadMode`. Does nothing if the application sets how far the
   * pedal is pressed.
   */
  rest(gamepadMode: string): void {
    if (!this.isAutomatic) return;
    const angle = gamepadMode === ResizeMode.TRANSPARENT ? RESTING.transparent : RESTING.window;
    this.resting = this.model.angleToSpeed(angle);
    this.follow(false);
  }
  follow(isPressed: boolean): void {
    if (this.isAutomatic) this.move(isPressed ? this.model.angleToSpeed(PRESSED) : this.resting);
  }
  private move(value: number): void {
    this.model.acceleration = value;
    this.easing.start();
  }
  get value(): number {
    return this.isAutomatic ? this.resting : this.model.acceleration;
  }
  set value(value: number) {
    if (!this.isAutomatic && value >= 0 && value <= MAX_SPEED) this.move(value);
  }
}
