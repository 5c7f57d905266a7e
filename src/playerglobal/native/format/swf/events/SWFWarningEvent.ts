import { define, type uint } from '../../../../../kernel/asc';
import { Event } from '../../../../events/Event';

/** Describes a tag whose content didn't end at its declared end. */
export interface LengthWarning {
  /** The position of the tag in the film's bytes. */
  readonly pos: uint;
  /** How many bytes too many or too few were read. */
  readonly bytes: uint;
  /** If a sprite contains the tag: the index of the sprite's own tag among the tags of the film. */
  readonly indexRoot?: uint;
}

/**
 * Dispatched if reading a tag took more bytes than its declared length (OVERFLOW) or fewer (UNDERFLOW). `index` is the
 * tag's index in its timeline.
 */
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
