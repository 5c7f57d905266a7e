import { ArgumentError, define, int, logFailure, type uint } from '../../../kernel/asc';
import type { DisplayObjectContainer } from '../../display/DisplayObjectContainer';
import { Rectangle } from '../../geom/Rectangle';
import type { DisplayObjectInternal } from '../display/DisplayObjectInternal';
import { SpriteInternal } from '../display/SpriteInternal';
import { swf } from '../format/swf/registry';
import type { SWF } from '../format/swf/SWF';
import {
  type SWFTimelineContainer,
  SWFTimelineContainer as TimelineContainer,
} from '../format/swf/SWFTimelineContainer';
import type { IDefinitionTag } from '../format/swf/tags/ITag';
import type { Frame } from '../format/swf/timeline/Frame';
import type { FrameObject } from '../format/swf/timeline/FrameObject';
import { current, scope } from '../now';
import { FramePhase } from '../stage/FramePhase';
import type { TimelineObject } from '../stage/frameLists';
import { timelineObjects } from '../stage/frameLists';
import { type FrameScript, scriptsOfClass } from './frameScripts';
import { findTag } from './linkage';
import { renderFrame } from './renderFrame';
import { guardMembers, type RestingMembers, releaseMembers } from './restingMembers';

/** Plays the timeline of a clip: what it shows, and when its scripts run. Frames count from 1, as in the public members. */
export class TimelineInternal extends SpriteInternal {
  /** Set ahead of the constructor when a timeline or a loader makes the object. */
  __data: SWFTimelineContainer | null = null;
  __maxTotalFrames: int = int.MAX_VALUE;
  __playing = false;
  /** The stage calls it in each frame. */
  __handling = false;
  /** The round of the stage that was under way when it joined. */
  private joinedIn: int = 0;
  /** The frame that was built last, */
  __lastUpdate: int = 0;
  /** and the one whose scripts ran last. */
  __lastEvaluate: int = 0;
  /** How many runs of scripts are under way. */
  __evaluating: int = 0;
  /** The scripts of this frame are left out once; 0: none. */
  __notExecutable: int = 0;
  /** Those that code added, by frame from 0. */
  __frameScripts: Map<int, FrameScript[]> | null = null;

  /** Children that the timeline placed, by ascending depth. */
  readonly _activeObjects: DisplayObjectInternal[] = [];
  /** Those that left, by character. */
  _objectPool: Map<uint, DisplayObjectInternal[]> | null = null;
  /** Grows with each frame that is built: what a listener or a constructor built meanwhile is the newer one. */
  __builds: int = 0;
  /** The last one that wasn't broken off. */
  __built: int = 0;
  /** What the frame built last shows; null: children came or went since. */
  __shown: readonly FrameObject[] | null = null;

  /** How long it goes on playing off the stage. */
  __playingNotStagedFrames: int = 1;
  /** The frame of the stage in which it went to rest; 0: it doesn't. */
  __playingAutoStopFramestamp: int = 0;
  __playingAutoStopObjects: RestingMembers | null = null;

