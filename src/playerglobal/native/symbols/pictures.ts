// The pictures of films as bitmaps, one for each tag. Display objects get clones, which share the pixels until they are
// changed.

import { logFailure } from '../../../kernel/asc';
import { BitmapData } from '../../display/BitmapData';
import { ByteArray } from '../../utils/ByteArray';
import { readPictureSize } from '../bitmap/bitmapSources';
import { SystemBitmapData } from '../display/SystemBitmapData';
import { getMimeType } from '../format/getMimeType';
import type { IDefinitionBitsTag } from '../format/swf/tags/ITag';
import type { TagDefineBits } from '../format/swf/tags/TagDefineBits';
import { TagDefineBitsLossless } from '../format/swf/tags/TagDefineBitsLossless';
import { hooks } from '../hooks';
import { BitmapKind } from '../renderer/bitmaps';
import { joinJPEG } from './joinJPEG';
import { unpackPixels } from './unpackPixels';

const pictures = new WeakMap<IDefinitionBitsTag, BitmapData>();
let placeholder: BitmapData | null = null;

function store(tag: IDefinitionBitsTag, bitmap: BitmapData): BitmapData {
  tag.root.__addBitmapData(bitmap);
  pictures.set(tag, bitmap);
  return bitmap;
}
function unpack(tag: TagDefineBitsLossless): BitmapData {
  const { bitmapWidth, bitmapHeight } = tag;
  const bitmap = new SystemBitmapData(BitmapKind.SWF, bitmapWidth, bitmapHeight, tag.level > 1, 0, false);
  bitmap.__fromPixels(unpackPixels(tag), bitmapWidth, bitmapHeight);
  return store(tag, bitmap);
}
/** Returns the bitmap for a picture. Until the size of the picture is known, this is a small grey bitmap. */
export function pictureOf(tag: IDefinitionBitsTag): BitmapData {
  const known = pictures.get(tag);
  if (known) return known;
  if (tag instanceof TagDefineBitsLossless) return unpack(tag);
  placeholder ??= new BitmapData(1, 1, true, 0x66000000);
  return placeholder;
}
hooks.pictureOf = pictureOf;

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
  const bitmap = new SystemBitmapData(BitmapKind.SWF, size.width, size.height, isTransparent, 0, false);
  store(tag, bitmap);
  bitmap.__fromEncoded(encoded, alpha);
  return true;
}
