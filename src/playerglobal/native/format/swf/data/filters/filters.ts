// The eight types of filters that a film can store.
import { define, type uint } from '../../../../../../kernel/asc';
import { FIXED, FIXED8, FLOAT, RGBA, UI8 } from '../../layout';
import { ColorUtils } from '../../utils/ColorUtils';
import { Filter, type FilterFormat } from './Filter';

/**
 * Derives the fields of a record from its layout: an entry that is a list becomes `number[]`, a
 * single one `number`, and a flag `boolean`, except `passes`, which is a number in several bits.
 * `-readonly` undoes the effect of `as const`, so that records can be changed.
 */
type Values<F extends Pick<FilterFormat, 'fields' | 'flags'>> = {
  -readonly [K in keyof F['fields']]: F['fields'][K] extends readonly unknown[] ? number[] : number;
} & { -readonly [K in keyof F['flags']]: K extends 'passes' ? uint : boolean };

/**
 * Makes and registers the class for one type of filter. The class itself has only a constructor;
 * layout, flags and `getArguments` go into `__format`, and the cast at the end adds the fields to
 * the type. `const F` keeps the literal types, without which `Values` couldn't tell lists from
 * single values.
 */
function filterRecord<const F extends Pick<FilterFormat, 'fields' | 'flags'>>(
  id: uint,
  filterName: string,
  format: F,
  getArguments: (record: Values<F>) => readonly unknown[],
  base = Filter,
): new (
  id?: uint,
) => Filter & Values<F> {
  // "DropShadowFilter" becomes "FilterDropShadow".
  const name = `Filter${filterName.replace('Filter', '')}`;
  const c = class extends base {
    /**
     * A derived class passes its own id up: `new FilterGradientBevel()` hands 7 to
     * `FilterGradientGlow`, whose default 4 then has no effect.
     */
    constructor(own: uint = id) {
      super(own);
    }
  };
  // The class would otherwise be called "c". The name of a class is read-only, so it can't simply
  // be assigned.
  Object.defineProperty(c, 'name', { value: name });
  define(c, `flash.__native.format.swf.data.filters::${name}`, {
    plain: true,
    defaults: { __format: { filterName, getArguments, ...format } },
  });
  return c as unknown as new () => Filter & Values<F>;
}

const BLUR = { blurX: FIXED, blurY: FIXED } as const;
/**
 * The order of the keys is the order in which the values are stored, so they can't be rearranged.
 */
const LIGHT = { ...BLUR, angle: FIXED, distance: FIXED, strength: FIXED8 } as const;
const SHADOW_FLAGS = { knockout: 0x40, compositeSource: 0x20, passes: 0x1f } as const;
/**
 * `onTop` takes the bit 0x10, which leaves four bits for `passes`, one fewer than in
 * `SHADOW_FLAGS`.
 */
const BEVEL_FLAGS = { innerShadow: 0x80, knockout: 0x40, compositeSource: 0x20, onTop: 0x10, passes: 0x0f } as const;

/**
 * Splits a colour for the public constructors: 0x80112233 gives 0x112233 and 128 / 255.
 */
const paint = (color: uint): [color: uint, alpha: number] => [ColorUtils.rgb(color), ColorUtils.alpha(color)];
const direction = (r: { distance: number; angle: number }) => [r.distance, (r.angle * 180) / Math.PI];
const softness = (r: { blurX: number; blurY: number; strength: number; passes: uint }) => [
  r.blurX,
  r.blurY,
  r.strength,
  r.passes,
];
/**
 * `onTop` wins if both flags are set: the byte 9f gives "full", not "inner".
 */
const bevelType = ({ onTop, innerShadow }: { onTop: boolean; innerShadow: boolean }): string =>
  onTop ? 'full' : innerShadow ? 'inner' : 'outer';

export const FilterDropShadow = filterRecord(
  0,
  'DropShadowFilter',
  { fields: { dropShadowColor: RGBA, ...LIGHT }, flags: { innerShadow: 0x80, ...SHADOW_FLAGS } },
  (r) => [
    ...direction(r),
    ...paint(r.dropShadowColor),
    ...softness(r),
    r.innerShadow,
    r.knockout,
    !r.knockout && !r.compositeSource,
  ],
);
/**
 * `passes` fills the upper five bits here: f8 means 31 and 08 means 1. `softness` can't be used,
 * because a blur has no strength.
 */
export const FilterBlur = filterRecord(1, 'BlurFilter', { fields: BLUR, flags: { passes: 0xf8 } }, (r) => [
  r.blurX,
  r.blurY,
  r.passes,
]);
export const FilterGlow = filterRecord(
  2,
  'GlowFilter',
  { fields: { glowColor: RGBA, ...BLUR, strength: FIXED8 }, flags: { innerGlow: 0x80, ...SHADOW_FLAGS } },
  (r) => [...paint(r.glowColor), ...softness(r), r.innerGlow, r.knockout],
);
export const FilterBevel = filterRecord(
  3,
  'BevelFilter',
  { fields: { highlightColor: RGBA, shadowColor: RGBA, ...LIGHT }, flags: BEVEL_FLAGS },
  (r) => [
    ...direction(r),
    ...paint(r.highlightColor),
    ...paint(r.shadowColor),
    ...softness(r),
    bevelType(r),
    r.knockout,
  ],
);

/**
 * `numColors` has to come before the two lists, because it gives the length of both.
 */
const GRADIENT = {
  fields: {
    numColors: UI8,
    gradientColors: [RGBA, 'numColors'],
    gradientRatios: [UI8, 'numColors'],
    ...LIGHT,
  },
  flags: BEVEL_FLAGS,
} as const;
/**
 * Each stored colour is split over two lists of equal length: 0xff000000 and 0x80112233 give the
 * colours 0 and 0x112233 with the alphas 1 and 128 / 255. The ratios are copied, so a change to
 * the returned list doesn't reach the record.
 */
const gradientArguments = (r: Values<typeof GRADIENT>) => [
  ...direction(r),
  r.gradientColors.map(ColorUtils.rgb),
  r.gradientColors.map(ColorUtils.alpha),
  [...r.gradientRatios],
  ...softness(r),
  bevelType(r),
  r.knockout,
];
export const FilterGradientGlow = filterRecord(4, 'GradientGlowFilter', GRADIENT, gradientArguments);
export const FilterGradientBevel = filterRecord(
  7,
  'GradientBevelFilter',
  GRADIENT,
  gradientArguments,
  FilterGradientGlow,
);

/**
 * The matrix has `matrixX` times `matrixY` numbers, so both must be read before it. Divisor and
 * bias are stored before the matrix, but are passed after it.
 */
export const FilterConvolution = filterRecord(
  5,
  'ConvolutionFilter',
  {
    fields: {
      matrixX: UI8,
      matrixY: UI8,
      divisor: FLOAT,
      bias: FLOAT,
      matrix: [FLOAT, 'matrixX', 'matrixY'],
      defaultColor: RGBA,
    },
    flags: { clamp: 0x02, preserveAlpha: 0x01 },
  },
  (r) => [r.matrixX, r.matrixY, r.matrix, r.divisor, r.bias, r.preserveAlpha, r.clamp, ...paint(r.defaultColor)],
);
/**
 * Has 20 numbers, four rows of five, and no flag byte after them.
 */
export const FilterColorMatrix = filterRecord(
  6,
  'ColorMatrixFilter',
  { fields: { colorMatrix: [FLOAT, 20] }, flags: {} },
  (r) => [r.colorMatrix],
);
