/*
 * Holds the AVM1 actions of a frame by handing parsing, publishing and printing to one
 * `ActionList`.
 */
import { define, type uint } from '../../../../../kernel/asc';
import type { IAction } from '../data/actions/Action';
import { ActionList, addActions } from '../data/actions/ActionList';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import type { SWFData } from '../SWFData';
import { Tag } from './Tag';

/** An old (AVM1) script of a frame. It is stored, but never run. */
export class TagDoAction extends Tag {
  static readonly TYPE: uint = 12;
  readonly __code = new ActionList();
  /**
   * `declare` creates no instance field, so nothing on the tag itself hides what its prototype may
   * offer under these names.
   */
  declare actions: IAction[];
  declare labelCount: uint;

  parse(data: SWFData, length: uint): void {
    // The list takes an end position, not a length: 20 bytes of content that start at 100 end at
    // 120.
    this.__code.parse(data, data.position + length);
  }
  __publishBody(data: SWFData): void {
    this.__code.publish(data);
  }
  override __text(indent: uint, flags: uint): string {
    return `Records: ${this.__code.length}${this.__code.__text(flags, indent + 2, indent + 2, indent + 4)}`;
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagDoAction', { plain: true });
    addActions(this);
    SWFTagFactory.register(this, 'DoAction', 3);
  }
}