  __preset(tag: IDefinitionTag | SWF | null): void {
    this.__data = tag instanceof TimelineContainer ? tag : null;
  }
  /** Shows the first timeline among the arguments, else the one that was set before, else that of the class; once. */
  __construct(tags: unknown[]): void {
    if (this.__swfUID > -1) return;
    const given = tags.find((tag) => tag instanceof TimelineContainer);
    const data = given ?? this.__data ?? findTag(this.__external.constructor);
    if (data instanceof TimelineContainer) this.__bind(data);
  }
  __bind(data: SWFTimelineContainer): void {
    this.__data = data;
    this.__swfUID = data.uid;
    this.__swfTagUID = (data as { characterId?: uint }).characterId ?? 0;
    this.__updateReferenceCount();
    this._totalFrames = Math.min(data._frames.length || 1, this.__maxTotalFrames);
    const above = this._createdByTimeline ? this.__parentInternal : null;
    this._concatenatedTotalFrames = this._totalFrames + (above?._concatenatedTotalFrames ?? 0);
    this.refill();
    this.setupScale9Grid();
    this.__static = true;
    this.__staticContent = true;
    const before = scope.__setPublicScope(false);
    try {
      this.__update();
    } finally {
      scope.__setPublicScope(before);
    }
    this.__playing = this._totalFrames > 1;
    this.__handle(true); // for the scripts of the first frame, which the constructor may still add
  }
  private setupScale9Grid(): void {
    const grid = this.__data?.getScalingGrid(this.__swfTagUID)?.splitter;
    this._scale9Grid = grid ? new Rectangle().__copyFrom(grid) : null;
  }
  /** Joins the objects that the stage calls, or leaves them. */
  __handle(flag: boolean): void {
    if (flag === this.__handling) return;
    this.__handling = flag;
    const clip = this.__external as TimelineObject;
    if (!flag) timelineObjects.__remove(clip);
    else if (!this.__disposed) {
      timelineObjects.__add(clip);
      this.joinedIn = timelineObjects.__round;
    }
  }

  // the play head

  __play(): void {
    if (this._totalFrames < 2) return;
    this.__playing = true;
    this.refill();
    this.__handle(true);
  }
  __stop(): void {
    this.__playing = false;
  }
  __goto(frame: unknown): void {
    this.__setFrame(frame);
    if (this._currentFrame !== this.__lastUpdate) this.__update();
    if (!this.__evaluating && this._currentFrame !== this.__lastEvaluate) this.__evaluate();
  }
  /** By number or label. Past the end it is the last frame, without its scripts. */
  __setFrame(frame: unknown): void {
    const number = Number(frame) | 0;
    const isNumber = typeof frame === 'number' ? number === frame : String(number) === frame;
    const total = this._totalFrames;
    const labelled = isNumber && number <= total ? null : this.__data?.frameIndexes.get(String(frame));
    if (labelled) this._currentFrame = labelled;
    else if (!isNumber) throw new ArgumentError(`Frame label ${frame} not found.`, 2109);
    else {
      this._currentFrame = Math.max(Math.min(number, total), 1);
      if (number > total) this.__notExecutable = total;
    }
  }
  __getFrame(): Frame | null {
    return this.__data?._frames[this._currentFrame - 1] ?? null;
  }
  /** Makes the children agree with the frame. A film that is no longer in use builds nothing. */
  __update(): void {
    const frame = this.__getFrame();
    const isBackwards = !this.__lastUpdate || this.__lastUpdate > this._currentFrame; // or it begins anew
    this.__lastUpdate = this._currentFrame;
    if (frame && swf.isInstance(this.__swfUID)) renderFrame(this, frame, isBackwards);
  }

  // scripts

  private hasScripts(): boolean {
    return this.__frameScripts !== null || scriptsOfClass(this.__external) !== null;
  }
  /** When a script moves the play head, the scripts of that frame follow after those of this one. */
  __evaluate(): void {
    const frame = this._currentFrame;
    const isLeftOut = this.__notExecutable === frame;
    this.__lastEvaluate = frame;
    this.__notExecutable = 0;
    if (isLeftOut || !this.hasScripts()) return;
    this.__evaluating++;
    try {
      this.__evaluateFrameScripts(frame - 1);
      if (this.__lastEvaluate !== this._currentFrame) this.__evaluate();
    } finally {
      this.__evaluating--;
    }
  }
  /** An error ends the scripts of this frame, not the timeline. */
  __evaluateFrameScripts(index: int): void {
    const own = scriptsOfClass(this.__external)?.get(index);
    const added = this.__frameScripts?.get(index);
    if (!own && !added) return;
    const before = scope.__setPublicScope(true);
    try {
      if (own) for (const script of own) script.call(this.__external);
      if (added) for (const script of added) script.call(this.__external);
    } catch (e) {
      logFailure(e);
    } finally {
      scope.__setPublicScope(before);
    }
  }
  __addFrameScript(index: int, script: FrameScript): void {
    this.__frameScripts ??= new Map();
    const scripts = this.__frameScripts.get(index);
    if (scripts) scripts.push(script);
    else this.__frameScripts.set(index, [script]);
  }

