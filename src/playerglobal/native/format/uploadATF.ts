import { type int, trace, type uint } from '../../../kernel/asc';
import { IllegalOperationError } from '../../errors/errors';
import type { ByteArray } from '../../utils/ByteArray';
import { uploadEncoded } from '../bitmap/bitmapSources';
import type { WTexture } from '../renderer3D/WTexture';

const SIGNATURE = [0x41, 0x54, 0x46]; // "ATF"
const CUBE_MAP_FLAG = 0x80; // set in the format number of cube maps
const VERSION_MARK = 255; // byte 6 of files that have a version number, which is byte 7

/** A compressed texture format of the GPU. */
interface Blocks {
  /** The WebGL extension that supports the format, without "WEBGL_compressed_texture_" at the start of its name. */
  readonly extension: string;
  /** The name of the constant for this format in the WebGL extension. */
  readonly format: string;
  /** True if the file stores colours and alpha as two separate pictures. Only the colours are used. */
  readonly isSplit?: boolean;
}
const S3TC = 's3tc';
const PVRTC = 'pvrtc';
const ETC1 = { extension: 'etc1', format: 'COMPRESSED_RGB_ETC1_WEBGL' };
const ETC2 = 'etc';
/**
 * The compressed formats that an ATF file contains, by the file's format number. Each mipmap level is stored once in
 * each of these formats, in this order. The first format that the GPU supports is used.
 */
const BLOCKS = new Map<int, readonly Blocks[]>([
  [
    3,
    [
      { extension: S3TC, format: 'COMPRESSED_RGBA_S3TC_DXT1_EXT' },
      { extension: PVRTC, format: 'COMPRESSED_RGB_PVRTC_4BPPV1_IMG' },
      ETC1,
      { extension: ETC2, format: 'COMPRESSED_RGB8_ETC2' },
    ],
  ],
  [
    5,
    [
      { extension: S3TC, format: 'COMPRESSED_RGBA_S3TC_DXT5_EXT' },
      { extension: PVRTC, format: 'COMPRESSED_RGBA_PVRTC_4BPPV1_IMG' },
      { ...ETC1, isSplit: true },
      { extension: ETC2, format: 'COMPRESSED_RGBA8_ETC2_EAC' },
    ],
  ],
]);
/** The format numbers of ATF files that contain an encoded picture for each mipmap level, such as JPEG XR. */
const PICTURES: readonly int[] = [0, 1];
/** ATF files contain data in the format ETC2 from this version on. */
const FIRST_VERSION_WITH_ETC2 = 3;

/**
 * Uploads a texture file in the ATF format, with its mipmap levels. `offset`: where the file begins in `bytes`. Does
 * nothing if there is no such file.
 */
export function uploadATF(texture: WTexture, bytes: ByteArray, offset: uint): void {
  const content = bytes.__bytes;
  bytes.position = offset;
  if (SIGNATURE.some((byte, i) => content[offset + i] !== byte)) return;
  const isVersioned = content[offset + 6] === VERSION_MARK;
  const version = isVersioned ? content[offset + 7]! : 0;
  bytes.position = offset + (isVersioned ? 8 : 3);
  checkLength(bytes, readNumber(bytes, isVersioned ? 4 : 3));
  const format = bytes.readUnsignedByte();
  if (format & CUBE_MAP_FLAG) throw new IllegalOperationError('ATF Cube maps are not supported');
  const [logWidth, logHeight, levels] = [bytes.readUnsignedByte(), bytes.readUnsignedByte(), bytes.readUnsignedByte()];
  if (2 ** logWidth !== texture.__width || 2 ** logHeight !== texture.__height)
    throw new IllegalOperationError('ATF width and height dont match');
  texture.clear();
  const kinds = BLOCKS.get(format)?.filter(({ extension }) => extension !== ETC2 || version >= FIRST_VERSION_WITH_ETC2);
  const next = (): Uint8Array => readBlock(bytes, version ? 4 : 3);
  for (let level = 0; level < Math.min(levels, Math.max(logWidth, logHeight) + 1); level++)
    if (kinds) uploadBlocks(texture, level, kinds, next);
    else if (PICTURES.includes(format)) uploadPicture(texture, level, next());
    else throw new IllegalOperationError('Only ATF block compressed textures without JPEG-XR+LZMA are supported');
}
function uploadBlocks(texture: WTexture, level: int, kinds: readonly Blocks[], next: () => Uint8Array): void {
  let isDone = false;
  for (const { extension, format, isSplit } of kinds) {
    const block = next();
    if (!block.length) continue;
    if (isSplit) trace('ETC1 with alpha is not supported yet');
    const data = isSplit ? block.subarray(0, block.length >> 1) : block;
    if (!isDone) isDone = texture.uploadCompressedLevel(data, level, extension, format);
  }
}
function uploadPicture(texture: WTexture, level: int, picture: Uint8Array): void {
  const size = { _width: Math.max(texture.__width >> level, 1), _height: Math.max(texture.__height >> level, 1) };
  if (picture.length) uploadEncoded(size, texture, picture, null, level);
}

function readNumber(bytes: ByteArray, count: int): uint {
  let number = 0;
  for (let i = 0; i < count; i++) number = number * 256 + bytes.readUnsignedByte();
  return number;
}
function readBlock(bytes: ByteArray, lengthBytes: int): Uint8Array {
  const length = readNumber(bytes, lengthBytes);
  checkLength(bytes, length);
  const start = bytes.position;
  bytes.position = start + length;
  return bytes.__bytes.subarray(start, start + length);
}
function checkLength(bytes: ByteArray, length: uint): void {
  if (length > bytes.bytesAvailable) throw new IllegalOperationError('ATF length exceeds byte array length');
}
