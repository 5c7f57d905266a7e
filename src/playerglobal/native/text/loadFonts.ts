// Loads font files, and applies the metrics that films give for their fonts. Either of them may arrive first.

import { type int, logFailure } from '../../../kernel/asc';
import { Font } from '../../text/Font';
import { FontStyle } from '../../text/fontEnumerations';
import { fonts, media } from '../format/swf/sockets';
import { FontDefferedParams } from './FontDefferedParams';
import { FontManager } from './FontManager';

/**
 * Registers a font under a key such as "device|bold::name" (see `Font.__registerTranspiled`) and loads its file.
 * Returns the name of the font in `FontManager`, or null if the key is in use or the file can't be read. The app then
 * runs without this file.
 */
export function addFont(key: string, file: Uint8Array): string | null {
  const font = Font.__registerTranspiled(key);
  if (!font) return null;
  const { _fontName, _fontId, _fontHash, _webFontName } = font;
  try {
    FontManager.loadFont(_webFontName as string, file);
  } catch (e) {
    logFailure(e);
    Font.__forget(font);
    return null;
  }
  const params = FontDefferedParams.pop(Font.__getHash(_fontName as string, _fontId, _fontHash));
  if (params) setParams(font, params._ascent, params._descent, params._style);
  return _webFontName;
}
fonts.load = addFont;

media.font = ({ fontName, characterId, bold, italic, ascent, descent, root }) => {
  const style = FontStyle.__getFontStyle(bold, italic);
  const lengths = [Math.trunc(ascent / 20), Math.trunc(descent / 20)] as const;
  const font = Font.__findEmbeddedFont(fontName, characterId, root.hash);
  if (font) setParams(font, ...lengths, style);
  else FontDefferedParams.push(Font.__getHash(fontName, characterId, root.hash), ...lengths, style);
};

function setParams(font: Font, ascent: int, descent: int, style: string): void {
  font.__setFontStyle(style);
  FontManager.setFontParams(FontManager.getFontID(font._webFontName), ascent, descent);
}
