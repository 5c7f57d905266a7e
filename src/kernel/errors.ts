// The top-level error classes. Some have the same names as JavaScript's own, so their names begin with "AS" here:
// `ASTypeError` is registered as `TypeError`.
import { define } from './classes';
import type { int } from './coercions';
import { recordOfClass } from './records';

export class ASError extends Error {
  // inherited from JavaScript's `Error`, but declared here for the class record, so that serialised errors include them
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
  /** Returns the same text for every id, because there is no table of messages. */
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

/** Formats the stack in one style for all browsers, without the frames of the error classes' own constructors. */
function formatStack(e: ASError): string {
  if (!e.stack) return e.message;
  const own = [e.name, 'ASError'];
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

/** Creates a subclass of `ASError` that differs only in its name. */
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
