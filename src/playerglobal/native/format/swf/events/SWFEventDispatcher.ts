/*
 * Gives the base dispatcher a class name of its own and adds no behaviour.
 */
import { define } from '../../../../../kernel/asc';
import { EventDispatcher } from '../../../../events/EventDispatcher';

export class SWFEventDispatcher extends EventDispatcher {
  static {
    define(this, 'flash.__native.format.swf.events::SWFEventDispatcher', { plain: true });
  }
}
