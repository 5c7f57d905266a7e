import { define } from '../../kernel/asc';
import { ShapeInternal } from '../native/display/ShapeInternal';
import { DisplayObject } from './DisplayObject';
import type { Graphics } from './Graphics';

export class Shape extends DisplayObject {
  declare readonly __internal: ShapeInternal;
  override __createInternal(): ShapeInternal {
    return new ShapeInternal(this);
  }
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
