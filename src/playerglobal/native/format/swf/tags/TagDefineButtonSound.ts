import { define, type uint } from '../../../../../kernel/asc';
import { copyFields } from '../data/records';
import { SWFSoundInfo } from '../data/SWFSoundInfo';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import type { SWFData } from '../SWFData';
import { IDefinitionTag } from './ITag';
import { Tag } from './Tag';

const SLOTS = [0, 1, 2, 3] as const;

/**
 * The sounds that a button plays when it enters a state. The digit at the end of a field's name is the state. 0: up, 1:
 * over, 2: down, 3: over after a click. `buttonSoundChar0` to `buttonSoundChar3` are the ids of the sounds, or 0 for
 * none.
 */
export class TagDefineButtonSound extends Tag implements IDefinitionTag {
  static readonly TYPE: uint = 17;
  buttonId: uint = 0;
  buttonSoundChar0: uint = 0;
  buttonSoundChar1: uint = 0;
  buttonSoundChar2: uint = 0;
  buttonSoundChar3: uint = 0;
  buttonSoundInfo0: SWFSoundInfo | null = null;
  buttonSoundInfo1: SWFSoundInfo | null = null;
  buttonSoundInfo2: SWFSoundInfo | null = null;
  buttonSoundInfo3: SWFSoundInfo | null = null;

  get characterId(): uint {
    return this.buttonId;
  }
  parse(data: SWFData): void {
    this.buttonId = data.readUI16();
    for (const i of SLOTS) {
      this[`buttonSoundChar${i}`] = data.readUI16();
      if (this[`buttonSoundChar${i}`]) this[`buttonSoundInfo${i}`] = new SWFSoundInfo(data);
    }
  }
  __publishBody(data: SWFData): void {
    data.writeNumber(2, this.buttonId);
    for (const i of SLOTS) {
      data.writeNumber(2, this[`buttonSoundChar${i}`]);
      if (this[`buttonSoundChar${i}`]) (this[`buttonSoundInfo${i}`] ?? new SWFSoundInfo()).publish(data);
    }
  }
  clone(): TagDefineButtonSound {
    return copyFields(this, new TagDefineButtonSound());
  }
  override __text(): string {
    return `ButtonID: ${this.buttonId}, ButtonSoundChars: ${SLOTS.map((i) => this[`buttonSoundChar${i}`])}`;
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagDefineButtonSound', { plain: true, implements: [IDefinitionTag] });
    SWFTagFactory.register(this, 'DefineButtonSound', 2);
  }
}
