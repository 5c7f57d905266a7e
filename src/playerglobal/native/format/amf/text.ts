import type { int } from '../../../../kernel/asc';
import type { ByteArray } from '../../../utils/ByteArray';

export const encoder = new TextEncoder();
const decoder = new TextDecoder('utf-8', { ignoreBOM: true });

/** Texts come back whole, with a byte-order mark that they begin with. */
export function readText(input: ByteArray, length: int): string {
  if (length > input.bytesAvailable) input.__pastEnd();
  const start = input.position;
  input.position += length;
  return decoder.decode(input.__bytes.subarray(start, start + length));
}
