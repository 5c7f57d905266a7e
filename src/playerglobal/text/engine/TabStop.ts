import { surfaceClass } from '../../native/utils/surface';

/** Lines have no tab stops: nothing that is said of one is kept. */
export const TabStop = surfaceClass('flash.text.engine::TabStop', {
  fixed: { alignment: null, position: 0, decimalAlignmentToken: null },
  final: true,
});
export type TabStop = InstanceType<typeof TabStop>;
