import type { BitmapStore } from '../../bitmap/BitmapStore';
import type { IDefinitionBitsTag } from './tags/ITag';
import type { TagDefineFont2 } from './tags/TagDefineFont2';

/** Functions that the reader of films needs from higher layers. These set them at startup. */
export const media: {
  /**
   * Returns the bitmap for a picture: the same one at each call, or a grey placeholder until the size of the picture is
   * known. Set by `native/symbols/pictures.ts`. Returns null in programs without that file, such as tools that write
   * films.
   */
  picture: (tag: IDefinitionBitsTag) => BitmapStore | null;
  /**
   * Stores the metrics of a font for the text that uses it. Called once per font tag, when the tag is read. Set by
   * `native/text/loadFonts.ts`.
   */
  font: (tag: TagDefineFont2) => void;
} = { picture: () => null, font: () => {} };
