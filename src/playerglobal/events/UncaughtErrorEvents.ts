import { define } from '../../kernel/asc';
import { EventDispatcher } from './EventDispatcher';

/** Dispatches an event for each error that nothing has caught. */
export class UncaughtErrorEvents extends EventDispatcher {
  static {
    define(this, 'flash.events::UncaughtErrorEvents');
  }
}
