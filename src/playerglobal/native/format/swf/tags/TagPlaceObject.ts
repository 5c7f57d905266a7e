import { define, type uint } from '../../../../../kernel/asc';
import type { Filter } from '../data/filters/Filter';
import { convertTo } from '../data/records';
import type { SWFClipActions } from '../data/SWFClipActions';
import { SWFColorTransform } from '../data/SWFColorTransform';
import { SWFMatrix } from '../data/SWFMatrix';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import type { SWFData } from '../SWFData';
import { newLine } from '../text';
import { IDisplayListTag } from './ITag';
import { PlaceFlag } from './PlaceFlag';
import { Tag } from './Tag';

/**
 * Places a character at a depth, or changes the one that is there. All generations of this tag have the same fields,
 * but a field is valid only if its flag is set. `publish` sets the flags of all values that differ from their defaults.
 */
export class TagPlaceObject extends Tag {
  static readonly TYPE: uint = 4;
  flags1: uint = 0;
  flags2: uint = 0;
  depth: uint = 0;
  characterId: uint = 0;
  matrix: SWFMatrix | null = null;
  colorTransform: SWFColorTransform | null = null;
  ratio: uint = 0;
  instanceName: string | null = null;
  clipDepth: uint = 0;
  // Only later generations of this tag store the next fields. Their defaults are on the prototype to save memory.
  declare clipActions: SWFClipActions | null;
  declare className: string | null;
  declare filterList: Filter[] | null;
  declare blendMode: uint;
  declare bitmapCache: uint;
  declare visible: uint;
  declare bitmapBackgroundColor: uint;

  parse(data: SWFData, length: uint, _version: uint): void {
    const start = data.position;
    this.characterId = data.readUI16();
    this.depth = data.readUI16();
    this.matrix = new SWFMatrix(data);
    this.flags1 = PlaceFlag.CHARACTER | PlaceFlag.MATRIX;
    if (data.position - start >= length) return;
    this.colorTransform = new SWFColorTransform(data);
    this.flags1 |= PlaceFlag.COLOR_TRANSFORM;
  }
  __publishBody(data: SWFData, _version: uint): void {
    data.writeNumber(2, this.characterId);
    data.writeNumber(2, this.depth);
    (this.matrix ?? new SWFMatrix()).publish(data);
    if (this.colorTransform) convertTo(SWFColorTransform, this.colorTransform).publish(data);
  }

  override __text(indent: uint, flags: uint): string {
    return `Depth: ${this.depth}${this.__placement()}${this.__actions(indent, flags)}`;
  }
  /** Returns the part of `toString` for the fields that have a flag in `flags1`, except the clip actions. */
  __placement(): string {
    const { flags1 } = this;
    let text = '';
    if (flags1 & PlaceFlag.CHARACTER) text += `, CharacterID: ${this.characterId}`;
    if (flags1 & PlaceFlag.MATRIX) text += `, Matrix: ${this.matrix}`;
    if (flags1 & PlaceFlag.COLOR_TRANSFORM) text += `, ColorTransform: ${this.colorTransform}`;
    if (flags1 & PlaceFlag.RATIO) text += `, Ratio: ${this.ratio}`;
    if (flags1 & PlaceFlag.NAME) text += `, Name: ${this.instanceName}`;
    if (flags1 & PlaceFlag.CLIP_DEPTH) text += `, ClipDepth: ${this.clipDepth}`;
    return text;
  }
  __actions(indent: uint, flags: uint): string {
    return this.clipActions ? newLine(indent + 2) + this.clipActions.toString(indent + 2, flags) : '';
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagPlaceObject', {
      plain: true,
      implements: [IDisplayListTag],
      defaults: {
        clipActions: null,
        className: null,
        filterList: null,
        blendMode: 0,
        bitmapCache: 0,
        visible: 0,
        bitmapBackgroundColor: 0,
      },
    });
    SWFTagFactory.register(this, 'PlaceObject', 1);
  }
}
