import { define } from '../../kernel/asc';

export class KeyboardType {
  static readonly ALPHANUMERIC = 'alphanumeric';
  static readonly KEYPAD = 'keypad';
  static readonly NONE = 'none';
  static {
    define(this, 'flash.ui::KeyboardType', { final: true });
  }
}
