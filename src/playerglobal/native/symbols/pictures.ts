// The pictures of films as bitmaps, one for each tag. Display objects get clones, which share the pixels until they are
// changed.

import type { Bitmap } from '../../display/Bitmap';
import { BitmapData } from '../../display/BitmapData';
import { Loader } from '../../display/Loader';
import { Event } from '../../events/Event';
import { IOErrorEvent, SecurityErrorEvent } from '../../events/statusEvents';
import { URLRequest } from '../../net/URLRequest';
import { ByteArray } from '../../utils/ByteArray';
import { SystemBitmapData } from '../display/SystemBitmapData';
import { media } from '../format/swf/sockets';
import type { TagImportAssets } from '../format/swf/tags/linkage';
import { TagDefineBits as Encoded, type TagDefineBits } from '../format/swf/tags/TagDefineBits';
import {
  type TagDefineBitsLossless as Lossless,
  TagDefineBitsLossless,
} from '../format/swf/tags/TagDefineBitsLossless';
import { BitmapKind } from '../renderer/bitmaps';
import { joinJPEG } from './joinJPEG';
import { unpackPixels } from './unpackPixels';

const pictures = new WeakMap<TagDefineBits | Lossless, BitmapData>();
let placeholder: BitmapData | null = null;

function store(tag: TagDefineBits | Lossless, bitmap: BitmapData): BitmapData {
  tag.root.__addBitmapData(bitmap);
  pictures.set(tag, bitmap);
  return bitmap;
}
function unpack(tag: Lossless): BitmapData {
  const { bitmapWidth, bitmapHeight } = tag;
  const bitmap = new SystemBitmapData(BitmapKind.SWF, bitmapWidth, bitmapHeight, tag.level > 1, 0, false);
  bitmap.__fromPixels(unpackPixels(tag), bitmapWidth, bitmapHeight);
  return store(tag, bitmap);
}
/** Returns the bitmap for a picture. Until the size of the picture is known, this is a small grey bitmap. */
media.picture = (tag) => {
  const known = pictures.get(tag);
  if (known) return known;
  if (tag instanceof TagDefineBitsLossless) return unpack(tag);
  placeholder ??= new BitmapData(1, 1, true, 0x66000000);
  return placeholder;
};

media.decode = (tag, onComplete, onError) => {
  if (tag instanceof Encoded) decode(tag, onComplete, onError);
  else loadImport(tag, onComplete, onError);
};

/** The running loaders of imported films, each with the URLs of the films that wait for it. */
const importLoaders = new Map<Loader, readonly (string | null)[]>();

/**
 * Loads an imported film, whose symbols can then be found by name. Films that wait for this one aren't loaded again,
 * because circular imports would never end.
 */
function loadImport({ url, root }: TagImportAssets, onComplete: () => void, onError: () => void): void {
  const [, others = []] = [...importLoaders].find(([loader]) => loader._swf === root) ?? [];
  const chain = [root.bytesURL, ...others];
  if (!url || chain.includes(URLRequest.__absoluteURL(url))) {
    onComplete();
    return;
  }
  const loader = new Loader();
  const info = loader.contentLoaderInfo;
  const endWith = (end: () => void) => () => {
    importLoaders.delete(loader);
    end();
  };
  importLoaders.set(loader, chain);
  info.addEventListener(Event.COMPLETE, endWith(onComplete));
  info.addEventListener(IOErrorEvent.IO_ERROR, endWith(onError));
  info.addEventListener(SecurityErrorEvent.SECURITY_ERROR, endWith(onError));
  loader.__loadSWFAsset(url);
}
/** Prepares a picture: finds its size. Its pixels are decoded on first use. */
function decode(tag: TagDefineBits, onComplete: () => void, onError: () => void): void {
  const loader = new Loader();
  const info = loader.contentLoaderInfo;
  info.addEventListener(Event.COMPLETE, () => {
    store(tag, (loader.content as Bitmap).bitmapData as BitmapData);
    onComplete();
  });
  info.addEventListener(IOErrorEvent.IO_ERROR, onError);
  loader._predefinedType = BitmapKind.SWF;
  if (tag.bitmapAlphaData?.length) {
    loader._predefinedAlphaData = new ByteArray().__fromArrayBuffer(tag.bitmapAlphaData.__bytes);
    loader._predefinedTransparent = true;
  }
  const tables = tag.level === 1 ? (tag.jpegTablesTag?.jpegTables.__bytes ?? null) : null;
  loader.__loadBytes(new ByteArray().__fromArrayBuffer(joinJPEG(tables, tag.bitmapData.__bytes)), null, true);
}
