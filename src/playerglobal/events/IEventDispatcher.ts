import { defineInterface, type int } from '../../kernel/asc';
import type { Event } from './Event';

/** A function that takes the event, of whatever class its type brings. */
export type EventListener = (event: never) => unknown;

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
