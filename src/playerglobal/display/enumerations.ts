// Constants for the properties of display objects, drawings and bitmaps.

import { constants } from '../native/utils/surface';

/**
 * The number decides how many coordinates `writePath` takes from the data: two for MOVE_TO and
 * LINE_TO, four for CURVE_TO and six for CUBIC_CURVE_TO. The wide forms skip two numbers and read
 * the next two, so they use up four like a curve. NO_OP takes none. Example: commands [1, 5] with
 * data [10, 20, 0, 0, 30, 40] draw a line from (10, 20) to (30, 40).
 */
export const GraphicsPathCommand = constants('flash.display::GraphicsPathCommand', {
  NO_OP: 0,
  MOVE_TO: 1,
  LINE_TO: 2,
  CURVE_TO: 3,
  WIDE_MOVE_TO: 4,
  WIDE_LINE_TO: 5,
  CUBIC_CURVE_TO: 6,
});

/**
 * The rules differ where outlines overlap: of two nested squares drawn in the same direction,
 * "evenOdd" leaves the inner one empty and "nonZero" fills it.
 */
export const GraphicsPathWinding = constants('flash.display::GraphicsPathWinding', {
  EVEN_ODD: 'evenOdd',
  NON_ZERO: 'nonZero',
});

/**
 * `gradientPaint` uses LINEAR for a fill whose type is null, and likewise PAD and RGB from the two
 * enumerations below.
 */
export const GradientType = constants('flash.display::GradientType', {
  LINEAR: 'linear',
  RADIAL: 'radial',
});

export const SpreadMethod = constants('flash.display::SpreadMethod', {
  PAD: 'pad',
  REFLECT: 'reflect',
  REPEAT: 'repeat',
});

export const InterpolationMethod = constants('flash.display::InterpolationMethod', {
  RGB: 'rgb',
  LINEAR_RGB: 'linearRGB',
});

/**
 * These strings are also the values of `lineJoin` in a 2D canvas.
 */
export const JointStyle = constants('flash.display::JointStyle', {
  ROUND: 'round',
  BEVEL: 'bevel',
  MITER: 'miter',
});

export const LineScaleMode = constants('flash.display::LineScaleMode', {
  NORMAL: 'normal',
  VERTICAL: 'vertical',
  HORIZONTAL: 'horizontal',
  NONE: 'none',
});

export const RenderingMode = constants('flash.display::RenderingMode', {
  AUTO: 'auto',
  SPEED: 'speed',
  QUALITY: 'quality',
});

export const PixelSnapping = constants('flash.display::PixelSnapping', {
  ALWAYS: 'always',
  AUTO: 'auto',
  NEVER: 'never',
});

export const ActionScriptVersion = constants('flash.display::ActionScriptVersion', {
  ACTIONSCRIPT2: 2,
  ACTIONSCRIPT3: 3,
});

/**
 * Each channel is a separate bit, so that channels can be combined with `|`: RED | BLUE is 5. The
 * lowest bit is red, whereas in a colour written as 0xRRGGBB the lowest byte is blue.
 */
export const BitmapDataChannel = constants('flash.display::BitmapDataChannel', {
  ALPHA: 8,
  BLUE: 4,
  GREEN: 2,
  RED: 1,
});

export const BitmapEncodingColorSpace = constants('flash.display::BitmapEncodingColorSpace', {
  COLORSPACE_4_2_0: '4:2:0',
  COLORSPACE_4_2_2: '4:2:2',
  COLORSPACE_4_4_4: '4:4:4',
  COLORSPACE_AUTO: 'auto',
});

export const BlendMode = constants('flash.display::BlendMode', {
  NORMAL: 'normal',
  LAYER: 'layer',
  MULTIPLY: 'multiply',
  SCREEN: 'screen',
  LIGHTEN: 'lighten',
  DARKEN: 'darken',
  ADD: 'add',
  SUBTRACT: 'subtract',
  DIFFERENCE: 'difference',
  INVERT: 'invert',
  OVERLAY: 'overlay',
  HARDLIGHT: 'hardlight',
  ALPHA: 'alpha',
  ERASE: 'erase',
  SHADER: 'shader',
  DISABLED: 'disabled',
  INTERSECT_INTERCHANGE: 'intersectInterchange',
  ALPHA_RGB: 'alphaRgb',
  ERASE_RGB: 'eraseRgb',
  XOR: 'xor',
});

/**
 * Unlike "round" and "square", "none" isn't a value of `lineCap` in a 2D canvas, where the same
 * cap is called "butt".
 */
export const CapsStyle = constants('flash.display::CapsStyle', {
  ROUND: 'round',
  NONE: 'none',
  SQUARE: 'square',
});

export const ColorCorrection = constants('flash.display::ColorCorrection', {
  DEFAULT: 'default',
  ON: 'on',
  OFF: 'off',
});

export const ColorCorrectionSupport = constants('flash.display::ColorCorrectionSupport', {
  UNSUPPORTED: 'unsupported',
  DEFAULT_ON: 'defaultOn',
  DEFAULT_OFF: 'defaultOff',
});

export const FocusDirection = constants('flash.display::FocusDirection', {
  TOP: 'top',
  BOTTOM: 'bottom',
  NONE: 'none',
});

/**
 * The values are numbers, not strings, so versions can be compared by size: FLASH9 < FLASH10
 * holds, while "9" < "10" wouldn't.
 */
export const SWFVersion = constants('flash.display::SWFVersion', {
  FLASH1: 1,
  FLASH2: 2,
  FLASH3: 3,
  FLASH4: 4,
  FLASH5: 5,
  FLASH6: 6,
  FLASH7: 7,
  FLASH8: 8,
  FLASH9: 9,
  FLASH10: 10,
  FLASH11: 11,
  FLASH12: 12,
});

export const TriangleCulling = constants('flash.display::TriangleCulling', {
  NONE: 'none',
  POSITIVE: 'positive',
  NEGATIVE: 'negative',
});

/**
 * The digit is the number of components: "float3" has three. A matrix has the product of both
 * digits, so "matrix3x3" has nine.
 */
export const ShaderParameterType = constants('flash.display::ShaderParameterType', {
  FLOAT: 'float',
  FLOAT2: 'float2',
  FLOAT3: 'float3',
  FLOAT4: 'float4',
  INT: 'int',
  INT2: 'int2',
  INT3: 'int3',
  INT4: 'int4',
  BOOL: 'bool',
  BOOL2: 'bool2',
  BOOL3: 'bool3',
  BOOL4: 'bool4',
  MATRIX2X2: 'matrix2x2',
  MATRIX3X3: 'matrix3x3',
  MATRIX4X4: 'matrix4x4',
});

export const ShaderPrecision = constants('flash.display::ShaderPrecision', { FULL: 'full', FAST: 'fast' });
