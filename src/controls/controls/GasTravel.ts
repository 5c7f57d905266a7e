import { ResizeMode } from '../constants';
import type { PedalModel } from '../models/PadModel';
import { Easing } from './Easing';

const MAX_SPEED = 100;
/** In automatic mode, the angle of the pedal's needle while a finger presses the pedal. The needle's maximum is 90. */
const PRESSED = 60;
/** In automatic mode, the needle's angle while the pedal is released: beside the game and over the game. */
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
  /** In automatic mode, releases the pedal. The needle then returns to the angle in `RESTING` for `gamepadMode`. */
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
