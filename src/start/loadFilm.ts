import { loadFile } from '../kernel/files';

/** The first byte of a film whose data after the header is compressed. */
const PACKED_FILM = 0x43;
/** The first byte of an uncompressed film. */
const PLAIN_FILM = 0x46;
/** The offset of the film's uncompressed length in its header. */
const LENGTH_AT = 4;
/** The length of the header, in bytes. */
const FILM_HEADER = 8;

/**
 * Decompresses a film. The browser does this faster than the codec module, and while the app's script is still loading.
 * Browsers without `DecompressionStream` return the film unchanged, and the codec module decompresses it later.
 */
async function unpack(film: Uint8Array): Promise<Uint8Array> {
  if (film[0] !== PACKED_FILM && film[0] !== PLAIN_FILM) throw new Error('This is no film');
  const { DecompressionStream, WritableStream } = globalThis;
  if (film[0] !== PACKED_FILM || !DecompressionStream || !WritableStream) return film;
  const packed = new ReadableStream<BufferSource>({
    start(controller) {
      controller.enqueue(film.subarray(FILM_HEADER) as BufferSource);
      controller.close();
    },
  });
  const unpacked = new Uint8Array(new DataView(film.buffer, film.byteOffset).getUint32(LENGTH_AT, true));
  unpacked.set(film.subarray(0, FILM_HEADER));
  unpacked[0] = PLAIN_FILM;
  let at = FILM_HEADER;
  const write = (part: Uint8Array): void => {
    unpacked.set(part, at);
    at += part.length;
  };
  await packed.pipeThrough(new DecompressionStream('deflate')).pipeTo(new WritableStream({ write }));
  return unpacked;
}
/** Loads one of the app's films and decompresses it. */
export const loadFilm = (file: string): Promise<Uint8Array> => loadFile(file, unpack);
