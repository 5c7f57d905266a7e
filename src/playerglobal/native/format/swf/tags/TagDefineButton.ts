import { define, type uint } from '../../../../../kernel/asc';
import { type ActionUnknown, readActions, writeActions } from '../data/actions/ActionUnknown';
import { copyFields } from '../data/records';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import type { SWFData } from '../SWFData';
import { listing } from '../text';
import { TagWithButtonRecords } from './TagWithButtonRecords';

/** A button of the first generation. It is only kept: nothing shows it. */
export class TagDefineButton extends TagWithButtonRecords {
  static readonly TYPE: uint = 7;
  actions: ActionUnknown[] = [];

  parse(data: SWFData, length: uint): void {
    const end = data.position + length;
    this.characterId = data.readUI16();
    this.__parseRecords(data);
    this.actions = readActions(data, end);
  }
  __publishBody(data: SWFData): void {
    data.writeNumber(2, this.characterId);
    this.__publishRecords(data);
    writeActions(data, this.actions);
  }
  clone(): TagDefineButton {
    const { characterId, characters, actions } = this;
    return copyFields({ characterId, characters, actions }, new TagDefineButton());
  }
  override __text(indent: uint): string {
    const { characterId, characters, actions } = this;
    return `ID: ${characterId}${listing('Characters', characters, indent + 2)}${listing('Actions', actions, indent + 2)}`;
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagDefineButton', { plain: true });
    SWFTagFactory.register(this, 'DefineButton', 1);
  }
}
