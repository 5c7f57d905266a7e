import { defineInterface, type int } from '../../kernel/asc';
import type { Event } from './Event';

/** Declared as a method, so that TypeScript also accepts listeners whose parameter is a subclass of `Event`. */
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
