/*
 * Reads and writes a button whose actions each have their own condition. The actions form a chain
 * in which each starts with its size, and a size of 0 marks the last one. Because offsets and
 * sizes precede what they measure, `__publishBody` writes the records and each action to a buffer
 * first.
 */
import { define, type uint } from '../../../../../kernel/asc';
import { copyFields } from '../data/records';
import { SWFButtonCondAction } from '../data/SWFButtonCondAction';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import { SWFData } from '../SWFData';
import { listing } from '../text';
import { TagWithButtonRecords } from './TagWithButtonRecords';

export class TagDefineButton2 extends TagWithButtonRecords {
  static readonly TYPE: uint = 34;
  trackAsMenu = false;
  condActions: SWFButtonCondAction[] = [];

  parse(data: SWFData, length: uint): void {
    const end = data.position + length;
    this.characterId = data.readUI16();
    // Only the lowest bit is kept. The others are written as 0.
    this.trackAsMenu = (data.readUI8() & 1) !== 0;
    // Used only to tell whether there are actions. They are read from where the records end.
    const actionOffset = data.readUI16();
    this.__parseRecords(data);
    // `size` is the length of an action in bytes, but 0 for the last one. If there are no actions, `actionOffset` is 0.
    for (let size = actionOffset; size; ) {
      // Taken before the size is read, because the size includes its own two bytes.
      const start = data.position;
      size = data.readUI16();
      // An action at position 200 with a size of 22 ends at 222. The last one has no size and ends
      // with the tag.
      this.condActions.push(new SWFButtonCondAction(data, size ? start + size : end));
    }
  }
  __publishBody(data: SWFData): void {
    const records = new SWFData();
    this.__publishRecords(records);
    const { condActions } = this;
    data.writeNumber(2, this.characterId);
    data.writeUI8(this.trackAsMenu ? 1 : 0);
    // Counted from the offset field itself, hence the 2 extra bytes. Records of 30 bytes give 32.
    data.writeNumber(2, condActions.length ? records.length + 2 : 0);
    data.writeBytes(records);
    condActions.forEach((action, i) => {
      const body = new SWFData();
      action.publish(body);
      // A body of 20 bytes is written with the size 22. The last action gets 0 whatever its
      // length, which ends the loop in `parse`.
      data.writeNumber(2, i < condActions.length - 1 ? body.length + 2 : 0);
      data.writeBytes(body);
    });
  }
  clone(): TagDefineButton2 {
    const { characterId, characters, trackAsMenu, condActions } = this;
    return copyFields({ characterId, characters, trackAsMenu, condActions }, new TagDefineButton2());
  }
  override __text(indent: uint, flags: uint): string {
    const { characterId, trackAsMenu, characters, condActions } = this;
    return (
      `ID: ${characterId}, TrackAsMenu: ${trackAsMenu}` +
      listing('Characters', characters, indent + 2) +
      listing('CondActions', condActions, indent + 2, flags)
    );
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagDefineButton2', { plain: true });
    SWFTagFactory.register(this, 'DefineButton2', 3, 2);
  }
}
