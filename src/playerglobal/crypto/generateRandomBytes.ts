import { defineFunctions, toNumber, type uint } from '../../kernel/asc';
import { ByteArray } from '../utils/ByteArray';

/** The largest number of bytes that `crypto.getRandomValues` fills in one call. */
const MAX_BYTES = 65536;
export function generateRandomBytes(numberRandomBytes: uint): ByteArray {
  const bytes = new Uint8Array(toNumber(numberRandomBytes) >>> 0);
  for (let at = 0; at < bytes.length; at += MAX_BYTES) crypto.getRandomValues(bytes.subarray(at, at + MAX_BYTES));
  return new ByteArray().__fromArrayBuffer(bytes);
}
defineFunctions('flash.crypto', { generateRandomBytes });
