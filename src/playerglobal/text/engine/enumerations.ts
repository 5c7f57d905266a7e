// Values for the settings of the text engine, except for rotations.
import { constants } from '../../native/utils/surface';

/**
 * `ANY` permits a break at any character, while `ALL` turns each opportunity into a forced break.
 */
export const BreakOpportunity = constants('flash.text.engine::BreakOpportunity', {
  AUTO: 'auto',
  ANY: 'any',
  NONE: 'none',
  ALL: 'all',
});

export const CFFHinting = constants('flash.text.engine::CFFHinting', {
  NONE: 'none',
  HORIZONTAL_STEM: 'horizontalStem',
});

/**
 * Lining digits share one height; old style digits rise and descend like lowercase letters.
 */
export const DigitCase = constants('flash.text.engine::DigitCase', {
  DEFAULT: 'default',
  LINING: 'lining',
  OLD_STYLE: 'oldStyle',
});

/**
 * Tabular digits are all equally wide, so that numbers align in columns.
 */
export const DigitWidth = constants('flash.text.engine::DigitWidth', {
  DEFAULT: 'default',
  PROPORTIONAL: 'proportional',
  TABULAR: 'tabular',
});

/**
 * Both strings also occur in `FontType`, which has 'embedded' in addition.
 */
export const FontLookup = constants('flash.text.engine::FontLookup', {
  DEVICE: 'device',
  EMBEDDED_CFF: 'embeddedCFF',
});

export const FontPosture = constants('flash.text.engine::FontPosture', {
  NORMAL: 'normal',
  ITALIC: 'italic',
});

export const FontWeight = constants('flash.text.engine::FontWeight', {
  NORMAL: 'normal',
  BOLD: 'bold',
});

/**
 * Kinsoku are the Japanese rules about characters that must not begin or end a line.
 */
export const JustificationStyle = constants('flash.text.engine::JustificationStyle', {
  PUSH_IN_KINSOKU: 'pushInKinsoku',
  PUSH_OUT_ONLY: 'pushOutOnly',
  PRIORITIZE_LEAST_ADJUSTMENT: 'prioritizeLeastAdjustment',
});

export const Kerning = constants('flash.text.engine::Kerning', {
  ON: 'on',
  OFF: 'off',
  AUTO: 'auto',
});

/**
 * Ordered from no ligatures to the most.
 */
export const LigatureLevel = constants('flash.text.engine::LigatureLevel', {
  NONE: 'none',
  MINIMUM: 'minimum',
  COMMON: 'common',
  UNCOMMON: 'uncommon',
  EXOTIC: 'exotic',
});

/**
 * `ALL_BUT_MANDATORY_BREAK` also leaves out lines that end with a forced break, not just the last
 * one.
 */
export const LineJustification = constants('flash.text.engine::LineJustification', {
  UNJUSTIFIED: 'unjustified',
  ALL_BUT_LAST: 'allButLast',
  ALL_INCLUDING_LAST: 'allIncludingLast',
  ALL_BUT_MANDATORY_BREAK: 'allButMandatoryBreak',
});

export const RenderingMode = constants('flash.text.engine::RenderingMode', {
  NORMAL: 'normal',
  CFF: 'cff',
});

export const TabAlignment = constants('flash.text.engine::TabAlignment', {
  START: 'start',
  CENTER: 'center',
  END: 'end',
  DECIMAL: 'decimal',
});

/**
 * `TextLine.getBaselinePosition` has a case for each of these values and rejects others, so a new
 * value needs a case there too.
 */
export const TextBaseline = constants('flash.text.engine::TextBaseline', {
  ROMAN: 'roman',
  ASCENT: 'ascent',
  DESCENT: 'descent',
  IDEOGRAPHIC_TOP: 'ideographicTop',
  IDEOGRAPHIC_CENTER: 'ideographicCenter',
  IDEOGRAPHIC_BOTTOM: 'ideographicBottom',
  USE_DOMINANT_BASELINE: 'useDominantBaseline',
});

/** Only exists for programs that use these constants. `TextBlock.textLineCreationResult` is always null. */
export const TextLineCreationResult = constants('flash.text.engine::TextLineCreationResult', {
  SUCCESS: 'success',
  EMERGENCY: 'emergency',
  COMPLETE: 'complete',
  INSUFFICIENT_WIDTH: 'insufficientWidth',
});

/**
 * `TextLine` dumps its atoms only while it is `VALID`, becomes `INVALID` when it is released, and
 * refuses atom queries once it is `STATIC`.
 */
export const TextLineValidity = constants('flash.text.engine::TextLineValidity', {
  VALID: 'valid',
  POSSIBLY_INVALID: 'possiblyInvalid',
  INVALID: 'invalid',
  STATIC: 'static',
});

export const TypographicCase = constants('flash.text.engine::TypographicCase', {
  DEFAULT: 'default',
  TITLE: 'title',
  CAPS: 'caps',
  SMALL_CAPS: 'smallCaps',
  UPPERCASE: 'uppercase',
  LOWERCASE: 'lowercase',
  CAPS_AND_SMALL_CAPS: 'capsAndSmallCaps',
});
