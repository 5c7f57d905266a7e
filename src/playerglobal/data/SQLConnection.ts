/*
 * Checks the arguments and the state for each database call, builds the SQL text for transactions
 * and savepoints, and hands the work to engine members. Methods usually convert their arguments
 * first, then check the state, and touch the engine last, because reading an engine member throws.
 * The class itself keeps only a flag that allows ending a transaction and a list of savepoint
 * names. As `connected` has no value here, methods that require a connection end with error 3104
 * once their arguments have been converted.
 */
import {
  type AnyClass,
  ArgumentError,
  ASError,
  as,
  define,
  type int,
  strict,
  toNumber,
  type uint,
} from '../../kernel/asc';
import { IllegalOperationError } from '../errors/errors';
import { EventDispatcher } from '../events/EventDispatcher';
import type { EventListener } from '../events/IEventDispatcher';
import { addUnbacked } from '../native/utils/surface';
import { Responder } from '../net/Responder';
import { ByteArray } from '../utils/ByteArray';
import { SQLColumnNameStyle, SQLMode, SQLTransactionLockType } from './enumerations';
import { SQLIndexSchema, SQLTableSchema, SQLTriggerSchema, SQLViewSchema } from './schemas';

type Operation = (...values: unknown[]) => void;
type Answer = Responder | null;

const illegal = (id: int): never => ASError.throwError(IllegalOperationError, id);
/**
 * The return type `never` lets the call stand inside an expression: `as(name, String) ||
 * wrong(3102)` still counts as a string.
 */
const wrong = (id: int, ...names: string[]): never => ASError.throwError(ArgumentError, id, ...names);

/**
 * Null is a key too, so a schema request without a type is valid and gets the kind null. An
 * unknown class gives undefined, which `loadSchema` refuses.
 */
const KINDS = new Map<unknown, string | null>([
  [SQLIndexSchema, 'index'],
  [SQLTableSchema, 'table'],
  [SQLTriggerSchema, 'trigger'],
  [SQLViewSchema, 'view'],
  [null, null],
]);
/**
 * In bytes, which makes keys of 128 bits.
 */
const KEY_LENGTH = 16;
/**
 * The event types for which the engine must be asked to report changes.
 */
const UPDATES = ['update', 'insert', 'delete'];
/** Members that the database engine would implement. There is no engine, so reading one of them throws an error. */
const ENGINE = [
  'internalOpen',
  'internalOpenAsync',
  'internalClose',
  'internalBegin',
  'internalCommit',
  'internalRollback',
  'internalSetSavepoint',
  'internalReleaseSavepoint',
  'internalRollbackSavepoint',
  'internalAttach',
  'internalDetach',
  'internalAnalyze',
  'internalDeanalyze',
  'internalClean',
  'internalCancel',
  'internalLoadSchema',
  'internalRekey',
  'internalSetCacheSize',
  'internalGetColumnNameStyle',
  'internalSetColumnNameStyle',
  'internalGetLastInsertRowID',
  'registerUpdateNotification',
  'unregisterUpdateNotification',
  'getSchemaResult',
] as const;

/**
 * Gives the engine members their types without creating fields. The static block at the end of the
 * class adds the members themselves.
 */
export interface SQLConnection extends Readonly<Record<(typeof ENGINE)[number], Operation>> {}
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: the interface declares members that are added to the prototype
export class SQLConnection extends EventDispatcher {
  static readonly SAVEPOINT_PREFIX = '$air_sp$';
  static readonly isSupported = false;
  /**
   * This and the next four are only declared: real fields would hide the members of the same name
   * on the prototype.
   */
  declare readonly autoCompact: boolean | undefined;
  declare readonly connected: boolean | undefined;
  declare readonly inTransaction: boolean | undefined;
  declare readonly pageSize: uint | undefined;
  declare readonly totalChanges: number | undefined;
  /**
   * True after `begin` or `setSavepoint`, until the transaction ends. `commit` and `rollback` are then allowed even if
   * `inTransaction` is false.
   */
  _allowCommitRollback = false;
  /**
   * A stack of the names made for savepoints without a name. Null means that there are none yet.
   */
  _savepoints: string[] | null = null;

  get cacheSize(): uint | undefined {
    return undefined;
  }
  set cacheSize(value: uint) {
    // Converted to an unsigned number before the state is checked: -1 becomes 4294967295.
    const size = toNumber(value) >>> 0;
    this.checkConnected();
    this.checkNotInTransaction();
    this.internalSetCacheSize(size);
  }
  /**
   * Asks the engine only when connected; otherwise it returns the default style, so reading the
   * property doesn't throw.
   */
  get columnNameStyle(): string {
    return this.connected ? String(this.internalGetColumnNameStyle()) : SQLColumnNameStyle.DEFAULT;
  }
  set columnNameStyle(value: string) {
    const style = as(value, String);
    this.checkConnected();
    this.internalSetColumnNameStyle(style);
  }
  get lastInsertRowID(): number {
    return this.connected ? Number(this.internalGetLastInsertRowID()) : 0;
  }

