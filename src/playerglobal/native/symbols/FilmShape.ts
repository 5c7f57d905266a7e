import { define } from '../../../kernel/asc';
import { Shape } from '../../display/Shape';
import { TagDefineShape } from '../format/swf/tags/TagDefineShape';
import type { Drawing } from '../renderer/Drawing';
import { bindTag } from './bindTag';
import { FilmDrawing } from './FilmDrawing';
import { includeAll } from './includeAll';
import { showByDefault } from './linkage';

/** The drawings by tag. All objects created from a tag share its drawing. */
const drawings = new WeakMap<TagDefineShape, Drawing>();
export function drawingOf(tag: TagDefineShape): Drawing {
  const drawing = drawings.get(tag) ?? new FilmDrawing(tag, 0);
  drawings.set(tag, drawing);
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
    if (!tag) return;
    this.__internal.__getGraphics().__show(drawingOf(tag));
    this.__internal.__staticContent = true;
  }
  static {
    define(this, 'flash.__native.format.swf.instance::Shape');
    includeAll(this);
    showByDefault(this, TagDefineShape);
  }
}
