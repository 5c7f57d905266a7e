import { ArgumentError, define, int, logFailure } from '../../../kernel/asc';
import type { Sprite } from '../../display/Sprite';
import { Rectangle } from '../../geom/Rectangle';
import type { DisplayObjectInternal } from '../display/DisplayObjectInternal';
import { Edited } from '../display/Placement';
import { SpriteInternal } from '../display/SpriteInternal';
import { swf } from '../format/swf/registry';
import { SWFTimelineContainer } from '../format/swf/SWFTimelineContainer';
import { TagDefineSound } from '../format/swf/tags/TagDefineSound';
import type { Frame } from '../format/swf/timeline/Frame';
import { current } from '../now';
import { playFilmSound, stopFilmSounds } from '../sound/SWFSoundEngine';
import { FramePhase } from '../stage/FramePhase';
import { timelineObjects } from '../stage/frameLists';
import { bindTag } from './bindTag';
import { type FrameScript, scriptsOfClass } from './frameScripts';
import { type GuardedMembers, guardMembers, releaseMembers } from './guardMembers';
import { TimelineChildren } from './TimelineChildren';

/** Plays the timeline of a clip: updates its children and runs its frame scripts. Frames are counted from 1. */
export class TimelineInternal extends SpriteInternal {
  declare readonly __external: Sprite;
  /**
   * The timeline that the clip plays. Null until its constructor runs. The same object as `__external.__tag`, which is
   * slower to read, because each clip can have a class of its own.
   */
  __data: SWFTimelineContainer | null = null;
  __maxTotalFrames: int = int.MAX_VALUE;
  _totalFrames: int = 1;
  /** The number of frames that the clip and the clips around it have together. */
  _concatenatedTotalFrames: int = 1;
  private _currentFrame: int = 1;
  private playing = false;
  /** True if the clip is in the list of objects that the stage calls in each frame. */
  private isListed = false;
  /**
   * The stage calls all clips of a list once per frame (a round, see `CallList`). This is the round in which the clip
   * was last added to that list. 0: it was added between two rounds.
   */
  private joinedInRound: int = 0;
  /** The frame for which the children were last updated. 0: none yet. */
  private updatedFrame: int = 0;
  /** The frame whose frame scripts ran last. 0: none yet. */
  private evaluatedFrame: int = 0;
  /** The number of nested calls of `evaluate`. */
  private evaluating: int = 0;
  /** If the next call of `evaluate` is for this frame, it skips the frame scripts. 0: none. */
  private frameWithoutScripts: int = 0;
  /** The functions added by `addFrameScript`, by frame number, counted from 0. */
  __frameScripts: Map<int, FrameScript[]> | null = null;

  /** The children that the timeline has placed. */
  private readonly placed = new TimelineChildren(this);

  /** While the clip isn't on the stage: how many more frames it plays before it is suspended. */
  private framesLeftOffstage: int = 1;
  /**
   * The number of the stage's frame (`current.frame`) in which the clip was suspended. A clip that isn't on the stage
   * is suspended after a while: it stops advancing until `__resume` is called. 0: it isn't suspended.
   */
  private suspendedAt: int = 0;
  /** The properties that `guardMembers` has replaced while the clip is suspended. */
  private guardedMembers: GuardedMembers | null = null;

  /** Starts the timeline that `bindTag` finds. Does nothing if the clip plays one already. */
  __construct(tags: readonly unknown[]): void {
    const data = bindTag(this.__external, tags, SWFTimelineContainer);
    if (!data) return;
    this.__data = data;
    this._totalFrames = Math.min(data._frames.length || 1, this.__maxTotalFrames);
    this._concatenatedTotalFrames = this._totalFrames + (this.findOuterClip()?._concatenatedTotalFrames ?? 0);
    this.resetOffstageFrames();
    this.setupScale9Grid();
    this.__update();
    this.__staticContent = this._children.every((o) => o.__staticContent && o.__placement?.edited === Edited.NONE);
    this.playing = this._totalFrames > 1;
    // Also for clips with a single frame, because their constructor may still add a frame script for the stage to run.
    this.setListed(true);
  }
  /** Returns the clip whose timeline contains this one, directly or in a button. */
  private findOuterClip(): TimelineInternal | null {
    let outer = this.__placement && this.__renderParentInternal;
    while (outer && !(outer instanceof TimelineInternal)) outer = outer.__renderParentInternal;
    return outer;
  }
  protected override isAnimated(): boolean {
    return this._totalFrames > 1;
  }
  private setupScale9Grid(): void {
    const grid = this.__data?.getScalingGrid(this.__swfTagUID)?.splitter;
    this._scale9Grid = grid ? new Rectangle().__copyFrom(grid) : null;
  }
  /** Adds the clip to the objects that the stage calls in each frame, or removes it. */
  private setListed(isListed: boolean): void {
    if (isListed === this.isListed) return;
    this.isListed = isListed;
    if (!isListed) timelineObjects.__remove(this);
    else if (!this.__disposed) {
      timelineObjects.__add(this);
      this.joinedInRound = timelineObjects.__round;
    }
  }

