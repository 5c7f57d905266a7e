// The numeric constants in a film's records, each with its text. `Graphics` expects these texts for gradients and
// strokes.
import { define, type int } from '../../../../../../kernel/asc';

/**
 * Each row pairs the number with its text; the key becomes the name of the constant.
 */
type Entries = Record<string, readonly [value: int, text: string]>;
type Enumeration<T> = { readonly [K in keyof T]: int } & { toString(value?: int): string };

/**
 * Builds a class at run time whose static properties are the numbers. Its `toString` closes over
 * `texts` and returns `otherwise` for a number without a row, and also when it is called without
 * an argument.
 */
function enumeration<T extends Entries>(name: string, entries: T, otherwise = 'unknown'): Enumeration<T> {
  const qualified = `flash.__native.format.swf.data.consts::${name}`;
  // The rows already have the [key, value] shape that the Map constructor takes. If two rows had
  // the same number, the later text would win.
  const texts = new Map<int | undefined, string>(Object.values(entries));
  const c = class {
    static toString(value?: int): string {
      return texts.get(value) ?? otherwise;
    }
  };
  // Properties defined this way are read-only unless `writable` is set, so the constants can't be
  // reassigned.
  for (const [key, [value]] of Object.entries(entries)) Object.defineProperty(c, key, { value, enumerable: true });
  // A class's own `name` is not writable, so a plain assignment would throw; redefining it is
  // allowed.
  Object.defineProperty(c, 'name', { value: name });
  define(c, qualified, {
    plain: true,
    // The list of constants is derived from `entries`, so a new row needs no second edit here.
    record: () => ({
      t: 'class',
      n: qualified,
      bs: ['Object'],
      tr: { v: Object.keys(entries).map((n) => ({ n, b: qualified, a: 'readonly', t: 'int' })) },
    }),
  });
  return c as unknown as Enumeration<T>;
}

export const GradientSpreadMode = enumeration('GradientSpreadMode', {
  PAD: [0, 'pad'],
  REFLECT: [1, 'reflect'],
  REPEAT: [2, 'repeat'],
});
/**
 * Anything but 1 gives 'rgb', so 3 reads the same as NORMAL.
 */
export const GradientInterpolationMode = enumeration(
  'GradientInterpolationMode',
  { NORMAL: [0, 'rgb'], LINEAR: [1, 'linearRGB'] },
  'rgb',
);
export const LineCapsStyle = enumeration('LineCapsStyle', {
  ROUND: [0, 'round'],
  NO: [1, 'none'],
  SQUARE: [2, 'square'],
});
/**
 * The fallback is the string 'null', not the value null.
 */
export const LineJointStyle = enumeration(
  'LineJointStyle',
  { ROUND: [0, 'round'], BEVEL: [1, 'bevel'], MITER: [2, 'miter'] },
  'null',
);

export const BitmapFormat = enumeration('BitmapFormat', {
  BIT_8: [3, '8 BPP'],
  BIT_15: [4, '15 BPP'],
  BIT_24: [5, '24 BPP'],
});
export const BitmapType = enumeration('BitmapType', { JPEG: [1, 'JPEG'], GIF89A: [2, 'GIF89a'], PNG: [3, 'PNG'] });
export const CSMTableHint = enumeration('CSMTableHint', {
  THIN: [0, 'thin'],
  MEDIUM: [1, 'medium'],
  THICK: [2, 'thick'],
});

/**
 * 7 to 10 have no row: 8 gives 'unknown', while 11 gives 'Speex'.
 */
export const SoundCompression = enumeration('SoundCompression', {
  UNCOMPRESSED_NATIVE_ENDIAN: [0, 'Uncompressed Native Endian'],
  ADPCM: [1, 'ADPCM'],
  MP3: [2, 'MP3'],
  UNCOMPRESSED_LITTLE_ENDIAN: [3, 'Uncompressed Little Endian'],
  NELLYMOSER_16_KHZ: [4, 'Nellymoser 16kHz'],
  NELLYMOSER_8_KHZ: [5, 'Nellymoser 8kHz'],
  NELLYMOSER: [6, 'Nellymoser'],
  SPEEX: [11, 'Speex'],
});
/**
 * Indexed by the numbers of `SoundRate`, so the order must match its rows: 2 gives 22050.
 */
const HERTZ = [5512, 11025, 22050, 44100];
/**
 * `Object.assign` adds `toNumber` to the class itself and returns that class, so `toString` and
 * the constants stay available. Numbers outside 0 to 3 give 44100.
 */
export const SoundRate = Object.assign(
  enumeration('SoundRate', {
    KHZ_5: [0, '5.5kHz'],
    KHZ_11: [1, '11kHz'],
    KHZ_22: [2, '22kHz'],
    KHZ_44: [3, '44kHz'],
  }),
  { toNumber: (value: int): number => HERTZ[value] ?? 44100 },
);
export const SoundSize = enumeration('SoundSize', { BIT_8: [0, '8bit'], BIT_16: [1, '16bit'] });
export const SoundType = enumeration('SoundType', { MONO: [0, 'mono'], STEREO: [1, 'stereo'] });

export const VideoCodecID = enumeration('VideoCodecID', {
  H263: [2, 'H.263'],
  SCREEN: [3, 'Screen Video'],
  VP6: [4, 'VP6'],
  VP6ALPHA: [5, 'VP6 With Alpha'],
  SCREENV2: [6, 'Screen Video V2'],
});
/**
 * From LEVEL1 on, the number is one above the level: 3 gives 'level 2'.
 */
export const VideoDeblockingType = enumeration('VideoDeblockingType', {
  VIDEOPACKET: [0, 'videopacket'],
  OFF: [1, 'off'],
  LEVEL1: [2, 'level 1'],
  LEVEL2: [3, 'level 2'],
  LEVEL3: [4, 'level 3'],
  LEVEL4: [5, 'level 4'],
});

export const ActionValueType = enumeration('ActionValueType', {
  STRING: [0, 'string'],
  FLOAT: [1, 'float'],
  NULL: [2, 'null'],
  UNDEFINED: [3, 'undefined'],
  REGISTER: [4, 'register'],
  BOOLEAN: [5, 'boolean'],
  DOUBLE: [6, 'double'],
  INTEGER: [7, 'integer'],
  CONSTANT_8: [8, 'constant8'],
  CONSTANT_16: [9, 'constant16'],
});
