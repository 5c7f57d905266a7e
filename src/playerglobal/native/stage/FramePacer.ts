import type { int } from '../../../kernel/asc';

/**
 * In frames per second. All application frames within one page frame may together take as long as a single frame at
 * this rate. If the application's frame rate is lower, they may take as long as a single frame at that rate.
 */
const MINIMUM_FRAME_RATE = 20;
export const DEFAULT_FRAME_RATE = 24;
/** `measure` returns averaged times. Each call corrects this fraction of their deviation from the real time. */
const CORRECTION = 1 / 8;

/**
 * Decides in which animation frames of the page ("page frames") the application runs a frame. All times are in
 * milliseconds.
 */
export class FramePacer {
  _frameRate: int = 0;
  /** The duration of one application frame, in milliseconds. */
  private frameDuration = Number.NaN;
  /** Milliseconds from the start of a page frame after which it runs no further application frames. */
  _timeLimit: int = 0;
  /** The duration of a page frame in milliseconds, averaged over about a second. */
  private pageFrameDuration = Number.NaN;
  /** Milliseconds until the next application frame is due. */
  private untilNext = 0;
  /** The time at which the last page frame has started, in milliseconds. */
  _lastPageFrame = Number.NaN;
  /**
   * The delay in milliseconds that extra frames without drawing still have to make up for. Always 0 if `skipping` is
   * false.
   */
  _delay: int = 0;
  /** The time that has passed minus the sum of the times that `measure` has returned, in milliseconds. */
  private drift = 0;
  constructor(
    private readonly skipping: boolean,
    private readonly pageFrameRate: int,
  ) {}

  /** Sets the frame rate. Returns false if it hasn't changed. */
  __setRate(value: number, now: number): boolean {
    const wanted = Number.isNaN(value) || value === Number.POSITIVE_INFINITY ? DEFAULT_FRAME_RATE : value;
    const rate = Math.trunc(Math.min(Math.max(wanted, 1), this.pageFrameRate));
    if (rate === this._frameRate) return false;
    this._frameRate = rate;
    this.frameDuration = 1000 / this._frameRate;
    const share = Math.max(this._frameRate, MINIMUM_FRAME_RATE) / MINIMUM_FRAME_RATE;
    this._timeLimit = Math.trunc(this.frameDuration * share);
    this.pageFrameDuration = 1000 / this.pageFrameRate;
    this._lastPageFrame = now;
    return true;
  }
  /**
   * Returns how many application frames to run in this page frame: one if the next regular frame is due, even after a
   * long pause, plus the extra frames that make up for slow ones (see `__addOverhead`).
   */
  __countDue(now: number): int {
    this.untilNext -= this.measure(now);
    let due = 0;
    if (this.untilNext < 1) {
      const next = this.untilNext + this.frameDuration;
      this.untilNext = Math.min(Math.max(next, 0), this.frameDuration);
      due = 1;
    }
    while (this._delay >= this.frameDuration) {
      this._delay = Math.trunc(this._delay - this.frameDuration);
      due++;
    }
    return due;
  }
  /**
   * Returns the time since the last page frame. To keep an even pace, this is an average. The real time is returned
   * only if the average deviates from it by half a page frame or more.
   */
  private measure(now: number): number {
    const longest = Math.max(this.frameDuration, 2 * this.pageFrameDuration);
    const elapsed = Math.min(now - this._lastPageFrame, longest);
    this._lastPageFrame = now;
    this.pageFrameDuration += (elapsed - this.pageFrameDuration) / this.pageFrameRate;
    this.drift += elapsed;
    const error = this.drift - this.pageFrameDuration;
    const isClose = Math.abs(error) < this.pageFrameDuration / 2;
    const passed = isClose ? this.pageFrameDuration + CORRECTION * error : this.drift;
    this.drift -= passed;
    return passed;
  }
  /**
   * Called after each page frame with the milliseconds spent on running application frames and on drawing. If this was
   * longer than one application frame, extra frames without drawing will make up for it.
   */
  __addOverhead(frameTime: number, renderTime: number): void {
    if (!this.skipping) return;
    const total = (frameTime + renderTime) * (frameTime > renderTime ? renderTime / frameTime : 1);
    const late = Math.min(total - this.frameDuration, this._timeLimit);
    if (late > 0) this._delay = Math.trunc(this._delay + late);
  }
}
