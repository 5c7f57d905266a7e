import { define } from '../../../kernel/asc';
import { Graphics } from '../../display/Graphics';
import { Shape } from '../../display/Shape';
import { TagDefineShape } from '../format/swf/tags/TagDefineShape';
import { bindTag } from './bindTag';
import { includeAll } from './includeAll';

/** The drawings by tag. All objects created from a tag share its drawing. */
const drawings = new WeakMap<TagDefineShape, Graphics>();
export function drawingOf(tag: TagDefineShape): Graphics {
  let drawing = drawings.get(tag);
  if (!drawing) {
    drawing = new Graphics().__fromTag(tag, 0);
    drawings.set(tag, drawing);
  }
  return drawing;
}

/** A drawing of a film. All instances share its drawing commands, which are read on first use. */
export class FilmShape extends Shape {
  declare __tag: TagDefineShape | null;
  constructor() {
    super();
    this.constructFromTag();
  }
  override constructFromTag(...tags: unknown[]): void {
    const tag = bindTag(this, tags, TagDefineShape);
    if (tag) Graphics.__clone__lazy(drawingOf(tag), this.__internal.__getGraphics());
  }
  static {
    define(this, 'flash.__native.format.swf.instance::Shape');
    includeAll(this);
  }
}
