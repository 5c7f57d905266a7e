import { surfaceClass } from '../../native/utils/surface';

/** Text lines have no tab stops, so these objects store nothing. */
export const TabStop = surfaceClass('flash.text.engine::TabStop', {
  fixed: { alignment: null, position: 0, decimalAlignmentToken: null },
  final: true,
});
export type TabStop = InstanceType<typeof TabStop>;