  // methods that read or move the playhead; a suspended clip resumes first

  __getFrameNumber(): int {
    this.__resume();
    return this._currentFrame;
  }
  __getFrame(): Frame | null {
    this.__resume();
    return this.__data?._frames[this._currentFrame - 1] ?? null;
  }
  __isPlaying(): boolean {
    this.__resume();
    return this.playing;
  }
  __play(): void {
    this.__resume();
    if (this._totalFrames < 2) return;
    this.playing = true;
    // A clip whose own frame script restarts it would otherwise never be suspended.
    if (!this.evaluating) this.resetOffstageFrames();
    this.setListed(true);
  }
  __stop(): void {
    this.__resume();
    this.playing = false;
  }
  __goto(frame: unknown): void {
    this.__resume();
    this.setFrame(frame);
    if (this._currentFrame !== this.updatedFrame) this.__update();
    if (!this.evaluating && this._currentFrame !== this.evaluatedFrame) this.evaluate();
  }
  /**
   * Moves the playhead to a frame, which is given as a label or a number. A number past the end selects the last frame
   * and skips its frame scripts.
   */
  private setFrame(frame: unknown): void {
    const number = Number(frame) | 0;
    const isNumber = typeof frame === 'number' ? number === frame : String(number) === frame;
    const total = this._totalFrames;
    const labelled = isNumber && number <= total ? null : this.__data?.frameIndexes.get(String(frame));
    if (labelled) this._currentFrame = labelled;
    else if (!isNumber) throw new ArgumentError(`Frame label ${frame} not found.`, 2109);
    else {
      this._currentFrame = Math.max(Math.min(number, total), 1);
      if (number > total) this.frameWithoutScripts = total;
    }
  }
  /**
   * Updates the children for the current frame, then starts its sounds. Does nothing if the film is no longer registered.
   */
  __update(): void {
    const frame = this.__getFrame();
    const isBackwards = !this.updatedFrame || this.updatedFrame > this._currentFrame; // also true for the first update
    this.updatedFrame = this._currentFrame;
    if (frame && swf.isInstance(this.__swfUID) && this.placed.update(frame, isBackwards)) this.startSounds(frame);
  }
  private startSounds({ sounds }: Frame): void {
    for (const { soundId, soundInfo } of sounds ?? []) {
      const tag = this.__data?.getDefinitionTag(soundId);
      if (tag instanceof TagDefineSound) playFilmSound(this.__external, tag, soundInfo);
    }
  }

  // frame scripts

  private hasScripts(): boolean {
    return this.__frameScripts !== null || scriptsOfClass(this.__external) !== null;
  }
  /** Runs the frame scripts of the current frame. If they move the playhead, those of the new frame run afterwards. */
  private evaluate(): void {
    const frame = this._currentFrame;
    const isLeftOut = this.frameWithoutScripts === frame;
    this.evaluatedFrame = frame;
    this.frameWithoutScripts = 0;
    if (isLeftOut || !this.hasScripts()) return;
    this.evaluating++;
    try {
      this.evaluateFrameScripts(frame - 1);
      if (this.evaluatedFrame !== this._currentFrame) this.evaluate();
    } finally {
      this.evaluating--;
    }
  }
  /**
   * Runs the frame scripts of a frame, counted from 0. If one throws, the error is logged and the others are skipped.
   */
  private evaluateFrameScripts(index: int): void {
    const own = scriptsOfClass(this.__external)?.get(index);
    const added = this.__frameScripts?.get(index);
    if (!own && !added) return;
    try {
      if (own) for (const script of own) script.call(this.__external);
      if (added) for (const script of added) script.call(this.__external);
    } catch (e) {
      logFailure(e);
    }
  }
  __addFrameScript(index: int, script: FrameScript): void {
    this.__frameScripts ??= new Map();
    const scripts = this.__frameScripts.get(index);
    if (scripts) scripts.push(script);
    else this.__frameScripts.set(index, [script]);
  }

