import { define } from '../../kernel/asc';
import { Sound } from '../../playerglobal/flash';

/**
 * A short silent sound. Phones allow a game to play sounds only after a first one, so this one is played at the start.
 */
export class fix_sound_fix extends Sound {
  static {
    define(this, 'fix_sound_fix');
  }
}
