import type { uint } from '../../kernel/asc';
import { Bitmap } from '../../playerglobal/display/Bitmap';
import type { FilmMovieClip } from '../../playerglobal/native/symbols/FilmMovieClip';
import { clearTimeout, setTimeout } from '../../playerglobal/utils/functions';
import { type Render, render } from './render';

/** The states of a part. Frame 1 of its clip shows `UP`, frame 2 `DOWN` and frame 3 `DISABLED`. */
export const PartState = { UP: 0, DOWN: 1, DISABLED: 2 } as const;
export type PartState = (typeof PartState)[keyof typeof PartState];
/** The pressed state is shown for at least this long, in milliseconds. */
const MIN_PRESS_TIME = 150;

/** A part of a control's look that has its own state: the whole look, or one of its children. */
export class Part {
  readonly bitmap = new Bitmap();
  /** One clip for each state, stopped on its frame. The clip for `DISABLED` may be missing. */
  readonly pictures: readonly FilmMovieClip[];
  state: PartState = PartState.UP;
  /** The state whose picture is shown. A part without a picture for `DISABLED` keeps its last one. */
  private look: PartState = PartState.UP;
  private renders: readonly Render[] = [];
  private timer: uint = 0;
  /** `clips`: a copy of the same clip for each `PartState`, in the order of their values. */
  constructor(clips: readonly FilmMovieClip[]) {
    this.pictures = clips.filter(({ totalFrames }, i) => i < totalFrames);
    this.pictures.forEach((picture, i) => {
      picture.gotoAndStop(i + 1);
    });
  }
  get canBeDisabled(): boolean {
    return this.pictures.length > PartState.DISABLED;
  }
  /** Rasterises all states anew at this scale. */
  draw(scale: number): void {
    for (const { bitmapData } of this.renders) bitmapData.dispose();
    this.renders = this.pictures.map((picture) => render(picture, scale));
    this.show(this.state);
  }
  /** Shows the part as enabled or disabled. Enabling doesn't interrupt a press that is shown. */
  enable(isEnabled: boolean): void {
    if (!isEnabled) this.show(PartState.DISABLED);
    else if (this.state === PartState.DISABLED) this.show(PartState.UP, true);
  }
  /** Shows a state. A disabled part stays disabled unless `force` is set. */
  show(state: PartState, force = false): void {
    if (force || this.state !== PartState.DISABLED) this.state = state;
    if (this.state < this.pictures.length) this.look = this.state;
    const shown = this.renders[this.look];
    if (!shown || this.bitmap.bitmapData === shown.bitmapData) return;
    this.bitmap.bitmapData = shown.bitmapData;
    this.bitmap.transform.matrix = shown.matrix;
  }
  press(): void {
    clearTimeout(this.timer);
    this.show(PartState.DOWN);
  }
  release(): void {
    clearTimeout(this.timer);
    this.timer = setTimeout(() => this.show(PartState.UP), MIN_PRESS_TIME);
  }
}
