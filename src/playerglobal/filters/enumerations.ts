/*
 * Names the values for filter quality, filter type and the edge modes of displacement maps;
 * `kernelFor` picks the same kernels for qualities 2 and 3.
 */
import { constants } from '../native/utils/surface';

export const BitmapFilterQuality = constants('flash.filters::BitmapFilterQuality', { LOW: 1, MEDIUM: 2, HIGH: 3 });

export const BitmapFilterType = constants('flash.filters::BitmapFilterType', {
  FULL: 'full',
  INNER: 'inner',
  OUTER: 'outer',
});

export const DisplacementMapFilterMode = constants('flash.filters::DisplacementMapFilterMode', {
  CLAMP: 'clamp',
  COLOR: 'color',
  IGNORE: 'ignore',
  WRAP: 'wrap',
});
