import { define } from '../../../kernel/asc';
import { MorphShape } from '../../display/MorphShape';
import { Shape } from '../../display/Shape';
import { TagDefineMorphShape } from '../format/swf/tags/TagDefineMorphShape';
import type { Drawing } from '../renderer/Drawing';
import { bindTag } from './bindTag';
import { FilmDrawing } from './FilmDrawing';
import { showByDefault } from './linkage';

/** The interpolated drawings by tag, and for each tag by ratio. All objects created from a tag share them. */
const drawings = new WeakMap<TagDefineMorphShape, Map<number, Drawing>>();
function makeState(tag: TagDefineMorphShape, ratio: number): Shape {
  const states = drawings.get(tag) ?? new Map<number, Drawing>();
  drawings.set(tag, states);
  const drawing = states.get(ratio) ?? new FilmDrawing(tag, ratio);
  states.set(ratio, drawing);
  const state = new Shape();
  state.graphics.__show(drawing);
  return state;
}

/**
 * A shape that is interpolated between two drawings of a film: the first one at the ratio 0, the second one at 1. All
 * instances share the interpolated drawings, which are cached by their ratio.
 */
export class FilmMorphShape extends MorphShape {
  declare __tag: TagDefineMorphShape | null;
  constructor() {
    super();
    this.constructFromTag();
  }
  override constructFromTag(...tags: unknown[]): void {
    if (!bindTag(this, tags, TagDefineMorphShape)) return;
    if (this.__internal.__currentRatio < 0) this.__setRatio(0);
    this.__internal.__staticContent = true;
  }
  override __setRatio(ratio: number): void {
    const o = this.__internal;
    if (!this.__tag || ratio === o.__currentRatio) return;
    o.__shapeStates ??= new Map();
    if (!o.__shapeStates.has(ratio)) o.__shapeStates.set(ratio, makeState(this.__tag, ratio));
    super.__setRatio(ratio);
  }
  static {
    define(this, 'flash.__native.format.swf.instance::MorphShape');
    showByDefault(this, TagDefineMorphShape);
  }
}
