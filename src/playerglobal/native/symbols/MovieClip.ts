import { bind, define, type int, toNumber } from '../../../kernel/asc';
import type { DisplayObject } from '../../display/DisplayObject';
import type { FrameLabel } from '../../display/FrameLabel';
import { MovieClip as PublicMovieClip } from '../../display/MovieClip';
import { Scene } from '../../display/Scene';
import type { Event } from '../../events/Event';
import { giveUpEarly } from '../display/sharedRasters';
import type { SWF } from '../format/swf/SWF';
import type { SWFTimelineContainer } from '../format/swf/SWFTimelineContainer';
import type { IDefinitionTag } from '../format/swf/tags/ITag';
import type { FrameScript } from './frameScripts';
import { includeAll } from './includeAll';
import { getCurrentLabels } from './labels';
import { findTag } from './linkage';
import { prepareFrame, type Stops } from './prepareFrame';
import { TimelineInternal } from './TimelineInternal';

/** Where a clip in button mode goes when the pointer acts on it. */
const BUTTON_LABELS = new Map([
  ['mouseDown', '_down'],
  ['mouseOut', '_up'],
  ['mouseOver', '_over'],
  ['mouseUp', '_over'],
]);

/**
 * A clip of a film: the base of all classes that stand for one. A class finds its clip by its own name, and methods named in its
 * `frames` run when the clip reaches those frames. A clip that rests off the stage catches up when one of its members is used.
 */
export class MovieClip extends PublicMovieClip {
  declare readonly __internal: TimelineInternal;
  declare _currentScene: Scene | null;
  constructor() {
    super();
    this.constructFromTag();
  }
  override __createInternal(): TimelineInternal {
    return new TimelineInternal(this);
  }
  get __data(): SWFTimelineContainer | null {
    return this.__internal.__data;
  }
  override presetTag(tag: IDefinitionTag | SWF | null): void {
    this.__internal.__preset(tag);
  }
  override constructFromTag(...tags: unknown[]): void {
    this.__internal.__construct(tags);
  }

  /** Draws beforehand what a frame shows, a little at each step. A clip that will move until then comes to where `place` lies. */
  __prepareFrame(frame: string | int, stops: Stops = new Map(), place: DisplayObject = this): Generator<void> {
    return prepareFrame(this.__data, frame, stops, place.__internal);
  }
  /** The same for a class of which there is no clip yet: to make one would run its scripts. */
  static __prepareFrame(frame: string | int, stops: Stops, place: DisplayObject): Generator<void> {
    return prepareFrame(findTag(this), frame, stops, place.__internal);
  }
  /** What was prepared and didn't show yet waits no longer. */
  static __giveUpPrepared(): void {
    giveUpEarly();
  }

  override get currentFrame(): int {
    this.__restoreTimeline();
    return this.__internal._currentFrame;
  }
  override get currentFrameLabel(): string | null {
    this.__restoreTimeline();
    return this.__internal.__getFrame()?.currentFrameLabel?.[0] ?? null;
  }
  override get currentLabel(): string | null {
    this.__restoreTimeline();
    const labels = this.__internal.__getFrame()?.currentLabel;
    return labels?.[labels.length - 1] ?? null;
  }
  override get currentLabels(): FrameLabel[] {
    this.__restoreTimeline();
    const data = this.__data;
    return data ? [...getCurrentLabels(data)] : [];
  }
  override get currentScene(): Scene {
    this._currentScene ??= new Scene(this.currentLabels, this.__data?._scenes[0]?.name, this.totalFrames);
    return this._currentScene;
  }
  override get scenes(): Scene[] {
    return [this.currentScene];
  }
  override get framesLoaded(): int {
    return this.__internal._totalFrames;
  }
  override get totalFrames(): int {
    return this.__internal._totalFrames;
  }
  override get isPlaying(): boolean {
    this.__restoreTimeline();
    return this.__internal.__playing;
  }
  override get numChildren(): int {
    this.__restoreTimeline();
    return super.numChildren;
  }

  override play(): void {
    this.__play();
  }
  override stop(): void {
    this.__stop();
  }
  /** By number, from 1, or by label. */
  override gotoAndPlay(frame: unknown, _scene: string | null = null): void {
    this.__gotoAndPlay(frame);
  }
  override gotoAndStop(frame: unknown, _scene: string | null = null): void {
    this.__gotoAndStop(frame);
  }
  override nextFrame(): void {
    this.__gotoAndStop(Math.min(this.currentFrame + 1, this.totalFrames));
  }
  override prevFrame(): void {
    this.__gotoAndStop(Math.max(this.currentFrame - 1, 1));
  }
  /** Pairs of a frame, from 0, and what runs when the clip reaches it. */
  override addFrameScript(...framesAndScripts: unknown[]): void {
    for (let i = 0; i + 1 < framesAndScripts.length; i += 2) {
      const frame = toNumber(framesAndScripts[i]) | 0;
      const script = framesAndScripts[i + 1] as FrameScript | null;
      if (frame >= 0 && script) this.__internal.__addFrameScript(frame, bind(this, script));
    }
  }

  __play(): void {
    this.__restoreTimeline();
    this.__internal.__play();
  }
  __stop(): void {
    this.__restoreTimeline();
    this.__internal.__stop();
  }
  __gotoAndPlay(frame: unknown): void {
    this.__play();
    this.__internal.__goto(frame);
  }
  __gotoAndStop(frame: unknown): void {
    this.__stop();
    this.__internal.__goto(frame);
  }

  override __enterInternal(_phase: int): void {
    this.__internal.__enter();
  }
  override __exitInternal(phase: int): void {
    this.__internal.__exit(phase);
  }
  override __restoreTimeline(): void {
    if (this.__internal.__playingAutoStopFramestamp) this.__internal.__wake();
  }
  override __stopAllMovieClips(unload: boolean, swfUID: int): void {
    this.__internal.__halt(unload, swfUID);
    super.__stopAllMovieClips(unload, swfUID);
  }
  __renew(): void {
    this._currentScene = null;
    this.__internal.__renew();
  }

  // What code does to the children is put right with the next frame. Timelines add without attaching to masks.
  override __addChildAt(
    child: DisplayObject,
    index: int,
    silent: boolean,
    attachToMaskingLayer: boolean,
  ): DisplayObject {
    this.__restoreTimeline();
    if (attachToMaskingLayer) this.__internal.__shown = null;
    return super.__addChildAt(child, index, silent, attachToMaskingLayer);
  }
  override __removeChildAt(index: int, silent = false, keepStage = false): DisplayObject | null {
    this.__restoreTimeline();
    this.__internal.__shown = null;
    return super.__removeChildAt(index, silent, keepStage);
  }
  override __swapChildrenAt(index1: int, index2: int): void {
    this.__restoreTimeline();
    this.__internal.__shown = null;
    super.__swapChildrenAt(index1, index2);
  }
  override __contains(child: DisplayObject): boolean {
    this.__restoreTimeline();
    return super.__contains(child);
  }
  override __dispatchMouse(event: Event): boolean {
    const label = this._buttonMode ? BUTTON_LABELS.get(event._type) : undefined;
    if (label && this.__data?.frameIndexes.has(label) && this.totalFrames > 1) this.__gotoAndStop(label);
    return super.__dispatchMouse(event);
  }
  static {
    define(this, 'flash.__native.format.swf.instance::MovieClip', { defaults: { _currentScene: null }, dynamic: true });
    includeAll(this, PublicMovieClip);
  }
}
