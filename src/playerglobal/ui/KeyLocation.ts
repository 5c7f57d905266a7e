import { define } from '../../kernel/asc';

export class KeyLocation {
  static readonly STANDARD = 0;
  static readonly LEFT = 1;
  static readonly RIGHT = 2;
  static readonly NUM_PAD = 3;
  static readonly D_PAD = 4;
  static {
    define(this, 'flash.ui::KeyLocation', { final: true });
  }
}
