import { define, type int } from '../../kernel/asc';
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
import { Cor } from '../Cor';
import { Config } from '../game/Config';
import { BuildingDestructorMain } from './BuildingDestructorMain';

/** A frame of a clip as pixels. */
export interface FrameRecord {
  // where its corner lies in the clip
  readonly x: number;
  readonly y: number;
  readonly bitmapData: BitmapData;
  /** Pixels of the bitmap for one of the clip. */
  readonly scale: number;
}
type TileClip = MovieClip & { readonly tilemask?: DisplayObject | null };

const INTERVAL = 20;
const FRAMES_PER_CYCLE = 3;
/** Milliseconds after which a cycle ends early, or the menus would halt on slow machines. */
const SLICE = 6;
/** A wall, a pixel higher than its cell, just fits a texture of 80 pixels. No eye misses more, and all pictures together take a third less. */
export const MOST_SCALE = 80 / (Config.GRIDSIZE + 1);
/** Pixels of a picture for one of the battle: as sharp as the screen shows it, and whole for a block, else there were gaps between them. */
function sharpness(): number {
  const scale = Cor.getScale() * (globalThis.devicePixelRatio || 1);
  const side = Config.GRIDSIZE * Math.min(Math.max(scale, 1), MOST_SCALE);
  return Math.round(side) / Config.GRIDSIZE;
}

/** Makes bitmaps of all tiles while the player is in the menus: blocks of one id share one. By the layer of a level. */
export class ClipPreRenderer {
  static originalClipsArray: readonly (TileClip | null | undefined)[] = [];
  /** By frame number - 1. */
  static preRenderedClipsArray: (FrameRecord[] | null)[] = [];
  // the last frames reached
  static renderFrame_0: int = 0;
  static renderFrame_1: int = 0;
  static renderFrame_6: int = 0;
  static preRenderDone = false;
  static myTimer: Timer | null = null;
  static preRenderStartTime = 0;
  static preRenderEndTime = 0;
  /** When the last tick was done. */
  static __lastWork = 0;

  static startPreRenderer(clips: readonly (TileClip | null | undefined)[]): void {
    if (ClipPreRenderer.preRenderDone || ClipPreRenderer.myTimer) return;
    ClipPreRenderer.preRenderedClipsArray = [[], [], null, null, null, null, []];
    ClipPreRenderer.originalClipsArray = clips;
    const timer = new Timer(INTERVAL);
    ClipPreRenderer.myTimer = timer;
    timer.addEventListener(TimerEvent.TIMER, ClipPreRenderer.timerListener);
    timer.start();
    ClipPreRenderer.preRenderStartTime = BuildingDestructorMain.getTime();
    ClipPreRenderer.__lastWork = ClipPreRenderer.preRenderStartTime;
  }
  static timerListener(_event: TimerEvent): void {
    const now = BuildingDestructorMain.getTime();
    // ticks that wait for the page's next frame, or for the page to be seen again, don't tell of a slow machine
    ClipPreRenderer.preRenderStartTime += Math.max(now - ClipPreRenderer.__lastWork - INTERVAL, 0);
    if (!ClipPreRenderer.preRenderDone) {
      ClipPreRenderer.onePreRenderCycle();
      ClipPreRenderer.__lastWork = BuildingDestructorMain.getTime();
      return;
    }
    ClipPreRenderer.myTimer?.stop();
    ClipPreRenderer.myTimer?.removeEventListener(TimerEvent.TIMER, ClipPreRenderer.timerListener);
    ClipPreRenderer.myTimer = null;
    ClipPreRenderer.preRenderEndTime = now;
  }
  /** Takes some frames of each clip. */
  static onePreRenderCycle(): void {
    const [back, solid, , , , , front] = ClipPreRenderer.originalClipsArray;
    const isLeft = (clip: TileClip | null | undefined, frame: int) => clip && frame < clip.totalFrames;
    if (
      !isLeft(back, ClipPreRenderer.renderFrame_0) &&
      !isLeft(solid, ClipPreRenderer.renderFrame_1) &&
      !isLeft(front, ClipPreRenderer.renderFrame_6)
    ) {
      ClipPreRenderer.preRenderDone = true;
      return;
    }
    const end = BuildingDestructorMain.getTime() + SLICE;
    let taken = 0;
    do {
      ClipPreRenderer.__take(0, ++ClipPreRenderer.renderFrame_0);
      ClipPreRenderer.__take(1, ++ClipPreRenderer.renderFrame_1);
      ClipPreRenderer.__take(6, ++ClipPreRenderer.renderFrame_6);
    } while (++taken < FRAMES_PER_CYCLE && BuildingDestructorMain.getTime() < end);
    ClipPreRenderer.preRenderStartTime += INTERVAL * (1 - taken / FRAMES_PER_CYCLE); // nor do the pauses between more cycles
  }
  static __take(layer: int, frame: int): void {
    const clip = ClipPreRenderer.originalClipsArray[layer];
    if (!clip || frame > clip.totalFrames) return;
    clip.gotoAndStop(frame);
    ClipPreRenderer.preRenderedClipsArray[layer]?.push(ClipPreRenderer.preRenderAFrame(clip));
  }
  /** Takes what lies within the clip's `tilemask`, or all of it, as sharp as it will be shown. */
  static preRenderAFrame(clip: TileClip): FrameRecord {
    const bounds = (clip.tilemask ?? clip).getBounds(clip);
    const scale = sharpness();
    const bitmapData = new BitmapData(Math.round(bounds.width * scale), Math.round(bounds.height * scale), true, 0);
    bitmapData.draw(clip, new Matrix(scale, 0, 0, scale, -bounds.x * scale, -bounds.y * scale));
    for (let i = 0; i < clip.numChildren; i++) {
      const child = clip.getChildAt(i);
      if (child instanceof Shape) child.graphics.__disposeCache(0); // nobody else shows it
    }
    return { x: bounds.x, y: bounds.y, bitmapData, scale };
  }
  /** A clip that shows the frame; without a screen, one that shows nothing. The index is the frame's number - 1. */
  static getPreRenderedFrame(layer: int, index: int): MovieClip {
    const clip = new MovieClip();
    const frame = ClipPreRenderer.__frame(layer, index);
    if (frame) clip.addChild(showFrame(frame));
    return clip;
  }
  static __frame(layer: int, index: int): FrameRecord | null {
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
