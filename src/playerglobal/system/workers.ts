// Workers, which would run code in other threads. They aren't supported: programs can use these classes, but can't
// start a worker.
import { as, strict, toNumber } from '../../kernel/asc';
import { strictNamed } from '../../kernel/named';
import { EventDispatcher } from '../events/EventDispatcher';
import { constants, surfaceClass } from '../native/utils/surface';
import { ByteArray } from '../utils/ByteArray';

/**
 * Serves as the converter for text arguments: event types and the names of shared properties.
 */
const toText = (value: unknown) => as(value, String);
/** The methods for listeners, which only convert their arguments: workers and their channels never dispatch events. */
const LISTENING = {
  addEventListener: [toText, (f: unknown) => f, Boolean, toNumber, Boolean],
  removeEventListener: [toText, (f: unknown) => f, Boolean],
} as const;

/**
 * A `Worker` here has none of these states: its `state` is null.
 */
export const WorkerState = constants('flash.system::WorkerState', {
  NEW: 'new',
  RUNNING: 'running',
  TERMINATED: 'terminated',
});
/**
 * `LISTENING` takes the place of the inherited methods for listeners, so nothing is registered,
 * while `dispatchEvent` and `hasEventListener` still come from `EventDispatcher`. An entry of
 * `idle` is either a list of converters for the arguments, or a pair of such a list and the
 * result, as in `terminate: [[], false]`.
 */
export const Worker = surfaceClass('flash.system::Worker', {
  base: EventDispatcher,
  fixed: { isPrimordial: false, state: null },
  idle: {
    ...LISTENING,
    createMessageChannel: [[(receiver) => strictNamed(receiver, { name: 'flash.system::Worker' })], null],
    start: [],
    setSharedProperty: [toText],
    getSharedProperty: [toText],
    terminate: [[], false],
  },
  statics: { fixed: { isSupported: false, current: null } },
  final: true,
});
/**
 * Both methods return null, also `listWorkers`, so callers can't count on getting a list. The
 * first argument of `createWorker` is still checked to be a `ByteArray`.
 */
export const WorkerDomain = surfaceClass('flash.system::WorkerDomain', {
  idle: { createWorker: [[(swf) => strict(swf, ByteArray), Boolean], null], listWorkers: [[], null] },
  statics: { fixed: { isSupported: false, current: null } },
  final: true,
});
export const MessageChannelState = constants('flash.system::MessageChannelState', {
  OPEN: 'open',
  CLOSING: 'closing',
  CLOSED: 'closed',
});
/**
 * As with `Worker`, `state` is null and not one of the constants above. `send` takes the message
 * as it is and converts only the second argument to a number.
 */
export const MessageChannel = surfaceClass('flash.system::MessageChannel', {
  base: EventDispatcher,
  fixed: { messageAvailable: false, state: null },
  idle: {
    ...LISTENING,
    send: [(message) => message, toNumber],
    receive: [Boolean],
    close: [],
    toString: [[], '[object MessageChannel]'] as const,
  },
  final: true,
});
