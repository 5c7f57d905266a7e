/*
 * Reports how much of a task is done, as two counts from which the fraction and the percentage are
 * computed at each access. The counts can be changed, and `decodeData` sends one event again and
 * again with a higher `processed`. A listener that keeps the event therefore sees later values,
 * unless it keeps a clone.
 */
import { define, type uint } from '../../../../../kernel/asc';
import { Event } from '../../../../events/Event';

export class SWFProgressEvent extends Event {
  static readonly PROGRESS = 'progress';
  static override readonly COMPLETE = 'complete';
  constructor(
    type: string,
    public processed: uint,
    public total: uint,
    bubbles = false,
    cancelable = false,
  ) {
    super(type, bubbles, cancelable);
  }
  /**
   * With a total of 0, 0 / 0 gives NaN.
   */
  get progress(): number {
    return this.processed / this.total;
  }
  get progressPercent(): number {
    // Rounding can give 100 before the end: 299 of 300 is 99.67, shown as 100.
    return Math.round(this.progress * 100);
  }
  override clone(): SWFProgressEvent {
    return new SWFProgressEvent(this.type, this.processed, this.total, this.bubbles, this.cancelable);
  }
  override toString(): string {
    return `[SWFProgressEvent] processed: ${this.processed}, total: ${this.total} (${this.progressPercent}%)`;
  }
  static {
    define(this, 'flash.__native.format.swf.events::SWFProgressEvent');
  }
}
