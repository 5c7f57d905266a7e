import { toNumber } from '../../kernel/asc';
import { surfaceClass } from '../native/utils/surface';
import { object, readOnly } from '../native/utils/values';
import type { Mutex } from './Mutex';

/** `wait` returns false at once: as there is only one thread, nothing could change during a wait. */
export const Condition = surfaceClass('flash.concurrent::Condition', {
  values: [
    readOnly(object('mutex', { name: 'flash.concurrent::Mutex' } as { name: string; of?: InstanceType<typeof Mutex> })),
  ],
  idle: { notify: [], notifyAll: [], wait: [[toNumber], false] },
  statics: { fixed: { isSupported: false } },
  final: true,
});
