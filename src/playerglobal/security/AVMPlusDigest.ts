import { ASError, as, define, strict, toNumber, type uint } from '../../kernel/asc';
import { addUnbacked } from '../native/utils/surface';
import { ByteArray } from '../utils/ByteArray';
import { IDataInput } from '../utils/IDataInput';
import { logged } from './errorLog';

const ENGINE = [
  'initInternal',
  'iUpdate',
  'iUpdateWithString',
  'iFinishDigest',
  'getLastError',
  'clearErrorLog',
] as const;

export interface AVMPlusDigest extends Readonly<Record<(typeof ENGINE)[number], (...values: unknown[]) => unknown>> {}
/** A digest that is fed piece by piece. Nothing computes it: each call ends where an engine would begin. */
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: the interface names what stands on the prototype
export class AVMPlusDigest {
  static readonly DIGESTMETHOD_SHA256: uint = 1;
  Init(method: uint): void {
    if (toNumber(method) >>> 0 !== AVMPlusDigest.DIGESTMETHOD_SHA256) throw new ASError('Unrecognized digest method');
    this.initInternal(AVMPlusDigest.DIGESTMETHOD_SHA256);
  }
  Update(data: IDataInput): uint {
    const bytes = as(strict(data, IDataInput), ByteArray);
    return toNumber(logged(this, () => this.iUpdate(bytes))) >>> 0;
  }
  UpdateWithString(data: string): uint {
    const text = as(data, String);
    return toNumber(logged(this, () => this.iUpdateWithString(text))) >>> 0;
  }
  /** 0: the digest is the expected one. */
  FinishDigest(expected: string): uint {
    const digest = as(expected, String);
    return toNumber(logged(this, () => this.iFinishDigest(digest))) >>> 0;
  }
  static {
    addUnbacked(AVMPlusDigest.prototype, { failing: ENGINE });
    define(this, 'flash.security::AVMPlusDigest');
  }
}
