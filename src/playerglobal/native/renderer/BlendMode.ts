import { define, type int } from '../../../kernel/asc';

/**
 * The number and the public name of each blend mode. Films store the numbers 0 to 14. `renderer/blending.ts` defines how
 * the modes compute colours.
 */
const MODES = {
  NORMAL_0: [0, 'normal'], // stored by some films; treated as NORMAL_1
  NORMAL_1: [1, 'normal'],
  LAYER: [2, 'layer'],
  MULTIPLY: [3, 'multiply'],
  SCREEN: [4, 'screen'],
  LIGHTEN: [5, 'lighten'],
  DARKEN: [6, 'darken'],
  DIFFERENCE: [7, 'difference'],
  ADD: [8, 'add'],
  SUBTRACT: [9, 'subtract'],
  INVERT: [10, 'invert'],
  ALPHA: [11, 'alpha'], // only works on children of an object with the blend mode LAYER
  ERASE: [12, 'erase'], // only works on children of an object with the blend mode LAYER
  OVERLAY: [13, 'overlay'],
  HARDLIGHT: [14, 'hardlight'],
  SHADER: [15, 'shader'], // uses a custom shader program
  DISABLED: [16, 'disabled'], // no blending: the source replaces the target
  INTERSECT_INTERCHANGE: [17, 'intersectInterchange'], // the target over the source, clipped to the shape of the source
  ALPHA_RGB: [18, 'alphaRgb'], // replaces ALPHA on opaque bitmaps: leaves their alpha unchanged
  ERASE_RGB: [19, 'eraseRgb'], // replaces ERASE on opaque bitmaps: leaves their alpha unchanged
  INTERSECT: [20, undefined],
  XOR: [21, 'xor'],
} as const satisfies Record<string, readonly [int, string | undefined]>;
const rows = Object.values(MODES);

class BlendModes {
  /** Numbers by public name, such as 1 for "normal". The table has nothing to do with the AMF format. */
  static readonly AMF: { readonly [name: string]: int | undefined } = Object.create(null);
  /** The names for `DisplayObject.blendMode`, by number. Undefined for the mode that only filters use. */
  static readonly PUBLIC: readonly (string | undefined)[] = rows.map(([, name]) => name);
  static toString(value?: int): string {
    return BlendModes.PUBLIC[value ?? -1] ?? 'unknown';
  }
  /** Returns true for the modes that only work on children of an object with the blend mode LAYER. */
  static requiresLayer(value: int): boolean {
    return value === MODES.ALPHA[0] || value === MODES.ERASE[0];
  }
  static {
    for (const [value, name] of rows) if (name) Object.assign(BlendModes.AMF, { [name]: value });
    define(this, 'flash.__native.format.swf.data.consts::BlendMode', { plain: true });
  }
}
type Numbers = { readonly [Mode in keyof typeof MODES]: (typeof MODES)[Mode][0] };
const numbers = Object.fromEntries(Object.entries(MODES).map(([mode, [value]]) => [mode, value])) as Numbers;
export const BlendMode = Object.assign(BlendModes, numbers);
