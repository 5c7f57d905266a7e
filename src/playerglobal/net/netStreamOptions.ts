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
export const NetStreamPlayOptions = surfaceClass('flash.net::NetStreamPlayOptions', {
  base: EventDispatcher,
  values: [
    variable(text('streamName', null)),
    variable(text('oldStreamName', null)),
    variable(number('start', -2)),
    variable(number('len', -1)),
    variable(number('offset', -1)),
    variable(text('transition', null)),
  ],
});
export type NetStreamPlayOptions = InstanceType<typeof NetStreamPlayOptions>;
