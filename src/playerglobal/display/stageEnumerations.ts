// The values that the stage's settings take.
import { define } from '../../kernel/asc';

export class StageAlign {
  static readonly TOP = 'T';
  static readonly LEFT = 'L';
  static readonly BOTTOM = 'B';
  static readonly RIGHT = 'R';
  static readonly TOP_LEFT = 'TL';
  static readonly TOP_RIGHT = 'TR';
  static readonly BOTTOM_LEFT = 'BL';
  static readonly BOTTOM_RIGHT = 'BR';
  static {
    define(this, 'flash.display::StageAlign', { final: true });
  }
}

export class StageAspectRatio {
  static readonly PORTRAIT = 'portrait';
  static readonly LANDSCAPE = 'landscape';
  static readonly ANY = 'any';
  static {
    define(this, 'flash.display::StageAspectRatio', { final: true });
  }
}

/** How many drawings go to the GPU in one call. */
export class StageBatch {
  static readonly DISABLE = 'disable';
  static readonly LOW = 'low';
  static readonly MEDIUM = 'medium';
  static readonly HIGH = 'high';
  static readonly BEST = 'best';
  static {
    define(this, 'flash.display::StageBatch', { final: true });
  }
}

/** Whether the page scrolls by input over the stage. */
export class StageBrowserScroll {
  static readonly NORMAL = 'normal';
  static readonly INTERACTIVE_ONLY = 'interactiveOnly';
  static readonly DISABLED = 'disabled';
  static {
    define(this, 'flash.display::StageBrowserScroll', { final: true });
  }
}

export class StageDisplayState {
  static readonly FULL_SCREEN = 'fullScreen';
  static readonly FULL_SCREEN_INTERACTIVE = 'fullScreenInteractive';
  static readonly NORMAL = 'normal';
  static {
    define(this, 'flash.display::StageDisplayState', { final: true });
  }
}

export class StageOrientation {
  static readonly LANDSCAPE = 'landscape';
  static readonly PORTRAIT = 'portrait';
  static {
    define(this, 'flash.display::StageOrientation', { final: true });
  }
}

export class StageQuality {
  static readonly LOW = 'low';
  static readonly MEDIUM = 'medium';
  static readonly HIGH = 'high';
  static readonly BEST = 'best';
  static readonly HIGH_8X8 = '8x8';
  static readonly HIGH_8X8_LINEAR = '8x8linear';
  static readonly HIGH_16X16 = '16x16';
  static readonly HIGH_16X16_LINEAR = '16x16linear';
  static {
    define(this, 'flash.display::StageQuality', { final: true });
  }
}

export class StageScaleMode {
  static readonly SHOW_ALL = 'showAll';
  static readonly EXACT_FIT = 'exactFit';
  static readonly NO_BORDER = 'noBorder';
  static readonly NO_SCALE = 'noScale';
  /** A stage pixel is a CSS pixel. */
  static readonly AUTO_SCALE = 'autoScale';
  static {
    define(this, 'flash.display::StageScaleMode', { final: true });
  }
}
