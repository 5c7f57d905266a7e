/*
 * A display object to draw on, which gets its `Graphics` from its internal object when `graphics`
 * is read.
 */
import { define } from '../../kernel/asc';
import { DisplayObject } from './DisplayObject';
import type { Graphics } from './Graphics';

export class Shape extends DisplayObject {
  get graphics(): Graphics {
    return this.__internal.__getGraphics();
  }
  override toString(): string {
    return '[object Shape]';
  }
  static {
    define(this, 'flash.display::Shape');
  }
}
