// Tags that name a film's characters (its sprites, sounds and so on), for scripts and for other films.
import { SWFAsset, SWFSymbol } from '../data/names';
import { afterReserved, BYTES, list, STRING, UI16 } from '../layout';
import { listing } from '../text';
import { tagOf } from './tagOf';

export const TagExportAssets = tagOf(
  'flash.__native.format.swf.tags::TagExportAssets',
  { type: 56, version: 5 },
  { assets: list(UI16, SWFAsset) },
  ({ assets }, indent) => listing('Assets', assets, indent + 2),
);
/** Imports characters from another film. They can only be found by name; the ids in `symbols` are ignored. */
export const TagImportAssets = tagOf(
  'flash.__native.format.swf.tags::TagImportAssets',
  { type: 57, version: 5 },
  { url: STRING, symbols: list(UI16, SWFSymbol) },
  ({ symbols }, indent) => listing('Assets', symbols, indent + 2),
);
export type TagImportAssets = InstanceType<typeof TagImportAssets>;
export const TagImportAssets2 = tagOf(
  'flash.__native.format.swf.tags::TagImportAssets2',
  { type: 71, version: 8, level: 2 },
  { url: STRING, symbols: afterReserved([1, 0], list(UI16, SWFSymbol)) },
  ({ symbols }, indent) => listing('Assets', symbols, indent + 2),
);
/** Links the film's characters, such as sprites and sounds, to classes. */
export const TagSymbolClass = tagOf(
  'flash.__native.format.swf.tags::TagSymbolClass',
  { type: 76, version: 9 },
  { symbols: list(UI16, SWFSymbol) },
  ({ symbols }, indent) => listing('Symbols', symbols, indent + 2),
);
export const TagNameCharacter = tagOf(
  'flash.__native.format.swf.tags::TagNameCharacter',
  { type: 40, version: 3 },
  { characterId: UI16, binaryData: BYTES },
  ({ characterId, binaryData: { length }, binaryData }) =>
    `ID: ${characterId}${length ? `, Name: ${binaryData.__toString(0, length - 1)}` : ''}`,
);
