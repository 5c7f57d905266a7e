// Draws a symbol of the finished films with the app's runtime.
import films from 'made-films';
import type { FilmSymbol } from '../../assets/film/format';
import 'all-classes';
import { BitmapData } from '../../src/playerglobal/display/BitmapData';
import { Matrix } from '../../src/playerglobal/geom/Matrix';
import { startCodec } from '../../src/playerglobal/native/codec/startCodec';
import { ownFilms } from '../../src/playerglobal/native/format/swf/registry';
import { SWF } from '../../src/playerglobal/native/format/swf/SWF';
import { FilmMovieClip } from '../../src/playerglobal/native/symbols/FilmMovieClip';
import { createSymbol } from '../../src/playerglobal/native/symbols/symbolFactory';
import { addFont } from '../../src/playerglobal/native/text/loadFonts';
import { ByteArray } from '../../src/playerglobal/utils/ByteArray';
import { startContext } from '../testing/renderer';
import type { View } from './view';

/**
 * Shows single frames of the made films through the runtime, as canvases that can be compared with
 * the drawings. The films are parsed and registered once, when the module is loaded, and `played`
 * then searches that shared list on each call. The codec and the rendering context are started
 * before the first film is parsed.
 */
async function open(): Promise<SWF[]> {
  await startCodec();
  startContext();
  // gives each film its hash, by which its texts find their fonts
  ownFilms.push(...films);
  return films.map(({ bytes, fonts, path }) => {
    // The key loses its part up to the first slash: `x/embedded|regular::…` is added as
    // `embedded|regular::…`.
    for (const [key, file] of Object.entries(fonts)) addFont(key.replace(/^.*?\//, ''), file);
    const film = new SWF(new ByteArray().__fromArrayBuffer(bytes.slice()), path);
    film.register();
    return film;
  });
}
const opened = await open();

/** Returns a canvas with a frame of a symbol as the runtime shows it. */
export function played(symbol: FilmSymbol, frame: number, view: View): HTMLCanvasElement {
  const { scale, width, height } = view;
  const [left, top] = view.bounds;
  const canvas = document.createElement('canvas');
  canvas.width = width;
  canvas.height = height;
  const film = opened.find((one) => one.getSWFSymbol(symbol.linkage ?? ''));
  const object = film && createSymbol(film, symbol.linkage ?? '');
  const context = canvas.getContext('2d');
  // A symbol that can't be created gives an empty canvas of the right size instead of an error.
  if (!object || !context) return canvas;
  if (object instanceof FilmMovieClip) object.__gotoAndStop(frame);
  const bitmap = new BitmapData(width, height, true, 0);
  // Scales the symbol and moves the view's corner to 0, 0. With scale 2 and left -10, x = -10
  // becomes -20 + 20 = 0.
  bitmap.draw(object, new Matrix(scale, 0, 0, scale, -left * scale, -top * scale));
  const argb = bitmap.getPixels(bitmap.rect).__bytes;
  const image = context.createImageData(width, height);
  // The bitmap's bytes are in the order ARGB, but image data needs RGBA: 255, 10, 20, 30 becomes
  // 10, 20, 30, 255.
  for (let i = 0; i < argb.length; i += 4) {
    image.data.set(argb.subarray(i + 1, i + 4), i);
    image.data[i + 3] = argb[i] ?? 0;
  }
  context.putImageData(image, 0, 0);
  bitmap.dispose();
  return canvas;
}
