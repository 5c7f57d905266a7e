// Loads font files, and applies the metrics that films give for their fonts. Either of them may arrive first.

import { type int, logFailure, trace } from '../../../kernel/asc';
import { Font } from '../../text/Font';
import { FontStyle } from '../../text/fontEnumerations';
import { hooks } from '../hooks';
import { FontInstance } from './FontInstance';

const TWIPS = 20;
type Params = [ascent: int, descent: int, style: string];
/** Metrics and styles that films give for fonts whose files aren't loaded yet, by `keyOf`. */
const waiting = new Map<string, Params>();
const keyOf = (name: string | null, id: int | null, hash: string | null): string => `${name}|${id}|${hash}`;

/**
 * Registers a font under a key such as "device|bold::name" (see `Font.__registerTranspiled`) and loads its file.
 * Returns null if the key is in use or the file can't be read. The app then runs without this file.
 */
export function addFont(key: string, file: Uint8Array): Font | null {
  const font = Font.__registerTranspiled(key);
  if (!font) return null;
  trace(`[font] load ${key}`);
  try {
    font.__instance = new FontInstance(file);
  } catch (e) {
    logFailure(e);
    Font.__forget(font);
    return null;
  }
  const params = waiting.get(keyOf(font._fontName, font._fontId, font._fontHash));
  if (params) setParams(font, ...params);
  return font;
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
  font.__instance?.setParams(ascent, descent);
}
