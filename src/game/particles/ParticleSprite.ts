import type { int } from '../../kernel/asc';
import { BitmapData, type ColorTransform, Matrix, type MovieClip } from '../../playerglobal/flash';

/** Bitmaps of all frames of a clip. */
export class ParticleSprite {
  /** Size of each frame in pixels of the game. It can be fractional. */
  readonly w: number;
  readonly h: number;
  /** Number of frames. */
  readonly f: int;
  /** Each frame has a small bitmap of its own, because the renderer can draw many small bitmaps together. */
  private readonly pictures: BitmapData[] = [];

  constructor(
    private readonly clip: MovieClip,
    private readonly size: number,
    private readonly tint: ColorTransform,
    /** Pixels of the bitmap per pixel of the game. */
    private readonly resolution: number,
  ) {
    this.w = clip.width * size + 1;
    this.h = clip.height * size + 1;
    this.f = clip.totalFrames;
  }
  /** Returns the picture of a frame. It is drawn at the first call. */
  getPicture(frame: int): BitmapData {
    this.pictures[frame - 1] ??= this.draw(frame);
    return this.pictures[frame - 1]!;
  }
  /** Draws all pictures, one in each step of the generator. */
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
