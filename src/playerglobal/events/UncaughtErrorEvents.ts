import { define } from '../../kernel/asc';
import { EventDispatcher } from './EventDispatcher';

/** Its listeners hear of errors that nothing caught. */
export class UncaughtErrorEvents extends EventDispatcher {
  static {
    define(this, 'flash.events::UncaughtErrorEvents');
  }
}
