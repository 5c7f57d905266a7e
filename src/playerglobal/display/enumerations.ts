// The values that drawings and bitmaps take as texts, and the commands of paths.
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
