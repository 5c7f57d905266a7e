import type { uint } from '../../kernel/asc';
import type { ByteArray } from './ByteArray';

/** Reads and writes an object at the buffer's position, for `readObject` and `writeObject`. Set by `native/format/amf/`. */
export const amf: {
  read: (encoding: uint, bytes: ByteArray) => unknown;
  write: (encoding: uint, bytes: ByteArray, value: unknown) => void;
} = { read: noObjects, write: noObjects };
function noObjects(): never {
  throw new Error('The object format is not loaded');
}
