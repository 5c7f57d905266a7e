import { as, toNumber } from '../../kernel/asc';
import { surfaceClass } from '../native/utils/surface';

const toText = (value: unknown) => as(value, String);

/** Would send measurements to a profiler. None is supported, so all methods do nothing. */
export const Telemetry = surfaceClass('flash.profiler::Telemetry', {
  statics: {
    fixed: { spanMarker: 0, connected: false },
    idle: {
      sendMetric: [toText],
      sendSpanMetric: [toText, toNumber],
      registerCommandHandler: [[toText], false],
      unregisterCommandHandler: [[toText], false],
    },
  },
  final: true,
});
