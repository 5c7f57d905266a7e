/*
 * Creates the shapes of a morph on demand, one for each ratio that is set. Drawings are cached on
 * the tag, while the shapes that show them are cached in each instance, so a ratio that comes back
 * needs no new work.
 */
import type { IDefinitionTag, SWF } from '../../../contracts/film';
import { as, define, type int } from '../../../kernel/asc';
import { Graphics } from '../../display/Graphics';
import { MorphShape as PublicMorphShape } from '../../display/MorphShape';
import { Shape } from '../../display/Shape';
import { TagDefineMorphShape } from '../format/swf/tags/TagDefineMorphShape';
import { bindDisplayTag } from './bindTag';

function makeState(tag: TagDefineMorphShape, ratio: number): Shape {
  tag.graphics ??= new Map();
  const drawing = tag.graphics.get(ratio) ?? new Graphics().__fromTag(tag, ratio);
  tag.graphics.set(ratio, drawing);
  const state = new Shape();
  // Each state needs its own `Shape`, but takes its content from the cached drawing.
  Graphics.__clone__lazy(drawing, state.graphics);
  return state;
}

/** A drawing of a film on its way to another one. All of its instances share the drawing of each ratio. */
export class MorphShape extends PublicMorphShape {
  declare __tag: TagDefineMorphShape | null;
  declare __constructed: boolean;
  constructor() {
    super();
    this.constructFromTag();
  }
  override presetTag(tag: IDefinitionTag | SWF): void {
    this.__tag = as(tag, TagDefineMorphShape);
  }
  override constructFromTag(...tags: unknown[]): void {
    // Read before binding: a ratio that was set earlier must not be reset to 0.
    const isPlaced = this.__internal.__currentRatio >= 0;
    if (bindDisplayTag(this, tags, TagDefineMorphShape) && !isPlaced) this.__setRatio(0);
  }
  __renew(): void {
    this.__constructed = false;
  }
  override __setRatio(ratio: number): void {
    const o = this.__internal;
    if (!this.__tag || ratio === o.__currentRatio) return;
    o.__shapeStates ??= new Map();
    // Stored before the super call, so that the state exists when the ratio changes.
    if (!o.__shapeStates.has(ratio)) o.__shapeStates.set(ratio, makeState(this.__tag, ratio));
    super.__setRatio(ratio);
  }
  override __stopAllMovieClips(unload: boolean, swfUID: int): void {
    // A `swfUID` of -1 never matches. Once the tag is dropped, `__setRatio` does nothing.
    if (swfUID > -1 && swfUID === this.__internal.__swfUID) this.__tag = null;
    super.__stopAllMovieClips(unload, swfUID);
  }
  static {
    define(this, 'flash.__native.format.swf.instance::MorphShape', { defaults: { __tag: null, __constructed: false } });
  }
}