  open(
    location: unknown = null,
    openMode: string = SQLMode.CREATE,
    autoCompact = false,
    pageSize: int = 1024,
    key: ByteArray | null = null,
  ): void {
    const mode = as(openMode, String);
    // Refuses a second opening. This comes before the key check, so an open connection is reported
    // first.
    if (this.connected) illegal(3101);
    this.checkKey(key, location);
    this.internalOpen(location, mode, Boolean(autoCompact), toNumber(pageSize) | 0, key);
  }
  openAsync(
    location: unknown = null,
    openMode: string = SQLMode.CREATE,
    responder: Answer = null,
    autoCompact = false,
    pageSize: int = 1024,
    key: ByteArray | null = null,
  ): void {
    const mode = as(openMode, String);
    const answer = strict(responder, Responder);
    if (this.connected) illegal(3101);
    this.checkKey(key, location);
    this.internalOpenAsync(location, mode, answer, Boolean(autoCompact), toNumber(pageSize) | 0, key);
  }
  /**
   * Doesn't require a connection, unlike the other operations that take a responder and work on an
   * open database.
   */
  close(responder: Answer = null): void {
    const answer = strict(responder, Responder);
    // The flag and the savepoint names are cleared before the engine is called, so they are gone
    // even if that call throws.
    this._allowCommitRollback = false;
    this.__endSavepoints();
    this.internalClose(answer);
  }

  begin(option: string | null = null, responder: Answer = null): void {
    const lock = as(option, String);
    const answer = strict(responder, Responder);
    this.checkConnected();
    // Inside a transaction no second `begin` is sent and the option isn't checked; the call then
    // only sets the flag below.
    if (!this.inTransaction) {
      if (lock !== null && !(Object.values(SQLTransactionLockType) as string[]).includes(lock)) wrong(3112);
      // The option can go into the SQL text without quotes, because it is one of the listed lock
      // types. Null gives `begin ;`, where the extra space has no meaning.
      this.internalBegin(`begin ${lock ?? ''};`, answer);
    }
    // Set last, so a `begin` that throws leaves the flag as it was.
    this._allowCommitRollback = true;
  }
  commit(responder: Answer = null): void {
    this.__endTransaction('internalCommit', responder);
  }
  rollback(responder: Answer = null): void {
    this.__endTransaction('internalRollback', responder);
  }
  /**
   * Takes the name of the engine member and not the function. Reading the member in `commit` or
   * `rollback` would throw before the checks here could report a missing connection or
   * transaction.
   */
  __endTransaction(operation: 'internalCommit' | 'internalRollback', responder: Answer): void {
    const answer = strict(responder, Responder);
    this.checkConnected();
    this.checkTransactionActive();
    this._allowCommitRollback = false;
    this.__endSavepoints();
    this[operation](answer);
  }
  __endSavepoints(): void {
    this._savepoints = null;
  }

  /**
   * Needs no active transaction, unlike releasing or rolling back. Setting a savepoint itself
   * allows a later `commit` or `rollback`.
   */
  setSavepoint(name: string | null = null, responder: Answer = null): void {
    const answer = strict(responder, Responder);
    this.checkConnected();
    // Without a name, the first call asks for `savepoint "$air_sp$0";` and the second for
    // `savepoint "$air_sp$1";`.
    this.internalSetSavepoint(`savepoint ${this.getSavepointName(name, true)};`, answer);
    this._allowCommitRollback = true;
  }
  releaseSavepoint(name: string | null = null, responder: Answer = null): void {
    const answer = strict(responder, Responder);
    this.checkConnected();
    this.checkTransactionActive();
    // Without a name this takes the savepoint stored last: after `$air_sp$0` and `$air_sp$1` it is
    // `$air_sp$1`.
    this.internalReleaseSavepoint(`release savepoint ${this.getSavepointName(name, false)};`, answer);
  }
  rollbackToSavepoint(name: string | null = null, responder: Answer = null): void {
    const answer = strict(responder, Responder);
    this.checkConnected();
    this.checkTransactionActive();
    this.internalRollbackSavepoint(`rollback to ${this.getSavepointName(name, false)};`, answer);
  }
  /**
   * Returns the quoted name of a savepoint. If `name` is null and `create` is true, makes a numbered name and stores it
   * in `_savepoints`. If `name` is null and `create` is false, removes and returns the last stored name.
   */
  getSavepointName(name: string | null, create = true): string {
    let wanted = as(name, String);
    if (wanted === null) {
      this._savepoints ??= [];
      if (create) {
        // The number is the count of stored names, so it differs from those still on the stack.
        // Once `$air_sp$1` has been taken off, the next new name is `$air_sp$1` again.
        wanted = `${SQLConnection.SAVEPOINT_PREFIX}${this._savepoints.length}`;
        this._savepoints.push(wanted);
      } else wanted = this._savepoints.pop() ?? '';
    } else if (!wanted) wrong(3141);
    // Doubles the quotes inside the name, so that it stays one SQL identifier: `a"b` becomes
    // `"a""b"`.
    return `"${wanted.replace(/"/g, '""')}"`;
  }

