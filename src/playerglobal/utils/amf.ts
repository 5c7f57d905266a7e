import type { uint } from '../../kernel/asc';
import type { ByteArray } from './ByteArray';

/** Implements `ByteArray.readObject` and `writeObject`. The functions are assigned by `native/format/amf`. */
export const amf: {
  read: (encoding: uint, bytes: ByteArray) => unknown;
  write: (encoding: uint, bytes: ByteArray, value: unknown) => void;
} = { read: noObjects, write: noObjects };
function noObjects(): never {
  throw new Error('The object format is not loaded');
}
