import { toNumber } from '../../kernel/asc';
import type { Named } from '../../kernel/named';
import { surfaceClass } from '../native/utils/surface';
import { object, readOnly } from '../native/utils/values';
import type { Mutex } from './Mutex';

const mutexes: Named<InstanceType<typeof Mutex>> = { name: 'flash.concurrent::Mutex' };

/** `wait` returns false at once: as there is only one thread, nothing could change during a wait. */
export const Condition = surfaceClass('flash.concurrent::Condition', {
  parameters: [{ mutex: readOnly(object(mutexes)) }],
  idle: { notify: [], notifyAll: [], wait: [[toNumber], false] },
  statics: { fixed: { isSupported: false } },
  final: true,
});
