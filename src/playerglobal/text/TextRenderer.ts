import { surfaceClass } from '../native/utils/surface';
import { text } from '../native/utils/values';

const string = text(null).convert;

/** Settings for displaying text. They have no effect. */
export const TextRenderer = surfaceClass('flash.text::TextRenderer', {
  statics: {
    fixed: { antiAliasType: null, displayMode: null, maxLevel: 0 },
    idle: { setAdvancedAntiAliasingTable: [string, string, string] },
  },
  final: true,
});
