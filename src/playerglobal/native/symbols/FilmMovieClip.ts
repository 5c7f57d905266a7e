import { bind, define, type int, toNumber } from '../../../kernel/asc';
import type { DisplayObject } from '../../display/DisplayObject';
import type { AddedBy } from '../../display/DisplayObjectContainer';
import type { FrameLabel } from '../../display/FrameLabel';
import { MovieClip } from '../../display/MovieClip';
import { Scene } from '../../display/Scene';
import type { Event } from '../../events/Event';
import { SWFTimelineContainer } from '../format/swf/SWFTimelineContainer';
import type { FrameScript } from './frameScripts';
import { includeAll } from './includeAll';
import { getCurrentLabels } from './labels';
import { showByDefault } from './linkage';
import { TimelineInternal } from './TimelineInternal';

/** For each mouse event, the label of the frame to which a clip with `buttonMode` jumps. */
const BUTTON_LABELS = new Map([
  ['mouseDown', '_down'],
  ['mouseOut', '_up'],
  ['mouseOver', '_over'],
  ['mouseUp', '_over'],
]);

/**
 * A clip of a film, and the base class of all classes that are linked to clips. A class is linked to the clip of the
 * same name. Methods that it lists in its `frames` run when the clip reaches these frames.
 *
 * A clip that isn't on the stage is suspended after a while: it no longer advances. As soon as game code uses its
 * playhead or its children, it jumps to the frame that it would have reached by then. The only exception are properties
 * for named children that its class declares: until then, they refer to the children of the old frame.
 */
export class FilmMovieClip extends MovieClip {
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
  override constructFromTag(...tags: unknown[]): void {
    this.__internal.__construct(tags);
  }

  override get currentFrame(): int {
    return this.__internal.__getFrameNumber();
  }
  override get currentFrameLabel(): string | null {
    return this.__internal.__getFrame()?.currentFrameLabel?.[0] ?? null;
  }
  override get currentLabel(): string | null {
    const labels = this.__internal.__getFrame()?.currentLabel;
    return labels?.[labels.length - 1] ?? null;
  }
  override get currentLabels(): FrameLabel[] {
    this.__internal.__resume();
    return this.__data ? [...getCurrentLabels(this.__data)] : [];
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
    return this.__internal.__isPlaying();
  }

  override play(): void {
    this.__play();
  }
  override stop(): void {
    this.__stop();
  }
  /** Continues to play at a frame. `frame` is a label or a number, counted from 1. */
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
  /**
   * Adds functions that run when the clip reaches a frame. The arguments are frame numbers, counted from 0, each
   * followed by its function.
   */
  override addFrameScript(...framesAndScripts: unknown[]): void {
    for (let i = 0; i + 1 < framesAndScripts.length; i += 2) {
      const frame = toNumber(framesAndScripts[i]) | 0;
      const script = framesAndScripts[i + 1] as FrameScript | null;
      if (frame >= 0 && script) this.__internal.__addFrameScript(frame, bind(this, script));
    }
  }

  __play(): void {
    this.__internal.__play();
  }
  __stop(): void {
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

  // The next three methods call `__noteChildren`, so that the next frame adds those children again that game code has
  // removed.
  override __addChildAt(child: DisplayObject, index: int, by: AddedBy): DisplayObject {
    if (by === 'game') this.__internal.__noteChildren();
    return super.__addChildAt(child, index, by);
  }
  override __removeChildAt(index: int, silent = false, keepStage = false): DisplayObject | null {
    this.__internal.__noteChildren();
    return super.__removeChildAt(index, silent, keepStage);
  }
  override __swapChildrenAt(index1: int, index2: int): void {
    this.__internal.__noteChildren();
    super.__swapChildrenAt(index1, index2);
  }
  override __dispatchMouse(event: Event): boolean {
    const label = this._buttonMode ? BUTTON_LABELS.get(event._type) : undefined;
    if (label && this.__data?.frameIndexes.has(label) && this.totalFrames > 1) this.__gotoAndStop(label);
    return super.__dispatchMouse(event);
  }
  static {
    define(this, 'flash.__native.format.swf.instance::MovieClip', { defaults: { _currentScene: null }, dynamic: true });
    includeAll(this);
    showByDefault(this, SWFTimelineContainer);
  }
}
