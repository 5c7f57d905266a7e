// The top-level error classes. Those named like the host's own carry another name here and the right one in the registry.
import { define } from './classes';
import type { int } from './coercions';
import { recordOfClass } from './records';

export class ASError extends Error {
  // the host's own: named here, they are in the class's record, and go along when an error is stored
  declare message: string;
  declare name: string;
  id: unknown;
  as3stack?: string;
  constructor(message?: unknown, id?: unknown) {
    super(message === undefined ? '' : String(message));
    this.id = id;
  }
  get errorID(): int {
    return Number(this.id || (this as { number?: unknown }).number) | 0;
  }
  getStackTrace(): string {
    this.as3stack ||= formatStack(this);
    return this.as3stack;
  }
  override toString(): string {
    if (!this.message) return this.name;
    return this.name ? `${this.name}: ${this.message}` : this.message;
  }
  /** There is no table of texts: every id has the same one. */
  static getErrorMessage(_id: int): string {
    return 'Unknown error';
  }
  static throwError(type: new (message?: unknown, id?: unknown) => Error, id: int, ..._names: unknown[]): never {
    throw new type(ASError.getErrorMessage(id), id);
  }
  static {
    define(this, 'Error', { defaults: { name: 'Error' }, dynamic: true });
  }
}

/** Drops the frames of the error classes themselves and brings the hosts' two forms of a frame into one. */
function formatStack(e: ASError): string {
  if (!e.stack) return e.message;
  const own = [e.name, 'ASError', 'AS3Error', 'wrapper'];
  const format = (line: string): string => {
    if (/^at\s/.test(line)) return own.some((c) => line.replace(/^at (new )?/, '').startsWith(c)) ? '' : line;
    const at = line.indexOf('@');
    if (at < 0) return line;
    if (own.some((c) => line.startsWith(`${c}@`))) return '';
    return at ? `at ${line.slice(0, at)} (${line.slice(at + 1)})` : `at (${line.slice(1)})`;
  };
  const frames = e.stack.split('\n').map((line) => format(line.trim()));
  const text = frames.filter(Boolean).join('\n\t');
  return e.message && !text.includes(e.message) ? `${e.name}: ${e.message}\n\t${text}` : text;
}

export type ErrorClass = typeof ASError;

/** A class that differs from its base by its name alone. */
function errorClass(name: string): ErrorClass {
  const c = class extends ASError {};
  Object.defineProperty(c, 'name', { value: name });
  define(c, name, { defaults: { name }, record: () => recordOfClass(name, 'Error', ['*', '*'], false) });
  return c;
}
export const ArgumentError = errorClass('ArgumentError');
export const DefinitionError = errorClass('DefinitionError');
export const ASEvalError = errorClass('EvalError');
export const ASRangeError = errorClass('RangeError');
export const ASReferenceError = errorClass('ReferenceError');
export const SecurityError = errorClass('SecurityError');
export const ASSyntaxError = errorClass('SyntaxError');
export const ASTypeError = errorClass('TypeError');
export const ASURIError = errorClass('URIError');
export const VerifyError = errorClass('VerifyError');
