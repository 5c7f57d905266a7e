import { define } from '../../kernel/asc';

export class BitmapFilterQuality {
  static readonly LOW = 1;
  static readonly MEDIUM = 2;
  static readonly HIGH = 3;
  static {
    define(this, 'flash.filters::BitmapFilterQuality', { final: true });
  }
}

export class BitmapFilterType {
  static readonly FULL = 'full';
  static readonly INNER = 'inner';
  static readonly OUTER = 'outer';
  static {
    define(this, 'flash.filters::BitmapFilterType', { final: true });
  }
}

export class DisplacementMapFilterMode {
  static readonly CLAMP = 'clamp';
  static readonly COLOR = 'color';
  static readonly IGNORE = 'ignore';
  static readonly WRAP = 'wrap';
  static {
    define(this, 'flash.filters::DisplacementMapFilterMode', { final: true });
  }
}
