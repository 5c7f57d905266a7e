import { define, type uint } from '../../../../../kernel/asc';

/** A scene of the main timeline. `frameNumber` is its first frame, counted from 0. */
export class Scene {
  constructor(
    readonly frameNumber: uint = 0,
    readonly name: string | null = null,
  ) {}
  toString(indent: uint = 0): string {
    return `${' '.repeat(indent)}Name: ${this.name}, Frame: ${this.frameNumber}`;
  }
  static {
    define(this, 'flash.__native.format.swf.timeline::Scene', { plain: true });
  }
}
