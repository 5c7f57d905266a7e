// Stands in for the on-screen gamepad: it reports which part of the stage is the game's.
import { define } from '../kernel/asc';
import type { Stage } from '../playerglobal/display/Stage';
import { Event } from '../playerglobal/events/Event';
import { Rectangle } from '../playerglobal/geom/Rectangle';

export class GameAreaEvent extends Event {
  static readonly VIEWPORT = 'viewport';
  constructor(readonly data: Rectangle) {
    super(GameAreaEvent.VIEWPORT);
  }
  override clone(): GameAreaEvent {
    return new GameAreaEvent(this.data);
  }
  static {
    define(this, 'start::GameAreaEvent');
  }
}

/** The game gets the whole stage, now and whenever its size changes. */
export function reportGameArea(stage: Stage): void {
  const report = (): void =>
    void stage.dispatchEvent(new GameAreaEvent(new Rectangle(0, 0, stage.stageWidth, stage.stageHeight)));
  stage.addEventListener(Event.RESIZE, report);
  report();
}
