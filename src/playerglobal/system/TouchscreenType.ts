import { define } from '../../kernel/asc';

export class TouchscreenType {
  static readonly FINGER = 'finger';
  static readonly STYLUS = 'stylus';
  static readonly NONE = 'none';
  static {
    define(this, 'flash.system::TouchscreenType', { final: true });
  }
}
