import { define, type uint } from '../../../../../kernel/asc';
import { type ActionUnknown, readActions, writeActions } from '../data/actions/ActionUnknown';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import type { SWFData } from '../SWFData';
import { newLine } from '../text';
import { Tag } from './Tag';

/** Old scripts of a frame. Nothing runs them. */
export class TagDoAction extends Tag {
  static readonly TYPE: uint = 12;
  actions: ActionUnknown[] = [];

  parse(data: SWFData, length: uint): void {
    this.actions = readActions(data, data.position + length);
  }
  __publishBody(data: SWFData): void {
    writeActions(data, this.actions);
  }
  override __text(indent: uint): string {
    const lines = this.actions.map((action, i) => `${newLine(indent + 2)}[${i}] ${action}`);
    return `Records: ${this.actions.length}${lines.join('')}`;
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagDoAction', { plain: true });
    SWFTagFactory.register(this, 'DoAction', 3);
  }
}
