/*
 * Adds one optional AMF value to the end of a `TagPlaceObject3`.
 */
import { define, type uint } from '../../../../../kernel/asc';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import type { SWFData } from '../SWFData';
import { newLine } from '../text';
import { TagPlaceObject3 } from './TagPlaceObject3';

export class TagPlaceObject4 extends TagPlaceObject3 {
  static override readonly TYPE: uint = 94;
  /** Additional data for the placed object: any value that AMF can store. */
  metaData: unknown = null;

  override parse(data: SWFData, length: uint, version: uint): void {
    // Must be computed before the parent's `parse`, which moves the position.
    const end = data.position + length;
    super.parse(data, length, version);
    // No flag announces the value; bytes left after the parent's fields are the only sign of it.
    // Without them `metaData` stays null.
    if (data.position < end) this.metaData = data.readObject();
  }
  override __publishBody(data: SWFData, version: uint): void {
    super.__publishBody(data, version);
    // Null means that there is no value, so nothing is written and the content ends with the
    // parent's fields.
    if (this.metaData !== null) data.writeObject(this.metaData);
  }
  override __text(indent: uint, flags: uint): string {
    return super.__text(indent, flags) + (this.metaData === null ? '' : `${newLine(indent + 2)}MetaData: yes`);
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagPlaceObject4', { plain: true });
    SWFTagFactory.register(this, 'PlaceObject4', 19, 4);
  }
}
