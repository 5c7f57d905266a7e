// Values for the properties of text fields, except for fonts.
import { constants } from '../native/utils/surface';

/**
 * The strings lack the `_COLOR` of the names: 'dark', not 'darkColor'.
 */
export const TextColorType = constants('flash.text::TextColorType', {
  DARK_COLOR: 'dark',
  LIGHT_COLOR: 'light',
});

export const TextDisplayMode = constants('flash.text::TextDisplayMode', {
  LCD: 'lcd',
  CRT: 'crt',
  DEFAULT: 'default',
});

/**
 * Names the side that stays in place when the field changes its size: with `LEFT`, it grows to the
 * right.
 */
export const TextFieldAutoSize = constants('flash.text::TextFieldAutoSize', {
  NONE: 'none',
  LEFT: 'left',
  CENTER: 'center',
  RIGHT: 'right',
});

/**
 * Users can type into an `INPUT` field, but not into a `DYNAMIC` one.
 */
export const TextFieldType = constants('flash.text::TextFieldType', {
  INPUT: 'input',
  DYNAMIC: 'dynamic',
});

export const TextInteractionMode = constants('flash.text::TextInteractionMode', {
  NORMAL: 'normal',
  SELECTION: 'selection',
});

// settings of `StageText`, a text input of the operating system

export const StageTextClearButtonMode = constants('flash.text::StageTextClearButtonMode', {
  NEVER: 'never',
  WHILE_EDITING: 'whileEditing',
  UNLESS_EDITING: 'unlessEditing',
  ALWAYS: 'always',
});

/**
 * Ordered from no automatic capitals to capitals only.
 */
export const AutoCapitalize = constants('flash.text::AutoCapitalize', {
  NONE: 'none',
  WORD: 'word',
  SENTENCE: 'sentence',
  ALL: 'all',
});

export const ReturnKeyLabel = constants('flash.text::ReturnKeyLabel', {
  DEFAULT: 'default',
  DONE: 'done',
  GO: 'go',
  NEXT: 'next',
  SEARCH: 'search',
});

/**
 * Selects which keys the on-screen keyboard offers. It doesn't restrict the text, which still has
 * to be validated.
 */
export const SoftKeyboardType = constants('flash.text::SoftKeyboardType', {
  DEFAULT: 'default',
  PUNCTUATION: 'punctuation',
  URL: 'url',
  NUMBER: 'number',
  CONTACT: 'contact',
  EMAIL: 'email',
});

/**
 * `START` and `END` depend on the direction of the text, `LEFT` and `RIGHT` don't.
 */
export const TextFormatAlign = constants('flash.text::TextFormatAlign', {
  LEFT: 'left',
  CENTER: 'center',
  RIGHT: 'right',
  JUSTIFY: 'justify',
  START: 'start',
  END: 'end',
});

export const TextFormatDisplay = constants('flash.text::TextFormatDisplay', {
  INLINE: 'inline',
  BLOCK: 'block',
});
