// Error classes of the package `flash.errors`. Their `name` is always "Error".

import { as, define, type int, recordOfClass } from '../../kernel/asc';
import { ASError } from '../../kernel/errors';
import { constants } from '../native/utils/surface';

/**
 * Both arguments are of type `unknown`, because the constructors convert whatever they are given.
 */
type ErrorClass = new (message?: unknown, id?: unknown) => ASError;

/** Creates an error class. If `takesId` is false, the error number is always 0. */
function errorClass(name: string, takesId = true): ErrorClass {
  // The registration and the record below must use the same qualified name, so it is built once.
  const qualified = `flash.errors::${name}`;
  const c = class extends ASError {
    constructor(message: unknown = '', id: unknown = 0) {
      // The number is truncated to 32 bits, and what isn't a number becomes 0: 3.7 gives 3, "x"
      // gives 0. Classes without a number ignore the second argument, so `new EOFError('end', 5)`
      // has the number 0.
      super(as(message, String), takesId ? Number(id) | 0 : 0);
    }
  };
  // The class expression would otherwise take the name of the variable, "c". Assigning to `name`
  // fails because it is read-only, hence the property definition.
  Object.defineProperty(c, 'name', { value: name });
  define(c, qualified, {
    dynamic: true,
    // The listed types have to match the parameters that the constructor really uses: two with a
    // number, one without.
    record: () => recordOfClass(qualified, 'Error', takesId ? ['String', 'int'] : ['String']),
  });
  return c;
}

/** Not derived from `IOError`, so that code can catch the end of a buffer separately. */
export const EOFError = errorClass('EOFError', false);
export const IllegalOperationError = errorClass('IllegalOperationError');
export const InvalidSWFError = errorClass('InvalidSWFError');
export const IOError = errorClass('IOError');
export const MemoryError = errorClass('MemoryError', false);
export const ScriptTimeoutError = errorClass('ScriptTimeoutError', false);
export const StackOverflowError = errorClass('StackOverflowError', false);

export class PermissionError extends ASError {
  constructor(message?: unknown, id?: unknown) {
    // An omitted `id` becomes `NaN` in `Number` and then 0.
    super(as(message, String), Number(id) | 0);
  }
  override toString(): string {
    return `PermissionError: '${this.message}'`;
  }
  static {
    define(this, 'flash.errors::PermissionError');
  }
}

export class SQLError extends ASError {
  readonly operation: string | null;
  readonly details: string;
  readonly detailID: int;
  readonly detailArguments: readonly unknown[];
  /**
   * A `detailID` of -1 means that there is none, which is why it is the default instead of 0.
   */
  constructor(
    operation: string,
    details: string | null = '',
    message: string | null = '',
    id: int = 0,
    detailID: int = -1,
    detailArguments: readonly unknown[] | null = null,
  ) {
    super(as(message, String), Number(id) | 0);
    this.operation = as(operation, String);
    // Unlike `operation`, which can be null, `details` always ends up as a string.
    this.details = as(details, String) ?? '';
    // An explicit null becomes 0, not the default -1, and so counts as a detail number in
    // `toString`.
    this.detailID = Number(detailID) | 0;
    // The caller's array is kept, not copied, so later changes to it show up here.
    this.detailArguments = detailArguments ?? [];
  }
  override toString(): string {
    // A `detailID` of 12 appends `, detailID:'12'`; -1 leaves out the whole part, including its
    // comma.
    const detail = this.detailID === -1 ? '' : `, detailID:'${this.detailID}'`;
    return `SQLError: '${this.message}', details:'${this.details}', operation:'${this.operation}'${detail}`;
  }
  static {
    define(this, 'flash.errors::SQLError');
  }
}

export const SQLErrorOperation = constants('flash.errors::SQLErrorOperation', {
  ANALYZE: 'analyze',
  ATTACH: 'attach',
  BEGIN: 'begin',
  COMPACT: 'compact',
  COMMIT: 'commit',
  CLOSE: 'close',
  DEANALYZE: 'deanalyze',
  DETACH: 'detach',
  EXECUTE: 'execute',
  OPEN: 'open',
  REENCRYPT: 'reencrypt',
  ROLLBACK: 'rollback',
  SCHEMA: 'schema',
  SET_SAVEPOINT: 'setSavepoint',
  RELEASE_SAVEPOINT: 'releaseSavepoint',
  ROLLBACK_TO_SAVEPOINT: 'rollbackToSavepoint',
});
