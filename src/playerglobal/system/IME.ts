// Input methods, such as those for Japanese. The browser controls them, so programs can't.
import { as, define, toNumber } from '../../kernel/asc';
import { addUnbacked, constants } from '../native/utils/surface';

export const IMEConversionMode = constants('flash.system::IMEConversionMode', {
  ALPHANUMERIC_FULL: 'ALPHANUMERIC_FULL',
  ALPHANUMERIC_HALF: 'ALPHANUMERIC_HALF',
  CHINESE: 'CHINESE',
  JAPANESE_HIRAGANA: 'JAPANESE_HIRAGANA',
  JAPANESE_KATAKANA_FULL: 'JAPANESE_KATAKANA_FULL',
  JAPANESE_KATAKANA_HALF: 'JAPANESE_KATAKANA_HALF',
  KOREAN: 'KOREAN',
  UNKNOWN: 'UNKNOWN',
});
/**
 * Accepts calls and assignments from programs without passing them on to an input method.
 */
export class IME {
  /**
   * This and `conversionMode` are plain fields: they keep what a program assigns, but nothing in
   * this class reads them.
   */
  static enabled = false;
  static conversionMode: string | null = null;
  static {
    // The list after a method's name has one conversion for each argument, so
    // `compositionSelectionChanged` has two.
    addUnbacked(this, {
      fixed: { isSupported: false },
      idle: {
        compositionAbandoned: [],
        compositionSelectionChanged: [toNumber, toNumber],
        doConversion: [],
        setCompositionString: [(text) => as(text, String)],
      },
    });
    define(this, 'flash.system::IME', { final: true });
  }
}
