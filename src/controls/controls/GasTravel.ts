import { ResizeMode } from '../constants';
import type { PedalModel } from '../models/PadModel';
import { Easing } from './Easing';

const MAX_SPEED = 100;
// angles of the needle that shows how far the pedal is pressed, from -90 (not at all) to 90 degrees (completely)
const PRESSED = 60;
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
  /** Releases the pedal. Where its needle rests depends on whether the pedal is drawn over the game or beside it. */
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