  // methods that the stage calls in each frame

  __enter(): void {
    if (!this.playing || !this.isListed) return;
    // If the clip has left the stage's call list and joined it again during this round, it starts with the next round.
    if (this.joinedInRound >= timelineObjects.__round) return;
    // If a script has created the clip at the end of the previous frame, the clip's own frame scripts haven't run yet.
    if (this._currentFrame !== this.evaluatedFrame) this.evaluate();
    if (!this.playing) return;
    this._currentFrame = this._currentFrame < this._totalFrames ? this._currentFrame + 1 : 1;
    if (this._currentFrame !== this.updatedFrame) this.__update();
  }
  __exit(phase: int): void {
    if (!this.isListed) return; // it has left the stage's call list during this round of calls
    if (this._currentFrame !== this.evaluatedFrame) this.evaluate();
    if (!this.playing) this.setListed(false);
    else if (this._stage) this.resetOffstageFrames();
    else if (phase === FramePhase.FRAME && --this.framesLeftOffstage <= 0) this.suspend();
  }
  /**
   * Resets how long the clip may play while it isn't on the stage: for as many frames as its timeline and those of its
   * ancestors have together. This is enough to reach any frame of its own timeline whose script stops it.
   */
  private resetOffstageFrames(): void {
    this.framesLeftOffstage = this._concatenatedTotalFrames;
  }
  private suspend(): void {
    this.setListed(false);
    this.suspendedAt = current.frame;
    this.guardedMembers = guardMembers(this.__external);
  }
  override get _children(): readonly DisplayObjectInternal[] {
    if (this.suspendedAt) this.__resume(); // checked here, because this getter is called very often
    return this.rawChildren;
  }
  /** Called before game code changes the list of children. The next update then checks all of them. */
  __noteChildren(): void {
    this.__resume();
    this.placed.markChanged();
  }
  /** Continues a suspended clip at the frame that it would have reached by now. */
  override __resume(): void {
    if (!this.suspendedAt) return;
    const elapsed = current.frame - this.suspendedAt;
    this.endSuspension();
    const frame = this._currentFrame + (elapsed % this._totalFrames);
    this._currentFrame = frame > this._totalFrames ? frame - this._totalFrames : frame;
    this.resetOffstageFrames();
    this.setListed(true);
    if (this._currentFrame !== this.updatedFrame) this.__update();
    if (this._currentFrame !== this.evaluatedFrame) this.evaluate();
  }
  private endSuspension(): void {
    this.suspendedAt = 0;
    if (this.guardedMembers) releaseMembers(this.__external, this.guardedMembers);
    this.guardedMembers = null;
  }

  /** Removes children that game code has added, but keeps those of the timeline for reuse. */
  override __renew(): void {
    super.__renew();
    this.endSuspension();
    this._graphics?.clear();
    for (let i = this._children.length - 1; i >= 0; i--)
      if (!this._children[i]?.__placement) this.__external.__removeChildAt(i);
    this.placed.renew();
    this.__frameScripts = null;
    this.updatedFrame = 0;
    this.evaluatedFrame = 0;
    this.frameWithoutScripts = 0;
    this._currentFrame = 1;
  }
  override __halt(unload: boolean): void {
    if (unload) {
      stopFilmSounds(this.__external);
      this.endSuspension();
      this.placed.markChanged(); // the children are unloaded, too, so the next update must renew them
      this.setListed(false);
    } else this.__resume();
    this.playing = false;
  }
  override __leaveFilm(): void {
    this.placed.release(this.__swfUID);
    this.__data = null;
    this.__frameScripts = null;
    super.__leaveFilm();
  }
  static {
    define(this, 'flash.__native.symbols::TimelineInternal', { plain: true });
  }
}
