/*
 * Reads and writes a button as an id, its records and a single list of actions. The records come
 * first and the actions fill the rest of the tag, so `parse` has to pass on where the tag ends.
 * `__code` holds the actions and does their reading, writing and printing.
 */
import { define, type uint } from '../../../../../kernel/asc';
import type { IAction } from '../data/actions/Action';
import { ActionList, addActions } from '../data/actions/ActionList';
import { copyFields } from '../data/records';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import type { SWFData } from '../SWFData';
import { listing, newLine } from '../text';
import { TagWithButtonRecords } from './TagWithButtonRecords';

/** A button of the first generation. It is read and written, but never shown. */
export class TagDefineButton extends TagWithButtonRecords {
  static readonly TYPE: uint = 7;
  readonly __code = new ActionList();
  /**
   * `declare` creates no field on the instance, so nothing here hides a member of the prototype.
   */
  declare actions: IAction[];
  declare labelCount: uint;

  parse(data: SWFData, length: uint): void {
    const end = data.position + length;
    this.characterId = data.readUI16();
    this.__parseRecords(data);
    this.__code.parse(data, end);
  }
  __publishBody(data: SWFData): void {
    data.writeNumber(2, this.characterId);
    this.__publishRecords(data);
    this.__code.publish(data);
  }
  clone(): TagDefineButton {
    const { characterId, characters, __code } = this;
    // Names the fields to copy, so a field that is added to this class has to be added here too.
    // `root` isn't copied.
    return copyFields({ characterId, characters, __code }, new TagDefineButton());
  }
  override __text(indent: uint, flags: uint): string {
    const { characterId, characters, __code } = this;
    // The heading is left out if there are no actions.
    const actions = __code.length
      ? `${newLine(indent + 2)}Actions:${__code.__text(flags, indent + 4, indent + 4, indent + 6)}`
      : '';
    return `ID: ${characterId}${listing('Characters', characters, indent + 2)}${actions}`;
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagDefineButton', { plain: true });
    addActions(this);
    SWFTagFactory.register(this, 'DefineButton', 1);
  }
}
