// The pictures of films as bitmaps, one for each tag. Who shows one gets a clone that shares it until it is written to.
import { BitmapKind } from '../../../contracts/bitmap';
import type { TagDefineBitsLossless as Lossless, TagDefineBits } from '../../../contracts/film';
import { media } from '../../../contracts/ports';
import { BitmapData } from '../../display/BitmapData';
import { SystemBitmapData } from '../display/SystemBitmapData';
import { TagDefineBitsLossless } from '../format/swf/tags/TagDefineBitsLossless';
import { unpackPixels } from './unpackPixels';

const pictures = new WeakMap<TagDefineBits | Lossless, BitmapData>();
let placeholder: BitmapData | null = null;

function unpack(tag: Lossless): BitmapData {
  const { bitmapWidth, bitmapHeight } = tag;
  const bitmap = new SystemBitmapData(BitmapKind.SWF, bitmapWidth, bitmapHeight, tag.level > 1, 0, false);
  bitmap.__fromPixels(unpackPixels(tag), bitmapWidth, bitmapHeight);
  tag.root.__addBitmapData(bitmap);
  pictures.set(tag, bitmap);
  return bitmap;
}
/** A small grey one until the film is ready. */
media.picture = (tag) => {
  const known = pictures.get(tag);
  if (known) return known;
  if (tag instanceof TagDefineBitsLossless) return unpack(tag);
  placeholder ??= new BitmapData(1, 1, true, 0x66000000);
  return placeholder;
};
