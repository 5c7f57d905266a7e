// The interfaces of tags. `Characters` uses them to tell definitions from other tags.
import { defineInterface, type uint } from '../../../../../kernel/asc';
import type { Rectangle } from '../../../../geom/Rectangle';
import type { IShapeExporter } from '../exporters/IShapeExporter';
import type { SWF } from '../SWF';
import type { SWFData } from '../SWFData';

export interface ITag {
  /** The number of this type of tag in the file format, such as 26 for "PlaceObject2". */
  readonly type: uint;
  readonly name: string;
  /** The version of the format that introduced this tag. */
  readonly version: uint;
  /** The generation within a family of tags, such as 3 for "DefineShape3". */
  readonly level: uint;
  /** The film that contains the tag. */
  root: SWF;
  /** Reads the content, which is the next `length` bytes. `version` is the film's version of the format. */
  parse(data: SWFData, length: uint, version: uint): void;
  /** Writes the header and the content. */
  publish(data: SWFData, version?: uint): void;
  toString(indent?: uint, flags?: uint): string;
}
export const ITag = defineInterface<ITag>('flash.__native.format.swf.tags::ITag');

export interface IDefinitionTag extends ITag {
  /** The id of the character that this tag defines or extends. */
  readonly characterId: uint;
  clone(): IDefinitionTag;
}
export const IDefinitionTag = defineInterface<IDefinitionTag>('flash.__native.format.swf.tags::IDefinitionTag', ITag);

/** A tag that defines a drawing. Its records are read on first use. */
export interface ShapeTag extends IDefinitionTag {
  /** Sets `rect` to the bounds in pixels and returns it. Doesn't need the drawing's records. */
  exportBounds(rect: Rectangle, ratio: number): Rectangle;
  exportShape(exporter: IShapeExporter, ratio: number): void;
}

/** A tag that defines a picture. */
export interface IDefinitionBitsTag extends IDefinitionTag {}
export const IDefinitionBitsTag = defineInterface<IDefinitionBitsTag>(
  'flash.__native.format.swf.tags::IDefinitionBitsTag',
  IDefinitionTag,
);

/** A tag that changes the displayed objects or ends a frame. */
export interface IDisplayListTag extends ITag {}
export const IDisplayListTag = defineInterface<IDisplayListTag>(
  'flash.__native.format.swf.tags::IDisplayListTag',
  ITag,
);
