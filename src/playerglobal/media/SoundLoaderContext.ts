import { surfaceClass } from '../native/utils/surface';
import { flag, number, variable } from '../native/utils/values';

/** Its properties are stored, but have no effect. */
export const SoundLoaderContext = surfaceClass('flash.media::SoundLoaderContext', {
  values: [variable(number('bufferTime', 1000)), variable(flag('checkPolicyFile'))],
});
export type SoundLoaderContext = InstanceType<typeof SoundLoaderContext>;
