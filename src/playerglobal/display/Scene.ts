/*
 * Holds the labels, name and frame count of a scene, which are set once in the constructor and
 * read through getters. The scene keeps the given array itself, and a later change to that array
 * shows in the scene.
 */
import { define, int, is } from '../../kernel/asc';
import type { FrameLabel } from './FrameLabel';

/** A scene of a timeline. The constructor ignores arguments of the wrong type. */
export class Scene {
  readonly _labels: FrameLabel[] | undefined;
  readonly _name: string | undefined;
  readonly _numFrames: int | undefined;
  constructor(labels: unknown, name: unknown, numFrames: unknown) {
    if (Array.isArray(labels)) this._labels = labels;
    if (typeof name === 'string') this._name = name;
    if (is(numFrames, int)) this._numFrames = numFrames as int;
  }
  get labels(): FrameLabel[] {
    // Each read makes a new array, so a caller that sorts or empties it leaves the scene as it
    // was.
    return this._labels?.slice() ?? [];
  }
  get name(): string | undefined {
    return this._name;
  }
  get numFrames(): int | undefined {
    return this._numFrames;
  }
  toString(): string {
    return '[object Scene]';
  }
  static {
    define(this, 'flash.display::Scene', { final: true });
  }
}
