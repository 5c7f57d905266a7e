/*
 * Numbers the capture, target and bubbling phases by which a dispatcher selects matching
 * listeners; constructing an instance throws.
 */
import { ASError, define, type uint } from '../../kernel/asc';

export class EventPhase {
  static readonly CAPTURING_PHASE: uint = 1;
  static readonly AT_TARGET: uint = 2;
  static readonly BUBBLING_PHASE: uint = 3;
  constructor() {
    throw new ASError('Abstract class error');
  }
  static {
    define(this, 'flash.events::EventPhase', { final: true });
  }
}
