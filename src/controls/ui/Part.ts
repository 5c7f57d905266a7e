import type { uint } from '../../kernel/asc';
import { Bitmap } from '../../playerglobal/display/Bitmap';
import type { MovieClip } from '../../playerglobal/native/symbols/MovieClip';
import { clearTimeout, setTimeout } from '../../playerglobal/utils/functions';
import { type Render, render } from './render';

/** The frames of a look, from 0. */
export const PartState = { UP: 0, DOWN: 1, DISABLED: 2 } as const;
export type PartState = (typeof PartState)[keyof typeof PartState];
/** A press is seen at least so long, in milliseconds. */
const SHORTEST_PRESS = 150;

/** A piece of a look that changes by itself: the whole of it, or one of its children. */
export class Part {
  readonly bitmap = new Bitmap();
  /** The clip resting on each of its states. The third may be missing. */
  readonly pictures: readonly MovieClip[];
  state: PartState = PartState.UP;
  private renders: readonly Render[] = [];
  private timer: uint = 0;
  /** `clips`: one for each state. */
  constructor(clips: readonly MovieClip[]) {
    this.pictures = clips.filter(({ totalFrames }, i) => i < totalFrames);
    this.pictures.forEach((picture, i) => {
      picture.gotoAndStop(i + 1);
    });
  }
  get canBeDisabled(): boolean {
    return this.pictures.length > PartState.DISABLED;
  }
  draw(scale: number): void {
    for (const { bitmapData } of this.renders) bitmapData.dispose();
    this.renders = this.pictures.map((picture) => render(picture, scale));
    this.show(this.state);
  }
  /** A press that goes on, or has just been, stays seen. */
  enable(isEnabled: boolean): void {
    if (!isEnabled) this.show(PartState.DISABLED);
    else if (this.state === PartState.DISABLED) this.show(PartState.UP, true);
  }
  /** Only `force` brings it back from being disabled. */
  show(state: PartState, force = false): void {
    if (force || this.state !== PartState.DISABLED) this.state = state;
    const shown = this.renders[this.state];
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
    this.timer = setTimeout(() => this.show(PartState.UP), SHORTEST_PRESS);
  }
}
