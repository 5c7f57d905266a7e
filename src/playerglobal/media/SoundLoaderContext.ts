import { surfaceClass } from '../native/utils/surface';
import { flag, number, variable } from '../native/utils/values';

/** Stored, but without effect. */
export const SoundLoaderContext = surfaceClass('flash.media::SoundLoaderContext', {
  values: [variable(number('bufferTime', 1000)), variable(flag('checkPolicyFile'))],
});
export type SoundLoaderContext = InstanceType<typeof SoundLoaderContext>;