  // the frames of the stage

  __enter(): void {
    if (!this.__playing || !this.__handling) return;
    if (this.joinedIn >= timelineObjects.__round) return; // it left and came anew: this is its first frame
    if (this._currentFrame !== this.__lastEvaluate) this.__evaluate(); // it came with the last scripts of the frame before
    if (!this.__playing) return;
    this._currentFrame = this._currentFrame < this._totalFrames ? this._currentFrame + 1 : 1;
    if (this._currentFrame !== this.__lastUpdate) this.__update();
  }
  __exit(phase: int): void {
    if (!this.__handling) return; // it left during this very pass
    if (this._currentFrame !== this.__lastEvaluate) this.__evaluate();
    if (!this.__playing) this.__handle(false);
    else if (this._stage) this.refill();
    else if (phase === FramePhase.FRAME && --this.__playingNotStagedFrames <= 0) this.rest();
  }
  /** Off the stage a clip may play on for as many frames as it and the clips above it have: then it comes by each stop of its own. */
  private refill(): void {
    this.__playingNotStagedFrames = this._concatenatedTotalFrames;
  }
  private rest(): void {
    this.__handle(false);
    this.__playingAutoStopFramestamp = current.frame;
    this.__playingAutoStopObjects = guardMembers(this.__external);
  }
  /** Goes to the frame that it would have reached. */
  __wake(): void {
    const elapsed = current.frame - this.__playingAutoStopFramestamp;
    this.endRest();
    const frame = this._currentFrame + (elapsed % this._totalFrames);
    this._currentFrame = frame > this._totalFrames ? frame - this._totalFrames : frame;
    this.refill();
    this.__handle(true);
    if (this._currentFrame !== this.__lastUpdate) this.__update();
    if (this._currentFrame !== this.__lastEvaluate) this.__evaluate();
  }
  private endRest(): void {
    this.__playingAutoStopFramestamp = 0;
    if (this.__playingAutoStopObjects) releaseMembers(this.__external, this.__playingAutoStopObjects);
    this.__playingAutoStopObjects = null;
  }

  /** Back to how it was before its constructor ran. The timeline's children stay, to be built anew; those that code added go. */
  __renew(): void {
    this.endRest();
    this._graphics?.clear();
    for (let i = this._children.length - 1; i >= 0; i--)
      if (!this._children[i]?._createdByTimeline) (this.__external as DisplayObjectContainer).__removeChildAt(i);
    // those that code took out, or brought back since the clip left, haven't been unloaded with it
    for (const { __external, __parentInternal, __unloaded } of this._activeObjects)
      if (!__unloaded && (!__parentInternal || __parentInternal === this)) __external.__stopAllMovieClips(true, -1);
    this.__frameScripts = null;
    this.__lastUpdate = 0;
    this.__lastEvaluate = 0;
    this.__notExecutable = 0;
    this._currentFrame = 1;
    this.__shown = null;
  }
  /** Stops it, for good when its film is gone. With `unload` it has left its parent. */
  __halt(unload: boolean, swfUID: int): void {
    if (unload) {
      this.endRest();
      this.__shown = null; // its children are unloaded, too
    } else this.__external.__restoreTimeline();
    this.__playing = false;
    if (unload) this.__handle(false);
    if (swfUID < 0 || swfUID !== this.__swfUID) return;
    for (const pool of this._objectPool?.values() ?? [])
      for (const { __external } of pool) __external.__stopAllMovieClips(unload, swfUID);
    this._objectPool = null;
    this._activeObjects.length = 0;
    this.__frameScripts = null;
  }
  static {
    define(this, 'flash.__native.symbols::TimelineInternal', { plain: true });
  }
}
