import { STRING, UI16 } from '../layout';
import { tagOf } from './tagOf';

/** The full name and the copyright notice of a font. */
export const TagDefineFontName = tagOf(
  'flash.__native.format.swf.tags::TagDefineFontName',
  { type: 88, version: 9 },
  { fontId: UI16, fontName: STRING, fontCopyright: STRING },
  ({ fontId, fontName, fontCopyright }) => `FontID: ${fontId}, Name: ${fontName}, Copyright: ${fontCopyright}`,
);
