import { define, type uint } from '../../../../../kernel/asc';
import { copyFields } from '../data/records';
import { SWFRectangle } from '../data/SWFRectangle';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import type { SWFData } from '../SWFData';
import { IDefinitionTag } from './ITag';
import { Tag } from './Tag';

/** The middle part of a character, which alone grows in both directions. */
export class TagDefineScalingGrid extends Tag implements IDefinitionTag {
  static readonly TYPE: uint = 78;
  characterId: uint = 0;
  splitter: SWFRectangle = SWFRectangle.__empty();

  parse(data: SWFData): void {
    this.characterId = data.readUI16();
    this.splitter.parse(data);
  }
  __publishBody(data: SWFData): void {
    data.writeNumber(2, this.characterId);
    this.splitter.publish(data);
  }
  clone(): TagDefineScalingGrid {
    const { characterId, splitter } = this;
    return copyFields({ characterId, splitter }, new TagDefineScalingGrid());
  }
  override __text(): string {
    return `CharacterID: ${this.characterId}, Splitter: ${this.splitter}`;
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagDefineScalingGrid', { plain: true, implements: [IDefinitionTag] });
    SWFTagFactory.register(this, 'DefineScalingGrid', 8);
  }
}
