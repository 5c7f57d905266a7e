import type { uint } from '../../kernel/asc';
import type { ByteArray } from './ByteArray';

/** What `readObject` and `writeObject` do, at the buffer's position; filled by the object format. */
export const amf: {
  read: (encoding: uint, bytes: ByteArray) => unknown;
  write: (encoding: uint, bytes: ByteArray, value: unknown) => void;
} = { read: noObjects, write: noObjects };
function noObjects(): never {
  throw new Error('The object format is not loaded');
}
