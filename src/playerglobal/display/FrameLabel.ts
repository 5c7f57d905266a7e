import { as, define, type int, toNumber } from '../../kernel/asc';
import { EventDispatcher } from '../events/EventDispatcher';

/** The name of a frame of a timeline. The first frame has the number 1. */
export class FrameLabel extends EventDispatcher {
  readonly name: string | null;
  readonly frame: int;
  constructor(name: string | null, frame: int) {
    super();
    this.name = as(name, String);
    this.frame = toNumber(frame) | 0;
  }
  override toString(): string {
    return '[object FrameLabel]';
  }
  static {
    define(this, 'flash.display::FrameLabel', { final: true });
  }
}
