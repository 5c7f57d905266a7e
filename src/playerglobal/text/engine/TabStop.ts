import { surfaceClass } from '../../native/utils/surface';

/** Tab stops aren't supported, so these objects have no values. */
export const TabStop = surfaceClass('flash.text.engine::TabStop', {
  fixed: { alignment: null, position: 0, decimalAlignmentToken: null },
  final: true,
});
export type TabStop = InstanceType<typeof TabStop>;
