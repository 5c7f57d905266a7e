import { define, type uint } from '../../../../../kernel/asc';
import { Event } from '../../../../events/Event';

/** Where a tag did not end as declared: its start and by how many bytes. `indexRoot`: the index of the sprite around it. */
export interface LengthWarning {
  readonly pos: uint;
  readonly bytes: uint;
  readonly indexRoot?: uint;
}

/** A tag read more or less than its declared length. `index` is its place in the timeline that sends the event. */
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
