import { surfaceClass } from '../../native/utils/surface';
import { flag, integer, variable } from '../../native/utils/values';

/** A range of characters that the player is still composing with an input method. */
export const CompositionAttributeRange = surfaceClass('flash.text.ime::CompositionAttributeRange', {
  parameters: [
    { relativeStart: variable(integer(0)) },
    { relativeEnd: variable(integer(0)) },
    { selected: variable(flag()) },
    { converted: variable(flag()) },
  ],
  final: true,
});
export type CompositionAttributeRange = InstanceType<typeof CompositionAttributeRange>;
