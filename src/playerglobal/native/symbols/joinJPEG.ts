import type { int } from '../../../kernel/asc';

const SOI = 0xd8;
const EOI = 0xd9;
const SOS = 0xda;
/** An end mark and the next file's start mark. */
const SEAM = 4;

function join(...parts: readonly Uint8Array[]): Uint8Array {
  const bytes = new Uint8Array(parts.reduce((size, part) => size + part.length, 0));
  let end = 0;
  for (const part of parts) {
    bytes.set(part, end);
    end += part.length;
  }
  return bytes;
}
/** Ahead of the picture itself; -1: there is none. */
function findSeam(bytes: Uint8Array): int {
  const isMarker = (at: int, marker: int): boolean => bytes[at] === 0xff && bytes[at + 1] === marker;
  for (let at = 0; bytes[at] === 0xff && !isMarker(at, SOS); ) {
    if (isMarker(at, EOI)) return isMarker(at + 2, SOI) ? at : -1;
    at += 2;
    if (!isMarker(at - 2, SOI)) at += ((bytes[at] as int) << 8) | (bytes[at + 1] as int);
  }
  return -1;
}
/** Films keep tables and picture as two files in a row, or put an end mark first. Decoders want one file. */
export function joinJPEG(tables: Uint8Array | null, picture: Uint8Array): Uint8Array {
  let bytes = tables ? join(tables, picture) : picture;
  for (let at = findSeam(bytes); at >= 0; at = findSeam(bytes))
    bytes = join(bytes.subarray(0, at), bytes.subarray(at + SEAM));
  return bytes;
}
