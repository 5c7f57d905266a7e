/*
 * Presents a sprite as a film clip that stays on its only frame: the state getters return
 * constants and the playback methods do nothing. Only `gotoAndPlay` and `gotoAndStop` do some
 * work, as they pass their arguments to a shared check of the frame number.
 */
import { as, define, type int, toNumber } from '../../kernel/asc';
import { ErrorManager } from '../native/errors/ErrorManager';
import type { FrameLabel } from './FrameLabel';
import { Scene } from './Scene';
import { Sprite } from './Sprite';

/** A clip with a single frame. The subclass for film symbols plays timelines. */
export class MovieClip extends Sprite {
  static readonly sDefaultScene = new Scene([], null, 1);
  /**
   * `declare` creates no field; the starting values are the `defaults` passed to `define` below.
   */
  declare enabled: boolean;
  declare trackAsMenu: boolean;

  get currentFrame(): int {
    return 1;
  }
  get currentFrameLabel(): string | null {
    return null;
  }
  get currentLabel(): string | null {
    return null;
  }
  get currentLabels(): FrameLabel[] {
    return [];
  }
  get currentScene(): Scene {
    return MovieClip.sDefaultScene;
  }
  get scenes(): Scene[] {
    return [MovieClip.sDefaultScene];
  }
  get framesLoaded(): int {
    return 1;
  }
  get totalFrames(): int {
    return 1;
  }
  get isPlaying(): boolean {
    return false;
  }
  addFrameScript(..._frameAndScript: unknown[]): void {}
  gotoAndPlay(frame: unknown, scene: string | null = null): void {
    this.__requireFrameNumber(frame, scene);
  }
  gotoAndStop(frame: unknown, scene: string | null = null): void {
    this.__requireFrameNumber(frame, scene);
  }
  /** Throws an error unless `frame` is a whole number. Labels aren't supported, because this clip has none. */
  __requireFrameNumber(frame: unknown, scene: string | null): void {
    as(scene, String);
    const number = toNumber(frame);
    // `| 0` cuts to a signed 32-bit integer, so 1.5 (1), NaN (0) and 2147483648 (-2147483648) all
    // differ and throw. Null needs its own test because it converts to 0. The range isn't checked:
    // 7 passes although there is one frame.
    if (frame === null || frame === undefined || number !== (number | 0))
      ErrorManager.argumentError(`Frame label ${frame} not found.`, 2109);
  }
  play(): void {}
  stop(): void {}
  nextFrame(): void {}
  prevFrame(): void {}
  nextScene(): void {}
  prevScene(): void {}
  override toString(): string {
    return '[object MovieClip]';
  }
  static {
    define(this, 'flash.display::MovieClip', { defaults: { enabled: false, trackAsMenu: false }, dynamic: true });
  }
}
