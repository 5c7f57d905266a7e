import { define } from '../../kernel/asc';
import { Sound } from '../../playerglobal/flash';

/** A moment of silence. */
export class fix_sound_fix extends Sound {
  static {
    define(this, 'fix_sound_fix');
  }
}
