// Loads font files, and applies the metrics that films give for their fonts. Either of them may arrive first.

import { type int, logFailure } from '../../../kernel/asc';
import { Font } from '../../text/Font';
import { FontStyle } from '../../text/fontEnumerations';
import { hooks } from '../hooks';
import { FontManager } from './FontManager';

const TWIPS = 20;
type Params = [ascent: int, descent: int, style: string];
/** Metrics and styles that films give for fonts whose files aren't loaded yet, by `keyOf`. */
const waiting = new Map<string, Params>();
const keyOf = (name: string | null, id: int | null, hash: string | null): string => `${name}|${id}|${hash}`;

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
    FontManager.loadFont(_webFontName!, file);
  } catch (e) {
    logFailure(e);
    Font.__forget(font);
    return null;
  }
  const params = waiting.get(keyOf(_fontName, _fontId, _fontHash));
  if (params) setParams(font, ...params);
  return _webFontName;
}

hooks.storeFont = ({ fontName, characterId, bold, italic, ascent, descent, root }) => {
  const font = Font.__findEmbeddedFont(fontName, characterId, root.hash);
  const style = FontStyle.__getFontStyle(bold, italic);
  const params: Params = [Math.trunc(ascent / TWIPS), Math.trunc(descent / TWIPS), style];
  if (font) setParams(font, ...params);
  else waiting.set(keyOf(fontName, characterId, root.hash), params);
};

function setParams(font: Font, ascent: int, descent: int, style: string): void {
  font._fontStyle = style;
  FontManager.setFontParams(FontManager.getFontID(font._webFontName), ascent, descent);
}
