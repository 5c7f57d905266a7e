import { loadFile } from '../kernel/files';

/** The first byte of a film tells how what follows its header is packed; the header's last four tell how long it is unpacked. */
const PACKED_FILM = 0x43;
const PLAIN_FILM = 0x46;
const LENGTH_AT = 4;
const FILM_HEADER = 8;

/** The browser does it faster than the codec module, and while the script starts. Where it can't, the film stays as it is. */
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
/** The film in a file of the app, unpacked. */
export const loadFilm = (file: string): Promise<Uint8Array> => loadFile(file, unpack);
