import { ASError, as, define, strict, toNumber, type uint } from '../../kernel/asc';
import { addUnbacked } from '../native/utils/surface';
import { ByteArray } from '../utils/ByteArray';
import { IDataInput } from '../utils/IDataInput';
import { callWithErrorLog } from './errorLog';

const NATIVE = [
  'initInternal',
  'iUpdate',
  'iUpdateWithString',
  'iFinishDigest',
  'getLastError',
  'clearErrorLog',
] as const;

export interface AVMPlusDigest extends Readonly<Record<(typeof NATIVE)[number], (...values: unknown[]) => unknown>> {}
/**
 * Would compute a digest of data. This needs a native library that web views don't have, so each method throws an error
 * after checking its arguments.
 */
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: the interface declares members that are added to the prototype
export class AVMPlusDigest {
  static readonly DIGESTMETHOD_SHA256: uint = 1;
  Init(method: uint): void {
    if (toNumber(method) >>> 0 !== AVMPlusDigest.DIGESTMETHOD_SHA256) throw new ASError('Unrecognized digest method');
    this.initInternal(AVMPlusDigest.DIGESTMETHOD_SHA256);
  }
  Update(data: IDataInput): uint {
    const bytes = as(strict(data, IDataInput), ByteArray);
    return toNumber(callWithErrorLog(this, () => this.iUpdate(bytes))) >>> 0;
  }
  UpdateWithString(data: string): uint {
    const text = as(data, String);
    return toNumber(callWithErrorLog(this, () => this.iUpdateWithString(text))) >>> 0;
  }
  /** Returns 0 if the digest equals `expected`. */
  FinishDigest(expected: string): uint {
    const digest = as(expected, String);
    return toNumber(callWithErrorLog(this, () => this.iFinishDigest(digest))) >>> 0;
  }
  static {
    addUnbacked(AVMPlusDigest.prototype, { failing: NATIVE });
    define(this, 'flash.security::AVMPlusDigest');
  }
}
