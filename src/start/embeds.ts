// Programs refer to embedded files by metadata ("Embed"). `getMeta` creates a class for such a file, whose objects hold
// its content.

import { reportInitError } from '../kernel/provision';
import { Bitmap } from '../playerglobal/display/Bitmap';
import { Loader } from '../playerglobal/display/Loader';
import { Sound } from '../playerglobal/media/Sound';
import { getMimeType } from '../playerglobal/native/format/getMimeType';
import { findLinkedId } from '../playerglobal/native/format/swf/registry';
import { SWF } from '../playerglobal/native/format/swf/SWF';
import { FilmMovieClip } from '../playerglobal/native/symbols/FilmMovieClip';
import { getDisplayObjectConstructorPublicAPI } from '../playerglobal/native/symbols/symbolFactory';
import { ApplicationDomain } from '../playerglobal/system/ApplicationDomain';
import { LoaderContext } from '../playerglobal/system/LoaderContext';
import { Font } from '../playerglobal/text/Font';
import { ByteArray } from '../playerglobal/utils/ByteArray';
import { XML } from '../playerglobal/xml/XML';
import { builtin } from './builtin';

type EmbedClass = new () => object;
type Entry = { readonly key: string; readonly value: string };

/**
 * Returns a class for an embedded file. `kind` is the name of the metadata, of which only "Embed" is supported.
 * `entries` are its parameters, such as the file's path (`source`). Returns null if the app has no such file or can't
 * decode it.
 */
export function getMeta(kind: string, entries: readonly Entry[] | null): EmbedClass | null {
  if (kind !== 'Embed' || !Array.isArray(entries)) return null;
  const { mimeType, source, symbol, smoothing, fontName, fontFamily } = Object.fromEntries(
    entries.map(({ key, value }) => [key, value]),
  ) as Record<string, string | undefined>;
  if (!source) return null;
  const font = fontName || fontFamily;
  if (mimeType?.startsWith('application/x-font') || (!mimeType && (font || source.indexOf('.ttf') > 0)))
    return fontClass(font ?? '');
  const file = builtin.files.get(source);
  if (!file) return null;
  const { bytes, instance } = file;
  const type = mimeType ?? getMimeType(bytes);
  if (type === 'application/octet-stream') return bytesClass(bytes);
  if (type === 'text/xml') return xmlClass(bytes);
  if (type === 'application/x-shockwave-flash' && instance instanceof SWF)
    return symbol ? symbolClass(instance, symbol, source) : filmClass(instance, source);
  if (type === 'audio/mpeg' && instance instanceof Sound) return soundClass(instance);
  if (type.startsWith('image/') && instance instanceof Bitmap) return pictureClass(instance, Boolean(smoothing));
  return null;
}

const fontClass = (name: string): EmbedClass =>
  class extends Font {
    constructor() {
      super();
      this.__copyFrom(Font.__findEmbeddedFont(name));
    }
  };
const bytesClass = (bytes: ByteArray): EmbedClass =>
  class extends ByteArray {
    constructor() {
      super();
      this.__fromByteArray(bytes, true);
    }
  };
const xmlClass = (bytes: ByteArray): EmbedClass =>
  class {
    static readonly data = new XML(String(bytes));
  };
const soundClass = ({ _buffer }: Sound): EmbedClass =>
  class extends Sound {
    constructor() {
      super();
      this.__fromAudioBuffer(_buffer);
    }
  };
const pictureClass = ({ bitmapData }: Bitmap, smoothing: boolean): EmbedClass =>
  class extends Bitmap {
    constructor() {
      super(bitmapData?.clone(), 'auto', smoothing);
    }
  };
function symbolClass(film: SWF, symbol: string, source: string): EmbedClass | null {
  const id = findLinkedId(film, symbol);
  if (id !== undefined) return getDisplayObjectConstructorPublicAPI(film, id) as EmbedClass | null;
  reportInitError(new Error(`Can't find symbol "${symbol}" in "${source}".`));
  return null;
}
/**
 * Returns a class whose objects play the whole film, each in its own loader. Loading starts after the code that created
 * the object has finished.
 */
const filmClass = (film: SWF, source: string): EmbedClass =>
  class extends FilmMovieClip {
    constructor() {
      super();
      const domain = new ApplicationDomain(ApplicationDomain.currentDomain);
      const loader = new Loader().__setupLoaderInfo(source, new LoaderContext(false, domain));
      this.addChild(loader);
      Promise.resolve().then(() => loader.__fromSWF(film));
    }
  };
