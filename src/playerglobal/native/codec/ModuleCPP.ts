// The runtime's interface to the codec module. Addresses point into its heap. Callers must free the blocks that they
// allocate or receive.
import type { int, uint } from '../../../kernel/asc';
import { ASMMemOwner } from './ASMMemOwner';
import { CPPFont } from './CPPFont';
import { CPPVideoDecoderFFmpeg } from './CPPVideoDecoderFFmpeg';
import { heap, sandbox } from './instances';

export interface Packed {
  /** 0 after a success. After a failure, there is no `resultBuffer` to free. */
  readonly errorCode: int;
  readonly resultBuffer: uint;
  readonly resultBufferDataOffset: uint;
  readonly resultBufferDataSize: uint;
}
type PackOperation = `compress${'ZLIB' | 'Deflate' | 'LZMA'}` | `decompress${'ZLIB' | 'Inflate' | 'LZMA'}`;

function pack(operation: PackOperation, address: uint, size: uint, expectedSize: uint): Packed {
  const { run } = heap();
  run[operation](address, size, expectedSize);
  const [errorCode, block, offset, dataSize] = heap().results as unknown as [int, int, int, int];
  return {
    errorCode,
    resultBuffer: block >>> 0,
    resultBufferDataOffset: offset,
    resultBufferDataSize: dataSize,
  };
}

interface Picture {
  readonly done: boolean;
  readonly data: uint;
  readonly size: uint;
  readonly width: uint;
  readonly height: uint;
}
const NO_PICTURE: Picture = { done: false, data: 0, size: 0, width: 0, height: 0 };

/**
 * Decodes or encodes a picture and copies the result into the heap. Works on a copy of the data in the sandbox
 * instance, where damaged data can't do harm.
 */
function picture(
  operation: 'decode' | 'decodeHead' | `encode${'PNG' | 'JPEG' | 'JXR'}`,
  address: uint,
  size: uint,
  ...options: number[]
): Picture {
  const instance = sandbox();
  const inUse = instance.run.bytesInUse();
  const copy = instance.take(heap().bytes.subarray(address, address + size), ASMMemOwner.OWNER_IMAGE);
  let result = NO_PICTURE;
  if (copy && instance.attempt(operation, copy, size, ...options)) {
    const [block, dataSize, width, height] = instance.results as unknown as [int, int, int, int];
    const made = block >>> 0;
    const data = made && heap().take(instance.bytes.subarray(made, made + dataSize), ASMMemOwner.OWNER_IMAGE);
    if (data || !made) result = { done: true, data, size: dataSize, width, height };
    instance.run.freeBuffer(made);
  }
  instance.run.freeBuffer(copy);
  if (instance.run.bytesInUse() !== inUse) instance.restart(); // some damaged pictures make the libraries leak memory
  return result;
}
const encode = (...given: Parameters<typeof picture>) => {
  const { done, data, size } = picture(...given);
  return { encodedResult: done, encodedData: data, encodedDataSize: size };
};

export const ModuleCPP = {
  /** The heap as bytes and as 32-bit words. Both views are replaced when it grows, so never store them. */
  get HEAPU8(): Uint8Array {
    return heap().bytes;
  },
  get HEAPU32(): Uint32Array {
    return heap().words;
  },
  heapUsageSize: (): uint => heap().run.heapUsageSize() >>> 0,
  heapLastSize: (): uint => heap().run.heapLastSize() >>> 0,
  /** Returns the address of the newest block's header, or 0 if there are no blocks. */
  heapLastFragment: (): uint => heap().run.heapLastFragment() >>> 0,
  CPPBuffer: {
    getBuffer: (size: uint, owner: uint): uint => heap().run.getBuffer(size, owner) >>> 0,
    freeBuffer: (address: uint): void => void heap().run.freeBuffer(address),
  },

  compressZLIB: (address: uint, size: uint): Packed => pack('compressZLIB', address, size, 0),
  compressDeflate: (address: uint, size: uint): Packed => pack('compressDeflate', address, size, 0),
  compressLZMA: (address: uint, size: uint): Packed => pack('compressLZMA', address, size, 0),
  decompressZLIB: (address: uint, size: uint, expectedSize: uint = 0, _flag = true): Packed =>
    pack('decompressZLIB', address, size, expectedSize),
  /** Decompresses a deflate stream. The caller must reserve two bytes before the stream and four bytes after it. */
  decompressInflate: (address: uint, size: uint, expectedSize: uint = 0): Packed =>
    pack('decompressInflate', address, size, expectedSize),
  decompressLZMA: (address: uint, size: uint, expectedSize: uint = 0): Packed =>
    pack('decompressLZMA', address, size, expectedSize),

  /** Decodes a picture into RGBA pixels that aren't premultiplied. Encoders take the same format. */
  decode(address: uint, size: uint) {
    const { done, data, size: decodedDataSize, width, height } = picture('decode', address, size);
    return { decodedResult: done, decodedData: data, decodedDataSize, width, height };
  },
  decodeHead(address: uint, size: uint) {
    const { done, width, height } = picture('decodeHead', address, size);
    return { decodedHeadResult: done, width, height };
  },
  /** Replaces the alpha of the pixels. `alpha`: the address of the new values, one byte for each pixel. */
  imageAlphaJoin(pixels: uint, pixelsSize: uint, alpha: uint, alphaSize: uint): void {
    heap().run.imageAlphaJoin(pixels, pixelsSize, alpha, alphaSize);
  },
  /** Converts premultiplied pixels to pixels that aren't premultiplied, as encoders expect them. */
  imageAlphaDivide(pixels: uint, pixelsSize: uint): void {
    heap().run.imageAlphaDivide(pixels, pixelsSize);
  },
  encodePNG: (address: uint, size: uint, width: uint, height: uint) =>
    encode('encodePNG', address, size, width, height),
  encodeJPEG: (address: uint, size: uint, width: uint, height: uint, quality: uint = 100) =>
    encode('encodeJPEG', address, size, width, height, quality),
  encodeJXR: (address: uint, size: uint, width: uint, height: uint, quantization: uint = 1) =>
    encode('encodeJXR', address, size, width, height, quantization),

  CPPFont,
  CPPVideoDecoderFFmpeg,
};
