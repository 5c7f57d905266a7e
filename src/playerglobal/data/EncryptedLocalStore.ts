/*
 * Checks the arguments of a key-value store and translates the status numbers of its native
 * operations into errors. The public methods share one path: convert and check the arguments, call
 * the native operation, and pass its status to `processErrorCode`. One table of statuses supplies
 * both the public constants and the errors. Because the native operations fail when they are read,
 * that path ends there, and `processErrorCode` does its work only when it is called directly.
 */
import { ArgumentError, ASError, as, define, strict, toNumber, type uint } from '../../kernel/asc';
import { IllegalOperationError, IOError, MemoryError } from '../errors/errors';
import { addUnbacked } from '../native/utils/surface';
import { ByteArray } from '../utils/ByteArray';

/**
 * Each row holds the status number, the error class and the message; its key becomes part of a
 * constant's name. The numbers must differ, because `errorOf` keeps one row per number.
 */
const STATUSES = {
  DATABASE_ACCESS_ERROR: [1, IOError, 'EncryptedLocalStore database access error'],
  INTERNAL_ERROR: [2, IOError, 'EncryptedLocalStore internal error'],
  OUTOFMEMORY_ERROR: [3, MemoryError, 'EncryptedLocalStore is out of memory'],
  PUBLISHERIDERROR_SIGINVALID: [4, IllegalOperationError, ''],
  PUBLISHERIDERROR_PASSEDIN_PUBID: [5, ASError, 'EncryptedLocalStore may not use publisher IDs passed in from ADL'],
  APPHASH_COMPUTATION_ERROR: [
    6,
    IllegalOperationError,
    "An error was encountered while computing the application's digest.",
  ],
  APPHASH_CHECK_ERROR: [
    7,
    IllegalOperationError,
    'The EncryptedLocalStore item belongs to an app with a different digest.',
  ],
  NOT_SUPPORTED_ERROR: [8, IOError, 'EncryptedLocalStore is not supported on the current platform'],
  VERSION_MISMATCH: [9, IOError, 'EncryptedLocalStore version mismatch'],
} as const;
const errorOf = new Map(Object.values(STATUSES).map(([code, type, message]) => [code as uint, { type, message }]));

type Operation = (...values: unknown[]) => uint;

/**
 * Would store encrypted data on the device. No platform here supports that, so each method throws an error after
 * checking its arguments.
 */
export class EncryptedLocalStore {
  static readonly isSupported = false;
  /**
   * Only declared, since a real static field would start as undefined; the static block adds the
   * failing members.
   */
  declare static readonly setItemNative: Operation;
  declare static readonly getItemNative: Operation;
  declare static readonly removeItemNative: Operation;
  declare static readonly resetNative: Operation;

  static setItem(name: string, data: ByteArray, stronglyBound = false): void {
    const key = as(name, String);
    const bytes = strict(data, ByteArray);
    // The name is checked before the data, so if both are null the error is about the name.
    EncryptedLocalStore.checkName(key);
    if (!bytes) ASError.throwError(ArgumentError, 2007, 'data');
    EncryptedLocalStore.processErrorCode(EncryptedLocalStore.setItemNative(key, bytes, Boolean(stronglyBound)));
  }
  static getItem(name: string): ByteArray | null {
    const key = as(name, String);
    EncryptedLocalStore.checkName(key);
    // The native operation is given this empty array to fill. An array that stays empty means that
    // there is no entry, and the caller gets null.
    const bytes = new ByteArray();
    EncryptedLocalStore.processErrorCode(EncryptedLocalStore.getItemNative(key, bytes));
    return bytes.length ? bytes : null;
  }
  static removeItem(name: string): void {
    const key = as(name, String);
    EncryptedLocalStore.checkName(key);
    EncryptedLocalStore.processErrorCode(EncryptedLocalStore.removeItemNative(key));
  }
  static reset(): void {
    EncryptedLocalStore.processErrorCode(EncryptedLocalStore.resetNative());
  }
  static checkName(name: string | null): void {
    const key = as(name, String);
    // Null and the empty string are both refused, but with different numbers: 2007 for null and
    // 2085 for `''`.
    if (!key) ASError.throwError(ArgumentError, key === null ? 2007 : 2085, 'name');
  }
  static processErrorCode(code: uint): void {
    // Makes the status an unsigned number: -1 becomes 4294967295, which isn't in the table and so
    // gives the general error. 0 means success.
    const status = toNumber(code) >>> 0;
    if (!status) return;
    const { type, message } = errorOf.get(status) ?? { type: ASError, message: 'general internal error' };
    throw new type(message);
  }
  static {
    // The row `INTERNAL_ERROR`, for example, becomes the constant
    // `ENCRYPTEDLOCALSTORE_INTERNAL_ERROR` with the value 2.
    for (const [name, [code]] of Object.entries(STATUSES))
      Object.assign(EncryptedLocalStore, { [`ENCRYPTEDLOCALSTORE_${name}`]: code });
    addUnbacked(EncryptedLocalStore, {
      failing: ['setItemNative', 'getItemNative', 'removeItemNative', 'resetNative'],
    });
    define(this, 'flash.data::EncryptedLocalStore');
  }
}
