import { define, type int } from '../../../../../../kernel/asc';

const READS_TARGET = true;
/**
 * A row for each mode: its number, which is what counts inside, and its public name. 0 to 14 are the bytes of the film. Those that read
 * the target while they draw need a frame drawn into the back buffer first, and a program in `renderer/programs.ts`; factors for
 * the others stand in `renderer/blendFactors.ts`.
 */
const MODES = {
  NORMAL_0: [0, 'normal'], // read as 1
  NORMAL_1: [1, 'normal'],
  LAYER: [2, 'layer'],
  MULTIPLY: [3, 'multiply', READS_TARGET],
  SCREEN: [4, 'screen'],
  LIGHTEN: [5, 'lighten', READS_TARGET],
  DARKEN: [6, 'darken', READS_TARGET],
  DIFFERENCE: [7, 'difference', READS_TARGET],
  ADD: [8, 'add'],
  SUBTRACT: [9, 'subtract'],
  INVERT: [10, 'invert', READS_TARGET],
  ALPHA: [11, 'alpha'], // inside a layer only, as ERASE
  ERASE: [12, 'erase'],
  OVERLAY: [13, 'overlay', READS_TARGET],
  HARDLIGHT: [14, 'hardlight', READS_TARGET],
  SHADER: [15, 'shader', READS_TARGET], // with a program of one's own
  DISABLED: [16, 'disabled'], // the source replaces the target
  INTERSECT_INTERCHANGE: [17, 'intersectInterchange'], // alpha blends with the same factors as colour: inner shadows need the source's
  ALPHA_RGB: [18, 'alphaRgb'], // ALPHA and ERASE on opaque targets
  ERASE_RGB: [19, 'eraseRgb'],
  INTERSECT: [20, undefined],
  XOR: [21, 'xor'],
} as const satisfies Record<string, readonly [int, string | undefined, boolean?]>;
const rows = Object.values(MODES);

class BlendModes {
  /** Public name to number: "normal" gives 1. */
  static readonly AMF: { readonly [name: string]: int | undefined } = Object.create(null);
  /** Number to public name. */
  static readonly PUBLIC: readonly (string | undefined)[] = rows.map(([, name]) => name);
  static toString(value?: int): string {
    return BlendModes.PUBLIC[value ?? -1] ?? 'unknown';
  }
  static readsTarget(value: int): boolean {
    return rows[value]?.[2] ?? false;
  }
  static {
    for (const [value, name] of rows) if (name) Object.assign(BlendModes.AMF, { [name]: value });
    define(this, 'flash.__native.format.swf.data.consts::BlendMode', { plain: true });
  }
}
type Numbers = { readonly [Mode in keyof typeof MODES]: (typeof MODES)[Mode][0] };
const numbers = Object.fromEntries(Object.entries(MODES).map(([mode, [value]]) => [mode, value])) as Numbers;
export const BlendMode = Object.assign(BlendModes, numbers);
