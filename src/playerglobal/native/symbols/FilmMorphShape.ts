import { define } from '../../../kernel/asc';
import { Graphics } from '../../display/Graphics';
import { MorphShape } from '../../display/MorphShape';
import { Shape } from '../../display/Shape';
import { TagDefineMorphShape } from '../format/swf/tags/TagDefineMorphShape';
import { bindTag } from './bindTag';

/** The interpolated drawings by tag, and for each tag by ratio. All objects created from a tag share them. */
const drawings = new WeakMap<TagDefineMorphShape, Map<number, Graphics>>();
function makeState(tag: TagDefineMorphShape, ratio: number): Shape {
  const states = drawings.get(tag) ?? new Map<number, Graphics>();
  drawings.set(tag, states);
  const drawing = states.get(ratio) ?? new Graphics().__fromTag(tag, ratio);
  states.set(ratio, drawing);
  const state = new Shape();
  Graphics.__clone__lazy(drawing, state.graphics);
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
    const isPlaced = this.__internal.__currentRatio >= 0;
    if (bindTag(this, tags, TagDefineMorphShape) && !isPlaced) this.__setRatio(0);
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
  }
}
