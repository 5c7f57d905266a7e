/*
 * Names the two results of a flush as string constants, on a class whose constructor throws.
 */
import { ASError, define } from '../../kernel/asc';

export class SharedObjectFlushStatus {
  static readonly FLUSHED = 'flushed';
  static readonly PENDING = 'pending';
  constructor() {
    throw new ASError('Abstract class error');
  }
  static {
    define(this, 'flash.net::SharedObjectFlushStatus', { final: true });
  }
}
