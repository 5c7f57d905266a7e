import { define, type uint } from '../../../../../kernel/asc';
import { Event } from '../../../../events/Event';

/**
 * Describes a tag whose content didn't end at its declared end. It holds the start of the tag and the difference in
 * bytes. `indexRoot`: the index of the sprite that contains the tag.
 */
export interface LengthWarning {
  readonly pos: uint;
  readonly bytes: uint;
  readonly indexRoot?: uint;
}

/** Dispatched if a tag has read more or less than its declared length. `index` is its index in the timeline. */
export class SWFWarningEvent extends Event {
  static readonly OVERFLOW = 'overflow';
  static readonly UNDERFLOW = 'underflow';
  constructor(
    type: string,
    readonly index: uint,
    readonly data: LengthWarning | null = null,
    bubbles = false,
    cancelable = false,
  ) {
    super(type, bubbles, cancelable);
  }
  override clone(): SWFWarningEvent {
    return new SWFWarningEvent(this.type, this.index, this.data, this.bubbles, this.cancelable);
  }
  override toString(): string {
    return `[SWFWarningEvent] index: ${this.index}`;
  }
  static {
    define(this, 'flash.__native.format.swf.events::SWFWarningEvent');
  }
}
