import { surfaceClass } from '../native/utils/surface';
import { flag, number, variable } from '../native/utils/values';

/** Its properties are stored, but have no effect. */
export const SoundLoaderContext = surfaceClass('flash.media::SoundLoaderContext', {
  parameters: [{ bufferTime: variable(number(1000)) }, { checkPolicyFile: variable(flag()) }],
});
export type SoundLoaderContext = InstanceType<typeof SoundLoaderContext>;
