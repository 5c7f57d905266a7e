import { clock, type int, scheduler } from '../../../kernel/asc';
import { env } from '../../../kernel/page';
import type { DisplayObject } from '../../display/DisplayObject';
import type { Stage } from '../../display/Stage';
import { Event } from '../../events/Event';
import { releaseIdlePictures } from '../bitmap/FilmPicture';
import { Dirty } from '../display/changes';
import { DisplayObjectContainerInternal } from '../display/DisplayObjectContainerInternal';
import type { DisplayObjectInternal } from '../display/DisplayObjectInternal';
import { drawStage, predrawStage } from '../display/frame';
import { clearUnusedCaches, getCachedObjects } from '../display/idleCaches';
import { sBroadcastEvents } from '../events/broadcasts';
import { swf } from '../format/swf/registry';
import { current, debugFlags } from '../now';
import type { WebGLContext2D } from '../renderer/WebGLContext2D';
import { WeakTokenStats } from '../utils/WeakToken';
import { FramePacer } from './FramePacer';
import { FramePhase } from './FramePhase';
import { networkObjects, type TimelineObject, timelineObjects, unregisterUnusedFilms } from './frameLists';
import type { StageInput } from './StageInput';
import type { StagePage } from './StagePage';
import type { StageVisibility } from './StageVisibility';

/**
 * The interval in milliseconds at which the stage looks for new timers while there are none. Looking without a pause
 * would drain the battery of idle phones.
 */
const IDLE_INTERVAL = 16;

/** The number of frames between two searches for unused pictures. */
const CLEARING_INTERVAL = 8;

// callbacks that are run for all objects of a list in each frame
const enter = (clip: TimelineObject): void => clip.__enter();
const exit = (clip: TimelineObject): void => clip.__exit(FramePhase.FRAME);
const flush = (object: { __flush(): void }): void => object.__flush();
/**
 * Does the work for a clip in the phase `HOUSEKEEPING`: runs frame scripts that are still due, or stops the clip for
 * good if its film was unloaded.
 */
function maintain(clip: TimelineObject): void {
  const { __swfUID } = clip;
  if (__swfUID > -1 && !swf.isInstance(__swfUID)) {
    clip.__stopAllMovieClips(true, __swfUID);
    return;
  }
  clip.__exit(FramePhase.HOUSEKEEPING);
}

/**
 * Runs the application's frames within the animation frames of the page ("page frames") and draws what has changed.
 * Timers run between page frames. In each application frame, timelines advance first. Then follow "enterFrame",
 * "frameConstructed", the frame's scripts, "exitFrame" and, if it was requested, "render".
 */
export class StageFrames {
  readonly __pacer: FramePacer;
  /** The number of the current page frame. */
  private pageFrame: int = 0;
  /** True if the application has requested a "render" event. */
  __invalidated = false;
  /**
   * True if the next frame is drawn even if nothing changes. Each change is drawn twice: the second time, new pictures
   * get into the atlas, so that the next change finds them there.
   */
  private drawsAgain = true;
  /** The application frame in which unused pictures were last searched for. */
  private lastClearedFrame: int = 0;
  /** The debug highlights (`debugFlags.marks`) with which the stage was last drawn. */
  private marks: int = 0;
  /** The value of `pageFrame` when the stage was last drawn. */
  private frameValidated: int = 0;
  /** The event that `broadcastEvent` dispatches. It is reused for all types. */
  private readonly event = new Event('');
  /** The objects to which `broadcastEvent` dispatches the current event. Empty between events. */
  private readonly listeners: (DisplayObject | null)[] = [];
  private readonly animationFrame = () => this.onAnimationFrame();
  private readonly schedulerFrame = () => this.onSchedulerFrame();
  constructor(
    private readonly stage: Stage,
    private readonly stagePage: StagePage,
    private readonly input: StageInput,
    private readonly visibility: StageVisibility,
    skipping: boolean,
  ) {
    this.__pacer = new FramePacer(skipping, clock.requestAnimationFrameRate);
  }
  __start(): void {
    scheduler.manual();
    const { style } = this.stagePage.__canvas;
    // otherwise the browser may show the empty canvas first, which takes it as long as showing a picture
    style.visibility = 'hidden';
    setTimeout(() => {
      style.visibility = '';
      this.onAnimationFrame();
    }, 0);
    setTimeout(this.schedulerFrame, 0);
  }

