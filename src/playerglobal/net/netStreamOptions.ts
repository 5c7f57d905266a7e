/*
 * Declares two sets of text constants and a class of options for playing a stream. It only holds
 * data: nothing here starts, switches or checks a stream, and `transition` accepts texts that
 * aren't among the constants.
 */
import { EventDispatcher } from '../events/EventDispatcher';
import { constants, surfaceClass } from '../native/utils/surface';
import { number, text, variable } from '../native/utils/values';

export const NetStreamAppendBytesAction = constants('flash.net::NetStreamAppendBytesAction', {
  RESET_BEGIN: 'resetBegin',
  RESET_SEEK: 'resetSeek',
  END_SEQUENCE: 'endSequence',
});
export const NetStreamPlayTransitions = constants('flash.net::NetStreamPlayTransitions', {
  APPEND: 'append',
  RESET: 'reset',
  SWITCH: 'switch',
  SWAP: 'swap',
  STOP: 'stop',
  RESUME: 'resume',
  APPEND_AND_WAIT: 'appendAndWait',
});
/**
 * The order of the parameters is the order of the constructor's arguments, so moving one changes
 * what existing calls mean.
 */
export const NetStreamPlayOptions = surfaceClass('flash.net::NetStreamPlayOptions', {
  base: EventDispatcher,
  parameters: [
    { streamName: variable(text(null)) },
    { oldStreamName: variable(text(null)) },
    { start: variable(number(-2)) },
    { len: variable(number(-1)) },
    { offset: variable(number(-1)) },
    { transition: variable(text(null)) },
  ],
});
export type NetStreamPlayOptions = InstanceType<typeof NetStreamPlayOptions>;
