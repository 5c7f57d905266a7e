import { surfaceClass } from '../../native/utils/surface';
import { flag, integer, variable } from '../../native/utils/values';

/** The part of a word that an input method is still composing. */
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