  private onAnimationFrame(): void {
    // first, so that a later error doesn't end the loop
    clock.requestAnimationFrame(this.animationFrame);
    env.restore();
    this.pageFrame++;
    this.input.__onPageFrame();
    if (!this.visibility.__stageHidden) {
      const now = clock.now();
      const due = this.__pacer.__countDue(now);
      this.stagePage.__updateDOM();
      if (due) this.__run(due);
    }
    WeakTokenStats.print();
  }
  __run(due: int): void {
    const start = clock.now();
    this.__doHousekeeping();
    this.__validate(due, start);
  }
  /** Draws the stage at once instead of in the next frame, unless it was already drawn in this page frame. */
  __updateAfterEvent(): void {
    if (this.frameValidated !== this.pageFrame) this.__validate();
  }
  /**
   * Runs `due` application frames, then draws what has changed. All of this is one batch, because scripts draw into
   * bitmaps. `start`: the time when the work for these frames began.
   */
  __validate(due: int = 0, start = clock.now()): void {
    const { __ctx: ctx, __stats: stats } = this.stage;
    ctx.batchStart();
    const count = debugFlags.renderDebug ? 0 : this.__runFrames(due, start);
    const entered = clock.now();
    if (current.frame - this.lastClearedFrame >= CLEARING_INTERVAL) {
      this.lastClearedFrame = current.frame;
      clearUnusedCaches();
      releaseIdlePictures();
      ctx.device.__textureCache.clearUnused();
    }
    const isDrawn = this.prepare(ctx);
    const prepared = clock.now();
    if (isDrawn) this.draw(ctx);
    ctx.batchStop();
    stats?.draw(ctx.batch.quadsDrawn, ctx.batch.batchesDrawn, ctx.batch.singlesDrawn);
    if (isDrawn) ctx.present();
    const rendered = clock.now();
    stats?.frame(due ? count : 1, entered - start, prepared - entered, rendered - prepared);
    if (due) this.__pacer.__addOverhead(entered - start, rendered - entered);
  }
  /**
   * Runs `due` application frames, or fewer if the time limit of the page frame is exceeded. The time is counted from
   * `start`. Returns how many application frames ended within the limit.
   */
  __runFrames(due: int, start: number): int {
    for (let count = 0; count < due; count++) {
      this.__frameEnter();
      this.__frameExit();
      if (this.__invalidated) this.dispatchRender();
      this.flushNetwork();
      if (clock.now() - start > this.__pacer._timeLimit) return count;
    }
    return due;
  }

  __frameEnter(): void {
    timelineObjects.__callAll(enter);
    current.frame++;
    this.broadcastEvent(Event.ENTER_FRAME);
  }
  __frameExit(): void {
    this.broadcastEvent(Event.FRAME_CONSTRUCTED);
    timelineObjects.__callAll(exit);
    this.broadcastEvent(Event.EXIT_FRAME);
  }
  /** Dispatches "render". If a listener requests it again, it follows in the next frame. */
  private dispatchRender(): void {
    this.__invalidated = false;
    this.broadcastEvent(Event.RENDER);
  }
  private flushNetwork(): void {
    networkObjects.__callAll(flush);
  }
  /** Does the work between two frames, such as running the frame scripts of newly created clips. */
  __doHousekeeping(): void {
    unregisterUnusedFilms();
    timelineObjects.__callAll(maintain);
  }

  /** Dispatches an event to all objects that listen for it now, on the display list or not. */
  private broadcastEvent(type: string): void {
    const event = this.event.__setType(type);
    const { listeners } = this;
    let count = 0;
    const records = sBroadcastEvents.get(type)!;
    for (let i = 0; i < records.length; i++) {
      const object = records[i]?.getListener();
      if (object) listeners[count++] = object as DisplayObject;
    }
    for (let i = 0; i < count; i++) {
      listeners[i]?.__dispatch(event);
      listeners[i] = null;
    }
    event.__identity();
  }

  /** Finds out what has changed. Returns true if the stage must be drawn. */
  private prepare(ctx: WebGLContext2D): boolean {
    this.frameValidated = this.pageFrame;
    ctx.reset();
    if (this.marks !== debugFlags.marks) this.redrawWithMarks();
    const isNeeded = predrawStage(this.stage.__internal, ctx) || ctx.dirty() || debugFlags.renderDebug;
    const isDrawn = isNeeded || this.drawsAgain;
    this.drawsAgain = isNeeded;
    return isDrawn;
  }
  /** Marks everything as changed after debug highlights were turned on or off. */
  private redrawWithMarks(): void {
    this.marks = debugFlags.marks;
    for (const object of getCachedObjects()) object.__setDirty(Dirty.CONTENT);
    markChanged(this.stage.__internal);
  }
  private draw(ctx: WebGLContext2D): void {
    const { __internal } = this.stage;
    ctx.enter(__internal.__lastPicture.readsCanvas());
    if (this.stage.__hasStage3Ds()) ctx.clear();
    else ctx.fill(this.stage.__colorARGB);
    drawStage(__internal, ctx);
  }

  private onSchedulerFrame(): void {
    const isNeeded = scheduler.hasTimers() || networkObjects.__objects.length > 0;
    setTimeout(this.schedulerFrame, isNeeded ? 0 : IDLE_INTERVAL);
    if (this.visibility.__stageHidden) return;
    scheduler.frame();
    scheduler.resolve();
    this.flushNetwork();
  }
}
/** Marks an object and all its descendants as changed, so that they are drawn again. */
function markChanged(object: DisplayObjectInternal): void {
  object.__setDirty(Dirty.CONTENT);
  if (object instanceof DisplayObjectContainerInternal) object._children.forEach(markChanged);
}
