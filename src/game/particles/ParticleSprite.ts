import type { int } from '../../kernel/asc';
import { BitmapData, type ColorTransform, Matrix, type MovieClip } from '../../playerglobal/flash';

/** The pictures of a clip, one for each of its frames. */
export class ParticleSprite {
  /** Of a cell, in pixels of the game, with fractions. */
  readonly w: number;
  readonly h: number;
  /** How many frames there are. */
  readonly f: int;
  /** Small ones, which the renderer can draw together. */
  private readonly pictures: BitmapData[] = [];

  constructor(
    private readonly clip: MovieClip,
    private readonly size: number,
    private readonly tint: ColorTransform,
    /** Pixels of a picture for one of the game. */
    private readonly resolution: number,
  ) {
    this.w = clip.width * size + 1;
    this.h = clip.height * size + 1;
    this.f = clip.totalFrames;
  }
  /** Drawn when it is first needed. */
  getPicture(frame: int): BitmapData {
    this.pictures[frame - 1] ??= this.draw(frame);
    return this.pictures[frame - 1] as BitmapData;
  }
  /** Draws all pictures, one with each step. */
  *prepare(): Generator<void> {
    for (let frame = 1; frame <= this.f; frame++) {
      this.getPicture(frame);
      yield;
    }
  }
  private draw(frame: int): BitmapData {
    const { clip, tint, resolution, w, h } = this;
    const scale = this.size * resolution;
    const place = new Matrix(scale, 0, 0, scale, Math.ceil(w / 2) * resolution, Math.ceil(h / 2) * resolution);
    const picture = new BitmapData(w * resolution, h * resolution, true, 0);
    clip.gotoAndStop(frame);
    picture.draw(clip, place, tint);
    return picture;
  }
}
