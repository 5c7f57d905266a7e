import type { int } from '../../../../kernel/asc';
import type { ByteArray } from '../../../utils/ByteArray';

export const encoder = new TextEncoder();
const decoder = new TextDecoder('utf-8', { ignoreBOM: true });

/** Reads UTF-8 text. A byte-order mark at its start is kept. */
export function readText(input: ByteArray, length: int): string {
  if (length > input.bytesAvailable) input.__pastEnd();
  const start = input.position;
  input.position += length;
  return decoder.decode(input.__bytes.subarray(start, start + length));
}
