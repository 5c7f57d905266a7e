// The filters behind bitmap operations. Their classes build on bitmaps, so they are found by name.

import { ASError, type int, registered, type uint } from '../../kernel/asc';
import type { ColorTransform } from '../geom/ColorTransform';
import type { Point } from '../geom/Point';
import type { Context2D } from '../native/renderer/Context2D';
import type { BitmapFilter } from '../native/renderer/filters';

/**
 * Creates a filter from the class registered under this name. That class must be loaded already,
 * or an error is thrown; the type `T` is not checked.
 */
function filterOf<T extends BitmapFilter>(name: string): T {
  const type = registered(name);
  if (!type) throw new ASError(`${name} is not loaded`);
  return new (type as unknown as new () => T)();
}

type ColorMatrixFilter = BitmapFilter & { matrix: number[] };
let colorMatrix: ColorMatrixFilter | null = null;
/**
 * Returns the same filter each time with a new matrix, so a result must be used before the next
 * call. Each row gives one channel: with a `redMultiplier` of 0.5 and a `redOffset` of 10, a red
 * of 200 becomes 110.
 */
export function colorFilter(c: ColorTransform): BitmapFilter {
  colorMatrix ??= filterOf<ColorMatrixFilter>('flash.filters::ColorMatrixFilter');
  colorMatrix.matrix = [
    ...[c.redMultiplier, 0, 0, 0, c.redOffset],
    ...[0, c.greenMultiplier, 0, 0, c.greenOffset],
    ...[0, 0, c.blueMultiplier, 0, c.blueOffset],
    ...[0, 0, 0, c.alphaMultiplier, c.alphaOffset],
  ];
  return colorMatrix;
}

interface Noise {
  randomSeed: int;
  low: uint;
  high: uint;
  channelOptions: uint;
  grayScale: boolean;
  transparent: boolean;
}
let noise: BitmapFilter | null = null;
/**
 * This filter is shared too: each call overwrites all six settings, whose names must match the
 * filter's properties.
 */
export function noiseFilter(settings: Noise): BitmapFilter {
  noise ??= filterOf('flash.filters::NoiseFilter');
  return Object.assign(noise, settings);
}

export interface PerlinNoiseFilter extends BitmapFilter {
  __init(ctx: Context2D | null): void;
  __set(
    baseX: number,
    baseY: number,
    numOctaves: uint,
    randomSeed: int,
    stitch: boolean,
    fractalNoise: boolean,
    channelOptions: uint,
    grayScale: boolean,
    offsets: readonly Point[] | null,
  ): void;
}
/**
 * Unlike the two above, each call creates a new filter.
 */
export const perlinNoiseFilter = (): PerlinNoiseFilter =>
  filterOf('flash.__native.filters.extensions::PerlinNoiseFilter');
