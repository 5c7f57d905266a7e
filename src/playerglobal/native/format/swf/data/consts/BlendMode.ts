import { BlendMode as numbers } from '../../../../../../contracts/context2d';
import { define, type int } from '../../../../../../kernel/asc';

// by number; 20 has no public name
const NAMES = [
  'normal',
  'normal',
  'layer',
  'multiply',
  'screen',
  'lighten',
  'darken',
  'difference',
  'add',
  'subtract',
  'invert',
  'alpha',
  'erase',
  'overlay',
  'hardlight',
  'shader',
  'disabled',
  'intersectInterchange',
  'alphaRgb',
  'eraseRgb',
  undefined,
  'xor',
];

class BlendModes {
  /** Public name to number: "normal" gives 1. */
  static readonly AMF: { readonly [name: string]: int | undefined } = Object.create(null);
  /** Number to public name. */
  static readonly PUBLIC: readonly (string | undefined)[] = NAMES;
  static toString(value?: int): string {
    return BlendModes.PUBLIC[value ?? -1] ?? 'unknown';
  }
  static {
    NAMES.forEach((name, value) => {
      if (name) Object.assign(BlendModes.AMF, { [name]: value });
    });
    define(this, 'flash.__native.format.swf.data.consts::BlendMode', { plain: true });
  }
}
/** Blend modes as the engine counts them; 0 to 14 are the bytes of the film. */
export const BlendMode = Object.assign(BlendModes, numbers);
