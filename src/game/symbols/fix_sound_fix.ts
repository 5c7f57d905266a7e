import { define } from '../../kernel/asc';
import { Sound } from '../../playerglobal/flash';

/**
 * A short silent sound. Phones allow sounds only after a first one was played, so the game plays this one when it
 * starts.
 */
export class fix_sound_fix extends Sound {
  static {
    define(this, 'fix_sound_fix');
  }
}
