// The values that display objects, drawings and bitmaps take, apart from those of the stage.
import { define } from '../../kernel/asc';

export class GraphicsPathCommand {
  static readonly NO_OP = 0;
  static readonly MOVE_TO = 1;
  static readonly LINE_TO = 2;
  static readonly CURVE_TO = 3;
  static readonly WIDE_MOVE_TO = 4;
  static readonly WIDE_LINE_TO = 5;
  static readonly CUBIC_CURVE_TO = 6;
  static {
    define(this, 'flash.display::GraphicsPathCommand', { final: true });
  }
}

export class GraphicsPathWinding {
  static readonly EVEN_ODD = 'evenOdd';
  static readonly NON_ZERO = 'nonZero';
  static {
    define(this, 'flash.display::GraphicsPathWinding', { final: true });
  }
}

export class GradientType {
  static readonly LINEAR = 'linear';
  static readonly RADIAL = 'radial';
  static {
    define(this, 'flash.display::GradientType', { final: true });
  }
}

export class SpreadMethod {
  static readonly PAD = 'pad';
  static readonly REFLECT = 'reflect';
  static readonly REPEAT = 'repeat';
  static {
    define(this, 'flash.display::SpreadMethod', { final: true });
  }
}

export class InterpolationMethod {
  static readonly RGB = 'rgb';
  static readonly LINEAR_RGB = 'linearRGB';
  static {
    define(this, 'flash.display::InterpolationMethod', { final: true });
  }
}

export class JointStyle {
  static readonly ROUND = 'round';
  static readonly BEVEL = 'bevel';
  static readonly MITER = 'miter';
  static {
    define(this, 'flash.display::JointStyle', { final: true });
  }
}

export class LineScaleMode {
  static readonly NORMAL = 'normal';
  static readonly VERTICAL = 'vertical';
  static readonly HORIZONTAL = 'horizontal';
  static readonly NONE = 'none';
  static {
    define(this, 'flash.display::LineScaleMode', { final: true });
  }
}

export class RenderingMode {
  static readonly AUTO = 'auto';
  static readonly SPEED = 'speed';
  static readonly QUALITY = 'quality';
  static {
    define(this, 'flash.display::RenderingMode', { final: true });
  }
}

export class PixelSnapping {
  static readonly ALWAYS = 'always';
  static readonly AUTO = 'auto';
  static readonly NEVER = 'never';
  static {
    define(this, 'flash.display::PixelSnapping', { final: true });
  }
}

export class ActionScriptVersion {
  static readonly ACTIONSCRIPT2 = 2;
  static readonly ACTIONSCRIPT3 = 3;
  static {
    define(this, 'flash.display::ActionScriptVersion', { final: true });
  }
}

export class BitmapDataChannel {
  static readonly ALPHA = 8;
  static readonly BLUE = 4;
  static readonly GREEN = 2;
  static readonly RED = 1;
  static {
    define(this, 'flash.display::BitmapDataChannel', { final: true });
  }
}

export class BitmapEncodingColorSpace {
  static readonly COLORSPACE_4_2_0 = '4:2:0';
  static readonly COLORSPACE_4_2_2 = '4:2:2';
  static readonly COLORSPACE_4_4_4 = '4:4:4';
  static readonly COLORSPACE_AUTO = 'auto';
  static {
    define(this, 'flash.display::BitmapEncodingColorSpace', { final: true });
  }
}

export class BlendMode {
  static readonly NORMAL = 'normal';
  static readonly LAYER = 'layer';
  static readonly MULTIPLY = 'multiply';
  static readonly SCREEN = 'screen';
  static readonly LIGHTEN = 'lighten';
  static readonly DARKEN = 'darken';
  static readonly ADD = 'add';
  static readonly SUBTRACT = 'subtract';
  static readonly DIFFERENCE = 'difference';
  static readonly INVERT = 'invert';
  static readonly OVERLAY = 'overlay';
  static readonly HARDLIGHT = 'hardlight';
  static readonly ALPHA = 'alpha';
  static readonly ERASE = 'erase';
  static readonly SHADER = 'shader';
  static readonly DISABLED = 'disabled';
  static readonly INTERSECT_INTERCHANGE = 'intersectInterchange';
  static readonly ALPHA_RGB = 'alphaRgb';
  static readonly ERASE_RGB = 'eraseRgb';
  static readonly XOR = 'xor';
  static {
    define(this, 'flash.display::BlendMode', { final: true });
  }
}

export class CapsStyle {
  static readonly ROUND = 'round';
  static readonly NONE = 'none';
  static readonly SQUARE = 'square';
  static {
    define(this, 'flash.display::CapsStyle', { final: true });
  }
}

export class ColorCorrection {
  static readonly DEFAULT = 'default';
  static readonly ON = 'on';
  static readonly OFF = 'off';
  static {
    define(this, 'flash.display::ColorCorrection', { final: true });
  }
}

export class ColorCorrectionSupport {
  static readonly UNSUPPORTED = 'unsupported';
  static readonly DEFAULT_ON = 'defaultOn';
  static readonly DEFAULT_OFF = 'defaultOff';
  static {
    define(this, 'flash.display::ColorCorrectionSupport', { final: true });
  }
}

export class FocusDirection {
  static readonly TOP = 'top';
  static readonly BOTTOM = 'bottom';
  static readonly NONE = 'none';
  static {
    define(this, 'flash.display::FocusDirection', { final: true });
  }
}

export class SWFVersion {
  static readonly FLASH1 = 1;
  static readonly FLASH2 = 2;
  static readonly FLASH3 = 3;
  static readonly FLASH4 = 4;
  static readonly FLASH5 = 5;
  static readonly FLASH6 = 6;
  static readonly FLASH7 = 7;
  static readonly FLASH8 = 8;
  static readonly FLASH9 = 9;
  static readonly FLASH10 = 10;
  static readonly FLASH11 = 11;
  static readonly FLASH12 = 12;
  static {
    define(this, 'flash.display::SWFVersion', { final: true });
  }
}

export class TriangleCulling {
  static readonly NONE = 'none';
  static readonly POSITIVE = 'positive';
  static readonly NEGATIVE = 'negative';
  static {
    define(this, 'flash.display::TriangleCulling', { final: true });
  }
}
