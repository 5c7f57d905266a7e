import { define, type uint } from '../../../../../kernel/asc';
import { SWFMorphLineStyle2 } from '../data/SWFMorphLineStyle2';
import { SWFRectangle } from '../data/SWFRectangle';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import type { SWFData } from '../SWFData';
import { TagDefineMorphShape } from './TagDefineMorphShape';

/** A morph shape whose lines can have caps, joints and fills. */
export class TagDefineMorphShape2 extends TagDefineMorphShape {
  static override readonly TYPE: uint = 84;
  startEdgeBounds: SWFRectangle = SWFRectangle.__empty(); // in contrast to `startBounds`, without the width of lines
  endEdgeBounds: SWFRectangle = SWFRectangle.__empty();
  flags: uint = 0; // 2: has lines that keep their width when scaled, 1: has lines that don't

  override __parseHead(data: SWFData): void {
    this.startEdgeBounds.parse(data);
    this.endEdgeBounds.parse(data);
    this.flags = data.readUI8();
  }
  override __publishHead(data: SWFData): void {
    this.startEdgeBounds.publish(data);
    this.endEdgeBounds.publish(data);
    data.writeUI8(this.flags);
  }
  override __bounds(): [name: string, bounds: SWFRectangle][] {
    return [...super.__bounds(), ['StartEdgeBounds', this.startEdgeBounds], ['EndEdgeBounds', this.endEdgeBounds]];
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagDefineMorphShape2', {
      plain: true,
      defaults: { __lineStyleClass: SWFMorphLineStyle2 },
    });
    SWFTagFactory.register(this, 'DefineMorphShape2', 8, 2);
  }
}
