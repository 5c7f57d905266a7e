import type { int } from '../../kernel/asc';
import { BitmapData, ColorTransform, Matrix, type MovieClip } from '../../playerglobal/flash';

const SHADES = 10;
/** Frames that are drawn at a time. */
const SLICE = 4;

/** The pictures of a clip: its frames from left to right, and each ten times from top to bottom, fainter and fainter. */
export class ParticleSprite {
  /** Of a cell, in pixels of the game, with fractions. */
  readonly w: number;
  readonly h: number;
  /** How many frames there are. */
  readonly f: int;
  private sheet: BitmapData | null = null;

  constructor(
    private readonly clip: MovieClip,
    private readonly size: number,
    private readonly tint: ColorTransform,
    /** Pixels of the bitmap for one of the game. */
    readonly resolution: number,
  ) {
    this.w = clip.width * size + 1;
    this.h = clip.height * size + 1;
    this.f = clip.totalFrames;
  }
  /** Drawn when it is first needed. */
  get bitmap(): BitmapData {
    if (!this.sheet) for (const _ of this.prepare());
    return this.sheet as BitmapData;
  }
  /** Draws it in steps. An empty frame is the last one, and has no fainter pictures. */
  *prepare(): Generator<void> {
    if (this.sheet) return;
    const { clip, f, tint, resolution } = this;
    const [width, height] = [this.w * resolution, this.h * resolution];
    const scale = this.size * resolution;
    const middle = Math.ceil(this.w / 2) * resolution;
    const frames = new BitmapData(width * f, height, true, 0);
    const isSeen = (): boolean => clip.width > 0 && clip.height > 0;
    for (let i = 0; i < f && isSeen(); i++) {
      clip.gotoAndStop(i + 1);
      const place = new Matrix(scale, 0, 0, scale, middle + i * width, Math.ceil(this.h / 2) * resolution);
      frames.draw(clip, place, tint);
      if (i % SLICE === SLICE - 1) yield;
    }
    const sheet = new BitmapData(width * f, SHADES * height, true, 0);
    for (let shade = 0; shade < (isSeen() ? SHADES : 1); shade++)
      sheet.draw(
        frames,
        new Matrix(1, 0, 0, 1, 0, Math.trunc(shade * height)),
        new ColorTransform(1, 1, 1, 1 - shade / SHADES),
      );
    frames.dispose();
    this.sheet = sheet;
  }
}
