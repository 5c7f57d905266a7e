import { made } from '../kernel/files';

/** The first byte of a film tells how what follows its header is packed. */
const PACKED_FILM = 0x43;
const PLAIN_FILM = 0x46;
const FILM_HEADER = 8;

/** The browser does it faster than the codec module, and while the script starts. Where it can't, the film stays as it is. */
async function unpack(film: Uint8Array): Promise<Uint8Array> {
  if (film[0] !== PACKED_FILM || !globalThis.DecompressionStream) return film;
  const packed = new Blob([film.subarray(FILM_HEADER) as BlobPart]).stream() as ReadableStream<BufferSource>;
  const body = await new Response(packed.pipeThrough(new DecompressionStream('deflate'))).arrayBuffer();
  const unpacked = new Uint8Array(FILM_HEADER + body.byteLength);
  unpacked.set(film.subarray(0, FILM_HEADER));
  unpacked.set(new Uint8Array(body), FILM_HEADER);
  unpacked[0] = PLAIN_FILM;
  return unpacked;
}
/** The film in a file of the app, unpacked. */
export const filmOf = (file: string): Promise<Uint8Array> => made(file, unpack);
