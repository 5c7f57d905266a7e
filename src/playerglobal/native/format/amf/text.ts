import type { int } from '../../../../kernel/asc';
import type { ByteArray } from '../../../utils/ByteArray';

export const encoder = new TextEncoder();
const decoder = new TextDecoder('utf-8', { ignoreBOM: true });

/** Reads `length` bytes of UTF-8 text. A byte-order mark at the start becomes part of the text. */
export function readText(input: ByteArray, length: int): string {
  if (length > input.bytesAvailable) input.__pastEnd();
  const start = input.position;
  input.position += length;
  return decoder.decode(input.__bytes.subarray(start, start + length));
}