  attach(name: string, location: unknown = null, responder: Answer = null, key: ByteArray | null = null): void {
    // The name is checked even before the connection, so a missing name gives 3102 in any state.
    const wanted = this.__requireName(name);
    const answer = strict(responder, Responder);
    this.checkConnected();
    this.checkNotInTransaction();
    this.checkKey(key, location);
    this.internalAttach(wanted, location, answer, key);
  }
  detach(name: string, responder: Answer = null): void {
    const wanted = this.__requireName(name);
    const answer = strict(responder, Responder);
    this.checkConnected();
    this.checkNotInTransaction();
    this.internalDetach(wanted, answer);
  }
  __requireName(name: string): string {
    // Null and the empty string both count as missing.
    return as(name, String) || wrong(3102);
  }
  /**
   * Is allowed during a transaction, unlike `deanalyze` and `compact`. A null name is passed on as
   * it is.
   */
  analyze(resourceName: string | null = null, responder: Answer = null): void {
    const resource = as(resourceName, String);
    const answer = strict(responder, Responder);
    this.checkConnected();
    this.internalAnalyze(resource, answer);
  }
  deanalyze(responder: Answer = null): void {
    const answer = strict(responder, Responder);
    this.checkConnected();
    this.checkNotInTransaction();
    this.internalDeanalyze(answer);
  }
  compact(responder: Answer = null): void {
    const answer = strict(responder, Responder);
    this.checkConnected();
    this.checkNotInTransaction();
    this.internalClean(answer);
  }
  /**
   * Checks only the connection, so it can also be called while a transaction is active.
   */
  cancel(responder: Answer = null): void {
    const answer = strict(responder, Responder);
    this.checkConnected();
    this.internalCancel(answer);
  }
  loadSchema(
    type: AnyClass | null = null,
    name: string | null = null,
    database = 'main',
    includeColumnSchema = true,
    responder: Answer = null,
  ): void {
    // Converted before the connection is checked, and kept in the order in which the engine takes
    // them after the kind.
    const wanted = [as(name, String), as(database, String), Boolean(includeColumnSchema), strict(responder, Responder)];
    this.checkConnected();
    const kind = KINDS.get(type);
    // Compares with undefined and not for falsiness, because the kind null is valid.
    if (kind === undefined) wrong(3111);
    this.internalLoadSchema(kind, ...wanted);
  }
  reencrypt(newEncryptionKey: ByteArray | null, responder: Answer = null): void {
    const key = strict(newEncryptionKey, ByteArray);
    const answer = strict(responder, Responder);
    this.checkConnected();
    this.checkNotInTransaction();
    this.checkKey(key, {}); // throws if the key's length is wrong
    // `checkKey` lets a null key pass, as a database may be opened without one. Here a key is
    // required, so null needs its own test. The `{}` above merely satisfies the rule that a key
    // needs a location.
    if (!key) wrong(2007, 'newEncryptionKey');
    this.internalRekey(key, answer);
  }

  override addEventListener(type: string, listener: EventListener, ...others: [boolean?, int?, boolean?]): void {
    super.addEventListener(type, listener, ...others);
    // Runs after the listener has been added, so that `hasEventListener` reflects the new state.
    // Other event types don't involve the engine.
    if (UPDATES.includes(type) && this.hasEventListener(type)) this.registerUpdateNotification();
  }
  override removeEventListener(type: string, listener: EventListener, useCapture = false): void {
    if (UPDATES.includes(type) && this.hasEventListener(type)) this.unregisterUpdateNotification();
    super.removeEventListener(type, listener, useCapture);
  }

  checkConnected(): void {
    if (!this.connected) illegal(3104);
  }
  checkNotInTransaction(): void {
    if (this.inTransaction) illegal(3103);
  }
  checkTransactionActive(): void {
    // Either sign is enough: the flag set by `begin` or `setSavepoint`, or a transaction that the
    // engine reports.
    if (!this._allowCommitRollback && !this.inTransaction) illegal(3105);
  }
  /**
   * Without a key there is nothing to check, whatever the location is. With a key, the length is
   * tested first (15 or 17 bytes give 3140), then the location, which must not be missing (3141).
   */
  checkKey(key: ByteArray | null, location: unknown): void {
    const given = strict(key, ByteArray);
    if (!given) return;
    if (given.length !== KEY_LENGTH) wrong(3140);
    if (location === null || location === undefined) wrong(3141);
  }
  static {
    // With `connected` absent, `open` gets past its first check and fails at the engine, while
    // `checkConnected` throws.
    addUnbacked(SQLConnection.prototype, {
      absent: ['autoCompact', 'connected', 'inTransaction', 'pageSize', 'totalChanges'],
      failing: ENGINE,
    });
    define(this, 'flash.data::SQLConnection');
  }
}
