/*
 * Carries the reason for a failure to the listeners. The reason is free text: `decodeData` passes
 * a whole message in it, so it isn't limited to `REASON_EOF`.
 */
import { define } from '../../../../../kernel/asc';
import { Event } from '../../../../events/Event';

export class SWFErrorEvent extends Event {
  static readonly ERROR = 'error';
  static readonly REASON_EOF = 'eof';
  constructor(
    type: string,
    readonly reason: string,
    bubbles = false,
    cancelable = false,
  ) {
    super(type, bubbles, cancelable);
  }
  /**
   * Passes on all four values, as the copy would otherwise lose its reason.
   */
  override clone(): SWFErrorEvent {
    return new SWFErrorEvent(this.type, this.reason, this.bubbles, this.cancelable);
  }
  override toString(): string {
    return `[SWFErrorEvent] reason: ${this.reason}`;
  }
  static {
    define(this, 'flash.__native.format.swf.events::SWFErrorEvent');
  }
}
