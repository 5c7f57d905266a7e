import { int, toNumber, uint } from '../../kernel/asc';
import { surfaceClass } from '../native/utils/surface';
import { text } from '../native/utils/values';

const string = text(null).convert;

/** Would provide the static text of a container. This isn't supported, so all methods return fixed values. */
export const TextSnapshot = surfaceClass('flash.text::TextSnapshot', {
  fixed: { charCount: 0 },
  idle: {
    findText: [[int, string, Boolean], 0],
    getSelected: [[int, int], true],
    getSelectedText: [[Boolean], null],
    getText: [[int, int, Boolean], null],
    getTextRunInfo: [[int, int], null],
    hitTestTextNearPos: [[toNumber, toNumber, toNumber], 0],
    setSelectColor: [uint],
    setSelected: [int, int, Boolean],
  },
});
