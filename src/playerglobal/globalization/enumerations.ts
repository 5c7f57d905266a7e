/*
 * Defines the named values that the globalization classes accept and report. Each table goes to
 * `constants` together with its qualified class name when the module loads. Programs compare the
 * values, not the keys, so changing a value changes behaviour even if its key stays the same. The
 * values are strings, except for the digit types, which are numbers: adding a digit to one gives
 * that digit's code point, as 0x0660 + 5 = 0x0665.
 */
import { constants } from '../native/utils/surface';

export const CollatorMode = constants('flash.globalization::CollatorMode', {
  SORTING: 'sorting',
  MATCHING: 'matching',
});
export const DateTimeNameContext = constants('flash.globalization::DateTimeNameContext', {
  FORMAT: 'format',
  STANDALONE: 'standalone',
});
/**
 * With SHORT_ABBREVIATION, the German name for Sunday is "So".
 */
export const DateTimeNameStyle = constants('flash.globalization::DateTimeNameStyle', {
  FULL: 'full',
  LONG_ABBREVIATION: 'longAbbreviation',
  SHORT_ABBREVIATION: 'shortAbbreviation',
});
/**
 * NONE for the date with SHORT for the time still writes a date in en-US: "1/1/1970, 12:00 AM".
 */
export const DateTimeStyle = constants('flash.globalization::DateTimeStyle', {
  CUSTOM: 'custom',
  LONG: 'long',
  MEDIUM: 'medium',
  SHORT: 'short',
  NONE: 'none',
});
/**
 * A successful operation leaves NO_ERROR, and a parse that finds nothing leaves
 * ERROR_CODE_UNKNOWN. Values can't be derived from the keys by a simple rule: "platformAPIFailed"
 * keeps its capitals.
 */
export const LastOperationStatus = constants('flash.globalization::LastOperationStatus', {
  NO_ERROR: 'noError',
  USING_FALLBACK_WARNING: 'usingFallbackWarning',
  USING_DEFAULT_WARNING: 'usingDefaultWarning',
  PARSE_ERROR: 'parseError',
  UNSUPPORTED_ERROR: 'unsupportedError',
  ERROR_CODE_UNKNOWN: 'errorCodeUnknown',
  PATTERN_SYNTAX_ERROR: 'patternSyntaxError',
  MEMORY_ALLOCATION_ERROR: 'memoryAllocationError',
  ILLEGAL_ARGUMENT_ERROR: 'illegalArgumentError',
  BUFFER_OVERFLOW_ERROR: 'bufferOverflowError',
  INVALID_ATTR_VALUE: 'invalidAttrValue',
  NUMBER_OVERFLOW_ERROR: 'numberOverflowError',
  INVALID_CHAR_FOUND: 'invalidCharFound',
  TRUNCATED_CHAR_FOUND: 'truncatedCharFound',
  INDEX_OUT_OF_BOUNDS_ERROR: 'indexOutOfBoundsError',
  PLATFORM_API_FAILED: 'platformAPIFailed',
  UNEXPECTED_TOKEN: 'unexpectedToken',
});
/** The digits of different scripts. Each value is the code point of the script's digit zero. */
export const NationalDigitsType = constants('flash.globalization::NationalDigitsType', {
  EUROPEAN: 0x0030,
  ARABIC_INDIC: 0x0660,
  EXTENDED_ARABIC_INDIC: 0x06f0,
  NKO: 0x07c0,
  DEVANAGARI: 0x0966,
  BENGALI: 0x09e6,
  GURMUKHI: 0x0a66,
  GUJARATI: 0x0ae6,
  ORIYA: 0x0b66,
  TAMIL: 0x0be6,
  TELUGU: 0x0c66,
  KANNADA: 0x0ce6,
  MALAYALAM: 0x0d66,
  THAI: 0x0e50,
  LAO: 0x0ed0,
  TIBETAN: 0x0f20,
  MYANMAR: 0x1040,
  MYANMAR_SHAN: 0x1090,
  KHMER: 0x17e0,
  MONGOLIAN: 0x1810,
  LIMBU: 0x1946,
  NEW_TAI_LUE: 0x19d0,
  BALINESE: 0x1b50,
  SUNDANESE: 0x1bb0,
  LEPCHA: 0x1c40,
  OL_CHIKI: 0x1c50,
  VAI: 0xa620,
  SAURASHTRA: 0xa8d0,
  KAYAH_LI: 0xa900,
  CHAM: 0xaa50,
  FULL_WIDTH: 0xff10,
  OSMANYA: 0x104a0,
});
