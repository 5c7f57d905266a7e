/*
 * Adds a second rectangle and a flag byte to the inherited shape tag. They go through the two head
 * hooks, so the lazy handling of the records stays as inherited.
 */
import { define, type uint } from '../../../../../kernel/asc';
import { SWFRectangle } from '../data/SWFRectangle';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import type { SWFData } from '../SWFData';
import { TagDefineShape3 } from './TagDefineShape3';

/**
 * Bits of `flags` and the text printed for them, highest bit first.
 */
const FLAGS = [
  [4, 'UsesFillWindingRule, '],
  [2, 'UsesNonScalingStrokes, '],
  [1, 'UsesScalingStrokes, '],
] as const;

/** A drawing whose lines can have caps, joints and fills. */
export class TagDefineShape4 extends TagDefineShape3 {
  static override readonly TYPE: uint = 83;
  edgeBounds: SWFRectangle = SWFRectangle.__empty(); // in contrast to `shapeBounds`, without the width of lines
  flags: uint = 0;

  override __parseHead(data: SWFData): void {
    this.edgeBounds.parse(data);
    this.flags = data.readUI8();
  }
  /**
   * Same order and size as in `__parseHead`, so that the records begin at the expected byte.
   */
  override __publishHead(data: SWFData): void {
    this.edgeBounds.publish(data);
    data.writeUI8(this.flags);
  }
  override __text(indent: uint): string {
    // Flags of 5 (4 + 1) print as "UsesFillWindingRule, UsesScalingStrokes, ".
    const flags = FLAGS.map(([bit, text]) => (this.flags & bit ? text : '')).join('');
    const bounds = `ShapeBounds: ${this.shapeBounds}, EdgeBounds: ${this.edgeBounds}`;
    return `ID: ${this.characterId}, ${flags}${bounds}${this.__getShapes().toString(indent + 2)}`;
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagDefineShape4', { plain: true });
    SWFTagFactory.register(this, 'DefineShape4', 8, 4);
  }
}
