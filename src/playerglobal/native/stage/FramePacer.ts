import type { int } from '../../../kernel/asc';

/** Below this rate the frames of one page frame may take one frame's time. */
const MINIMUM_FRAME_RATE = 20;
export const DEFAULT_FRAME_RATE = 24;
/** How much of its distance to the clock a page frame makes up for. */
const CORRECTION = 1 / 8;

/** Decides in which of the page's frames the application runs one of its own. Times are milliseconds. */
export class FramePacer {
  _frameRate: int = 0;
  /** Of one frame. */
  _frameRateTime = Number.NaN;
  /** The frames of one page frame end after this time. */
  _frameRateMaxBroadcastFrameTime: int = 0;
  /** Of one page frame: an average over as many as there are in a second. */
  _frameBrowserTime = Number.NaN;
  /** Until the next frame. */
  _frameBrowserTimeThrottling = 0;
  _frameTimestamp = Number.NaN;
  /** Owed to frames that came late; only with `__skipping`. */
  _frameRateTimeOverhead: int = 0;
  /** What passed by the clock and wasn't counted yet. */
  private drift = 0;
  constructor(
    readonly __skipping: boolean,
    private readonly pageFrameRate: int,
  ) {}

  /** False: it is the rate already. */
  __setRate(value: number, now: number): boolean {
    const wanted = Number.isNaN(value) || value === Number.POSITIVE_INFINITY ? DEFAULT_FRAME_RATE : value;
    const rate = Math.min(Math.max(wanted, 1), this.pageFrameRate);
    if (rate === this._frameRate) return false;
    this._frameRate = Math.trunc(rate);
    this._frameRateTime = 1000 / this._frameRate;
    const share = Math.max(this._frameRate, MINIMUM_FRAME_RATE) / MINIMUM_FRAME_RATE;
    this._frameRateMaxBroadcastFrameTime = Math.trunc(this._frameRateTime * share);
    this._frameBrowserTime = 1000 / this.pageFrameRate;
    this._frameTimestamp = now;
    return true;
  }
  /** Called in each frame of the page: how many frames to run now. After a long pause it is one. */
  __countDue(now: number): int {
    this._frameBrowserTimeThrottling -= this.measure(now);
    let due = 0;
    if (this._frameBrowserTimeThrottling < 1) {
      const next = this._frameBrowserTimeThrottling + this._frameRateTime;
      this._frameBrowserTimeThrottling = Math.min(Math.max(next, 0), this._frameRateTime);
      due = 1;
    }
    while (this._frameRateTimeOverhead >= this._frameRateTime) {
      this._frameRateTimeOverhead = Math.trunc(this._frameRateTimeOverhead - this._frameRateTime);
      due++;
    }
    return due;
  }
  /** The time since the last page frame: the average, for an even pace, until the clock is half a page frame away from it. */
  private measure(now: number): number {
    const longest = Math.max(this._frameRateTime, 2 * this._frameBrowserTime);
    const elapsed = Math.min(now - this._frameTimestamp, longest);
    this._frameTimestamp = now;
    this._frameBrowserTime += (elapsed - this._frameBrowserTime) / this.pageFrameRate;
    this.drift += elapsed;
    const error = this.drift - this._frameBrowserTime;
    const isClose = Math.abs(error) < this._frameBrowserTime / 2;
    const passed = isClose ? this._frameBrowserTime + CORRECTION * error : this.drift;
    this.drift -= passed;
    return passed;
  }
  /** What frames and drawing took beyond the time of one frame is made up for by frames without drawing. */
  __addOverhead(frameTime: number, renderTime: number): void {
    if (!this.__skipping) return;
    const total = (frameTime + renderTime) * (frameTime > renderTime ? renderTime / frameTime : 1);
    const late = Math.min(total - this._frameRateTime, this._frameRateMaxBroadcastFrameTime);
    if (late > 0) this._frameRateTimeOverhead = Math.trunc(this._frameRateTimeOverhead + late);
  }
}
