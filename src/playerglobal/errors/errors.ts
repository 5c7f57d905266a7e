// The classes of `flash.errors`. All report the name "Error".
import { as, define, type int, recordOfClass } from '../../kernel/asc';
import { ASError } from '../../kernel/errors';

type ErrorClass = new (message?: unknown, id?: unknown) => ASError;

/** Without an id of its own, a class has the id 0 always. */
function errorClass(name: string, takesId = true): ErrorClass {
  const qualified = `flash.errors::${name}`;
  const c = class extends ASError {
    constructor(message: unknown = '', id: unknown = 0) {
      super(as(message, String), takesId ? Number(id) | 0 : 0);
    }
  };
  Object.defineProperty(c, 'name', { value: name });
  define(c, qualified, {
    dynamic: true,
    record: () => recordOfClass(qualified, 'Error', takesId ? ['String', 'int'] : ['String']),
  });
  return c;
}

/** No `IOError`: whoever waits for the end of a buffer catches this one alone. */
export const EOFError = errorClass('EOFError', false);
export const IllegalOperationError = errorClass('IllegalOperationError');
export const InvalidSWFError = errorClass('InvalidSWFError');
export const IOError = errorClass('IOError');
export const MemoryError = errorClass('MemoryError', false);
export const ScriptTimeoutError = errorClass('ScriptTimeoutError', false);
export const StackOverflowError = errorClass('StackOverflowError', false);

export class PermissionError extends ASError {
  constructor(message?: unknown, id?: unknown) {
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
    this.details = as(details, String) ?? '';
    this.detailID = Number(detailID) | 0;
    this.detailArguments = detailArguments ?? [];
  }
  override toString(): string {
    const detail = this.detailID === -1 ? '' : `, detailID:'${this.detailID}'`;
    return `SQLError: '${this.message}', details:'${this.details}', operation:'${this.operation}'${detail}`;
  }
  static {
    define(this, 'flash.errors::SQLError');
  }
}

export class SQLErrorOperation {
  static readonly ANALYZE = 'analyze';
  static readonly ATTACH = 'attach';
  static readonly BEGIN = 'begin';
  static readonly COMPACT = 'compact';
  static readonly COMMIT = 'commit';
  static readonly CLOSE = 'close';
  static readonly DEANALYZE = 'deanalyze';
  static readonly DETACH = 'detach';
  static readonly EXECUTE = 'execute';
  static readonly OPEN = 'open';
  static readonly REENCRYPT = 'reencrypt';
  static readonly ROLLBACK = 'rollback';
  static readonly SCHEMA = 'schema';
  static readonly SET_SAVEPOINT = 'setSavepoint';
  static readonly RELEASE_SAVEPOINT = 'releaseSavepoint';
  static readonly ROLLBACK_TO_SAVEPOINT = 'rollbackToSavepoint';
  static {
    define(this, 'flash.errors::SQLErrorOperation', { final: true });
  }
}
