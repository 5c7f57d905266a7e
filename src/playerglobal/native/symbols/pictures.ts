// The pictures of films as bitmaps, one for each tag.

import { logFailure } from '../../../kernel/asc';
import { ByteArray } from '../../utils/ByteArray';
import { BitmapStore } from '../bitmap/BitmapStore';
import { readPictureSize } from '../bitmap/bitmapSources';
import { FilmPicture } from '../bitmap/FilmPicture';
import { getMimeType } from '../format/getMimeType';
import type { IDefinitionBitsTag } from '../format/swf/tags/ITag';
import type { TagDefineBits } from '../format/swf/tags/TagDefineBits';
import { TagDefineBitsLossless } from '../format/swf/tags/TagDefineBitsLossless';
import { joinJPEG } from './joinJPEG';
import { unpackPixels } from './unpackPixels';

const pictures = new WeakMap<IDefinitionBitsTag, FilmPicture>();
let placeholder: BitmapStore | null = null;

function unpack(tag: TagDefineBitsLossless): FilmPicture {
  const { bitmapWidth, bitmapHeight } = tag;
  const picture = new FilmPicture(bitmapWidth, bitmapHeight, tag.level > 1);
  picture.__fromPixels(unpackPixels(tag), bitmapWidth, bitmapHeight);
  pictures.set(tag, picture);
  return picture;
}
/** Returns the bitmap for a picture. Until the size of the picture is known, this is a small grey bitmap. */
export function pictureOf(tag: IDefinitionBitsTag): BitmapStore {
  const known = pictures.get(tag);
  if (known) return known;
  if (tag instanceof TagDefineBitsLossless) return unpack(tag);
  placeholder ??= new BitmapStore(1, 1).__fill(0x66000000);
  return placeholder;
}

function sizeOf(encoded: ByteArray): ReturnType<typeof readPictureSize> {
  try {
    return readPictureSize(encoded);
  } catch (e) {
    logFailure(e); // the codec module has no memory for the file
    return null;
  }
}
/** Finds the size of a picture. Its pixels are decoded on first use. Returns false if the picture is damaged. */
export function preparePicture(tag: TagDefineBits): boolean {
  const tables = tag.level === 1 ? (tag.jpegTablesTag?.jpegTables.__bytes ?? null) : null;
  const encoded = new ByteArray().__fromArrayBuffer(joinJPEG(tables, tag.bitmapData.__bytes));
  const size = sizeOf(encoded);
  if (!size) return false;
  const alpha = tag.bitmapAlphaData?.length ? new ByteArray().__fromArrayBuffer(tag.bitmapAlphaData.__bytes) : null;
  const isTransparent = alpha !== null || getMimeType(encoded) !== 'image/jpeg';
  pictures.set(tag, new FilmPicture(size.width, size.height, isTransparent).__fromEncoded(encoded, alpha));
  return true;
}
