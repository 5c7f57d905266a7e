import { surfaceClass } from '../../native/utils/surface';
import { flag, integer, variable } from '../../native/utils/values';

/** A range of characters that the player is still composing with an input method. */
export const CompositionAttributeRange = surfaceClass('flash.text.ime::CompositionAttributeRange', {
  values: [
    variable(integer('relativeStart', 0)),
    variable(integer('relativeEnd', 0)),
    variable(flag('selected')),
    variable(flag('converted')),
  ],
  final: true,
});
export type CompositionAttributeRange = InstanceType<typeof CompositionAttributeRange>;
