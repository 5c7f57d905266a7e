import { defineInterface, type int } from '../../kernel/asc';
import type { Event } from './Event';

/** Written as a method, so that a listener may ask for the class that its type brings. */
export type EventListener = { listen(event: Event): unknown }['listen'];

export interface IEventDispatcher {
  addEventListener(
    type: string,
    listener: EventListener,
    useCapture?: boolean,
    priority?: int,
    useWeakReference?: boolean,
  ): void;
  dispatchEvent(event: Event): boolean;
  hasEventListener(type: string): boolean;
  removeEventListener(type: string, listener: EventListener, useCapture?: boolean): void;
  willTrigger(type: string): boolean;
}
export const IEventDispatcher = defineInterface<IEventDispatcher>('flash.events::IEventDispatcher');
