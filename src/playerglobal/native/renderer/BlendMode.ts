import { define, type int } from '../../../kernel/asc';
import { WContext3DBlendEquation, WContext3DBlendFactor } from '../renderer3D/enumerations';

type Factor = WContext3DBlendFactor | null;
type Equation = WContext3DBlendEquation | null;
/** The factors apply to premultiplied colours. If the last three are null, alpha is blended like the colour. */
type BlendFactors = readonly [
  source: Factor,
  destination: Factor,
  equation: Equation,
  sourceAlpha: Factor,
  destinationAlpha: Factor,
  equationAlpha: Equation,
];

const {
  ONE,
  ZERO,
  SOURCE_ALPHA,
  ONE_MINUS_SOURCE_ALPHA,
  DESTINATION_ALPHA,
  ONE_MINUS_DESTINATION_ALPHA,
  ONE_MINUS_DESTINATION_COLOR,
} = WContext3DBlendFactor;
const { ADD, REVERSE_SUBTRACT } = WContext3DBlendEquation;
const same = (source: Factor, destination: Factor): BlendFactors => [source, destination, ADD, null, null, null];
const NORMAL = same(ONE, ONE_MINUS_SOURCE_ALPHA);

/**
 * Each blend mode with its number, its public name (null: only filters use it), and how it computes colours. Films store
 * the numbers 0 to 14. GPUs blend with factors. Modes that these can't express have a formula in GLSL: `d` is the colour
 * of the target, `s` that of the picture, and neither is premultiplied. Where the target is transparent, `s` is drawn.
 */
const MODES = {
  NORMAL_0: [0, 'normal', NORMAL], // stored by some films; treated as NORMAL_1
  NORMAL_1: [1, 'normal', NORMAL],
  LAYER: [2, 'layer', NORMAL],
  MULTIPLY: [3, 'multiply', 'd * s'],
  SCREEN: [4, 'screen', [ONE_MINUS_DESTINATION_COLOR, ONE, ADD, ONE, ONE_MINUS_SOURCE_ALPHA, ADD]],
  LIGHTEN: [5, 'lighten', 'max(d, s)'],
  DARKEN: [6, 'darken', 'min(d, s)'],
  DIFFERENCE: [7, 'difference', 'abs(d - s)'],
  ADD: [8, 'add', same(ONE, ONE)],
  SUBTRACT: [9, 'subtract', [ONE, ONE, REVERSE_SUBTRACT, ONE, ONE, ADD]],
  INVERT: [10, 'invert', 's = vec3(1.), 1. - d'], // ignores the colours of the picture
  ALPHA: [11, 'alpha', same(ZERO, SOURCE_ALPHA)], // only works on children of an object with the blend mode LAYER
  ERASE: [12, 'erase', same(ZERO, ONE_MINUS_SOURCE_ALPHA)], // only works on children of an object with LAYER
  OVERLAY: [13, 'overlay', 'hardLight(s, d)'],
  HARDLIGHT: [14, 'hardlight', 'hardLight(d, s)'],
  SHADER: [15, 'shader', 's'], // a custom program replaces the formula
  DISABLED: [16, 'disabled', [null, null, null, null, null, null]], // the source replaces the target
  // the target over the source, clipped to the shape of the source
  INTERSECT_INTERCHANGE: [17, 'intersectInterchange', same(ONE_MINUS_DESTINATION_ALPHA, SOURCE_ALPHA)],
  // these two replace ALPHA and ERASE on opaque bitmaps: they leave the alpha of the bitmap unchanged
  ALPHA_RGB: [18, 'alphaRgb', [ZERO, SOURCE_ALPHA, ADD, ONE, ONE, ADD]],
  ERASE_RGB: [19, 'eraseRgb', [ZERO, ONE_MINUS_SOURCE_ALPHA, ADD, ONE, ONE, ADD]],
  INTERSECT: [20, null, same(DESTINATION_ALPHA, SOURCE_ALPHA)],
  XOR: [21, 'xor', same(ONE_MINUS_DESTINATION_ALPHA, ONE_MINUS_SOURCE_ALPHA)],
} satisfies Record<string, readonly [value: int, name: string | null, colors: BlendFactors | string]>;

const factors = new Map<int, BlendFactors>();
/** The formulas of the modes that have one, by number. */
export const blendFormulas = new Map<int, string>();
/** Returns the factors of a blend mode. Modes with a formula, and unknown ones, use those of the normal mode. */
export const blendFactors = (mode: int): BlendFactors => factors.get(mode) ?? NORMAL;
/** Returns true if drawing with the blend mode needs a copy of the target's pixels. */
export const readsTarget = (mode: int): boolean => blendFormulas.has(mode);

class BlendModes {
  /** Numbers by public name, such as 1 for "normal". The table has nothing to do with the AMF format. */
  static readonly AMF: { [name: string]: int | undefined } = Object.create(null);
  /** The names for `DisplayObject.blendMode`, by number. */
  static readonly PUBLIC: (string | undefined)[] = [];
  static toString(value?: int): string {
    return BlendModes.PUBLIC[value ?? -1] ?? 'unknown';
  }
  /** Returns true for the modes that only work on children of an object with the blend mode LAYER. */
  static requiresLayer(value: int): boolean {
    return value === BlendMode.ALPHA || value === BlendMode.ERASE;
  }
  static {
    define(this, 'flash.__native.format.swf.data.consts::BlendMode', { plain: true });
  }
}
type Numbers = { readonly [Mode in keyof typeof MODES]: int };
export const BlendMode = BlendModes as typeof BlendModes & Numbers;

for (const [mode, [value, name, colors]] of Object.entries(MODES)) {
  Object.assign(BlendMode, { [mode]: value });
  if (name) {
    BlendMode.AMF[name] = value;
    BlendMode.PUBLIC[value] = name;
  }
  if (typeof colors === 'string') blendFormulas.set(value, colors);
  else factors.set(value, colors);
}
