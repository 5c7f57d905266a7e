/*
 * Names the two values meant for `imageDecodingPolicy` of a `LoaderContext`.
 */
import { constants } from '../native/utils/surface';

export const ImageDecodingPolicy = constants('flash.system::ImageDecodingPolicy', {
  ON_DEMAND: 'onDemand',
  ON_LOAD: 'onLoad',
});
