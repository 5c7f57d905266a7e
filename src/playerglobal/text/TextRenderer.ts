import { surfaceClass } from '../native/utils/surface';
import { text } from '../native/utils/values';

const string = text('', null).convert;

/** Settings for the rendering of text. They have no effect and aren't stored. */
export const TextRenderer = surfaceClass('flash.text::TextRenderer', {
  statics: {
    fixed: { antiAliasType: null, displayMode: null, maxLevel: 0 },
    idle: { setAdvancedAntiAliasingTable: [string, string, string] },
  },
  final: true,
});
