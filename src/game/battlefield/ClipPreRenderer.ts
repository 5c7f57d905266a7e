import { define, type int } from '../../kernel/asc';
import { releaseRaster } from '../../playerglobal/extensions';
import {
  Bitmap,
  BitmapData,
  type DisplayObject,
  Matrix,
  MovieClip,
  Shape,
  Timer,
  TimerEvent,
} from '../../playerglobal/flash';
import { Config } from '../general/Config';
import { Cor } from '../general/Cor';
import { clock } from '../general/clock';
import { BACK, FRONT, SOLID } from './layers';

/** A frame of a clip, rendered to a bitmap. */
export interface FrameRecord {
  // the position of the bitmap's top left corner in the clip
  readonly x: number;
  readonly y: number;
  readonly bitmapData: BitmapData;
  /** Pixels of the bitmap per pixel of the game. */
  readonly scale: number;
}
type TileClip = MovieClip & { readonly tilemask?: DisplayObject | null };

/** Milliseconds between two ticks of the timer that renders the tiles. */
const INTERVAL = 20;
const FRAMES_PER_CYCLE = 3;
/** `onePreRenderCycle` stops after this many milliseconds, so that the menus don't stutter on slow machines. */
const MAX_TIME = 6;
/**
 * The largest scale for rendering. The sides of textures are multiples of 16 pixels. At this scale a wall, which is a
 * pixel higher than its cell, just fits into 80 pixels. Beyond it, a wall would need 96 pixels and almost half as much
 * memory again, without looking better.
 */
export const MOST_SCALE = 80 / (Config.GRIDSIZE + 1);
/**
 * Returns the scale for rendering. It is that of the screen, rounded so that the side of a block is a whole number of
 * pixels. Otherwise gaps would show between blocks.
 */
function renderScale(): number {
  const scale = Cor.gamepadScale * (globalThis.devicePixelRatio || 1);
  const side = Config.GRIDSIZE * Math.min(Math.max(scale, 1), MOST_SCALE);
  return Math.round(side) / Config.GRIDSIZE;
}

/**
 * Renders all tiles to bitmaps while the player is in the menus. Blocks with the same id share a bitmap. The arrays are
 * indexed by layer.
 */
export class ClipPreRenderer {
  /** A clip for each layer that has tiles. Each frame of the clip shows one tile. */
  static originalClipsArray: readonly (TileClip | null | undefined)[] = [];
  /** The rendered frames of each layer, indexed by frame number - 1. */
  static preRenderedClipsArray: FrameRecord[][] = [];
  /** The number of the last rendered frame. All layers are rendered together. */
  private static lastFrame: int = 0;
  static preRenderDone = false;
  static myTimer: Timer | null = null;
  /** When the rendering began, in milliseconds. */
  static preRenderStartTime = 0;
  /**
   * When the rendering would have ended if the timer had never been late, as it is while the page is hidden. So the
   * difference to `preRenderStartTime` shows how fast the machine is.
   */
  static preRenderEndTime = 0;
  /** The time that the rendering itself has taken so far, in milliseconds. */
  private static timeSpent = 0;

  static startPreRenderer(clips: readonly (TileClip | null | undefined)[]): void {
    if (ClipPreRenderer.preRenderDone || ClipPreRenderer.myTimer) return;
    ClipPreRenderer.originalClipsArray = clips;
    const timer = new Timer(INTERVAL);
    ClipPreRenderer.myTimer = timer;
    timer.addEventListener(TimerEvent.TIMER, ClipPreRenderer.timerListener);
    timer.start();
    ClipPreRenderer.preRenderStartTime = clock.now();
  }
  static timerListener(_event: TimerEvent): void {
    if (!ClipPreRenderer.preRenderDone) {
      ClipPreRenderer.onePreRenderCycle();
      return;
    }
    ClipPreRenderer.myTimer?.stop();
    ClipPreRenderer.myTimer?.removeEventListener(TimerEvent.TIMER, ClipPreRenderer.timerListener);
    ClipPreRenderer.myTimer = null;
    const ticks = ClipPreRenderer.lastFrame / FRAMES_PER_CYCLE;
    ClipPreRenderer.preRenderEndTime =
      ClipPreRenderer.preRenderStartTime + ClipPreRenderer.timeSpent + ticks * INTERVAL;
  }
  /** Renders up to `FRAMES_PER_CYCLE` more frames of each clip, and adds them to `preRenderedClipsArray`. */
  static onePreRenderCycle(): void {
    const { originalClipsArray, lastFrame } = ClipPreRenderer;
    if (!originalClipsArray.some((clip) => clip && lastFrame < clip.totalFrames)) {
      ClipPreRenderer.preRenderDone = true;
      return;
    }
    const start = clock.now();
    let rendered = 0;
    do {
      const frame = ++ClipPreRenderer.lastFrame;
      for (const layer of [BACK, SOLID, FRONT]) ClipPreRenderer.renderFrame(layer, frame);
    } while (++rendered < FRAMES_PER_CYCLE && clock.now() < start + MAX_TIME);
    ClipPreRenderer.timeSpent += clock.now() - start;
  }
  private static renderFrame(layer: int, frame: int): void {
    const clip = ClipPreRenderer.originalClipsArray[layer];
    if (!clip || frame > clip.totalFrames) return;
    clip.gotoAndStop(frame);
    ClipPreRenderer.preRenderedClipsArray[layer] ??= [];
    ClipPreRenderer.preRenderedClipsArray[layer]?.push(ClipPreRenderer.preRenderAFrame(clip));
  }
  /** Renders the area of the clip's `tilemask`, or the whole clip if it has none. */
  static preRenderAFrame(clip: TileClip): FrameRecord {
    const bounds = (clip.tilemask ?? clip).getBounds(clip);
    const scale = renderScale();
    const bitmapData = new BitmapData(Math.round(bounds.width * scale), Math.round(bounds.height * scale), true, 0);
    bitmapData.draw(clip, new Matrix(scale, 0, 0, scale, -bounds.x * scale, -bounds.y * scale));
    for (let i = 0; i < clip.numChildren; i++) {
      const child = clip.getChildAt(i);
      if (child instanceof Shape) releaseRaster(child);
    }
    return { x: bounds.x, y: bounds.y, bitmapData, scale };
  }
  /**
   * Returns a clip that shows a rendered frame. `index` is the frame number - 1. The clip is empty if the frame hasn't
   * been rendered, as in tests.
   */
  static getPreRenderedFrame(layer: int, index: int): MovieClip {
    const clip = new MovieClip();
    const frame = ClipPreRenderer.frame(layer, index);
    if (frame) clip.addChild(showFrame(frame));
    return clip;
  }
  static frame(layer: int, index: int): FrameRecord | null {
    return ClipPreRenderer.preRenderedClipsArray[layer]?.[index] ?? null;
  }
  static {
    define(this, 'com.brindlewick.buildingDestructor::ClipPreRenderer');
  }
}
export function showFrame({ x, y, bitmapData, scale }: FrameRecord): Bitmap {
  const bitmap = new Bitmap(bitmapData, 'auto', true);
  bitmap.x = x;
  bitmap.y = y;
  bitmap.scaleX = 1 / scale;
  bitmap.scaleY = 1 / scale;
  return bitmap;
}
