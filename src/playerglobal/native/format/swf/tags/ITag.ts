// What tags offer. The container sorts them by these marks.
import { defineInterface, type uint } from '../../../../../kernel/asc';
import type { Rectangle } from '../../../../geom/Rectangle';
import type { IShapeExporter } from '../exporters/IShapeExporter';
import type { SWF } from '../SWF';
import type { SWFData } from '../SWFData';

export interface ITag {
  /** The code in the file. */
  readonly type: uint;
  readonly name: string;
  /** The version of the format that has this kind of tag. */
  readonly version: uint;
  /** Generation within its family: 3 for the third kind of shape. */
  readonly level: uint;
  /** The film it was read from. */
  root: SWF;
  /** Reads the content: `length` bytes at the position. `version` is the film's. */
  parse(data: SWFData, length: uint, version: uint): void;
  /** Writes header and content. */
  publish(data: SWFData, version?: uint): void;
  toString(indent?: uint, flags?: uint): string;
}
export const ITag = defineInterface<ITag>('flash.__native.format.swf.tags::ITag');

export interface IDefinitionTag extends ITag {
  /** The character that it defines or adds to. */
  readonly characterId: uint;
  clone(): IDefinitionTag;
}
export const IDefinitionTag = defineInterface<IDefinitionTag>('flash.__native.format.swf.tags::IDefinitionTag', ITag);

/** A drawing of the film, read at its first need. */
export interface ShapeTag extends IDefinitionTag {
  exportBounds(rect: Rectangle, ratio: number): Rectangle; // sets and returns `rect`, pixels; reads no shape
  exportShape(exporter: IShapeExporter, ratio: number): void; // then frees the exporter
}

/** Defines a picture. */
export interface IDefinitionBitsTag extends IDefinitionTag {}
export const IDefinitionBitsTag = defineInterface<IDefinitionBitsTag>(
  'flash.__native.format.swf.tags::IDefinitionBitsTag',
  IDefinitionTag,
);

/** Changes what a frame shows, or ends it. */
export interface IDisplayListTag extends ITag {}
export const IDisplayListTag = defineInterface<IDisplayListTag>(
  'flash.__native.format.swf.tags::IDisplayListTag',
  ITag,
);
