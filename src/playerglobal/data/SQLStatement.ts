/*
 * Holds the text and parameters of one SQL statement and guards each call before handing it to the
 * database engine. `execute` converts its arguments, checks the state, completes the text if it
 * must be prepared again, and then calls `internalExecute`. `next` is its counterpart for a
 * statement that is already running. With no engine behind the prototype, reading `executing`
 * throws, and so does whatever relies on it.
 */
import { ASError, as, define, type int, strict, toNumber } from '../../kernel/asc';
import { IllegalOperationError } from '../errors/errors';
import { EventDispatcher } from '../events/EventDispatcher';
import { addUnbacked } from '../native/utils/surface';
import { Responder } from '../net/Responder';
import type { SQLConnection } from './SQLConnection';

const illegal = (id: int, ...names: string[]): never => ASError.throwError(IllegalOperationError, id, ...names);
/** Members that the database engine would implement. There is no engine, so reading one of them throws an error. */
const ENGINE = [
  'isExecuting',
  'isSQLComplete',
  'internalExecute',
  'internalNext',
  'internalCancel',
  'getResult',
] as const;

export interface SQLStatement extends Readonly<Record<(typeof ENGINE)[number], (...values: unknown[]) => unknown>> {}
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: the interface declares members that are added to the prototype
export class SQLStatement extends EventDispatcher {
  /**
   * `declare` emits no class field, so no own property hides what `addUnbacked` puts on the
   * prototype.
   */
  declare sqlConnection: SQLConnection | null | undefined;
  declare itemClass: unknown;
  declare readonly prepared: boolean | undefined;
  _sql: string | null = '';
  _params: object = {};
  /**
   * True if `text` has changed since the statement was last prepared. It is then prepared again before the next
   * execution.
   */
  _finalize = false;

  get executing(): boolean {
    return Boolean(this.isExecuting());
  }
  get parameters(): object {
    return this._params;
  }
  get text(): string | null {
    return this._sql;
  }
  set text(value: string | null) {
    const text = as(value, String);
    // Comes before the check of `executing`, so assigning the current text again is allowed even
    // while the statement runs.
    if (text !== null && text === this._sql) return;
    if (this.executing) illegal(3106);
    this._finalize = Boolean(this.prepared);
    // Each `\r` is replaced on its own, so 'a\r\nb' becomes 'a\n\nb', with two line breaks.
    this._sql = text!.replace(/\r/g, '\n');
  }
  clearParameters(): void {
    this._params = {};
  }
  cancel(): void {
    if (this.executing) this.internalCancel();
  }
  execute(prefetch: int = -1, responder: Responder | null = null): void {
    const count = toNumber(prefetch) | 0;
    const answer = strict(responder, Responder);
    this.checkReady();
    if (this._finalize) this.checkComplete();
    this.internalExecute(this._sql, this._params, this._finalize, count, answer);
    // Reached only if `internalExecute` returns. After an error the flag stays set, and the next
    // call prepares again.
    this._finalize = false;
  }
  next(prefetch: int = -1, responder: Responder | null = null): void {
    const count = toNumber(prefetch) | 0;
    const answer = strict(responder, Responder);
    if (!this.executing) illegal(3107, 'SQLStatement.next');
    this.internalNext(count, answer);
  }
  checkReady(): void {
    if (this.executing) illegal(3110);
    this.checkAllowed();
  }
  checkAllowed(): void {
    // The order decides which error is reported: empty or null text comes before a missing
    // connection, and that before a closed one.
    if (!this._sql) illegal(3108);
    if (!this.sqlConnection) illegal(3109);
    if (!this.sqlConnection?.connected) illegal(3104);
  }
  checkComplete(): void {
    if (!this.isSQLComplete(this._sql)) this._sql += ';';
  }
  static {
    addUnbacked(SQLStatement.prototype, { absent: ['sqlConnection', 'itemClass', 'prepared'], failing: ENGINE });
    define(this, 'flash.data::SQLStatement');
  }
}
