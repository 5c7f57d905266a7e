import { define, toNumber } from '../../kernel/asc';

/** Kept, not applied. */
export class SoundLoaderContext {
  bufferTime: number;
  checkPolicyFile: boolean;
  constructor(bufferTime = 1000, checkPolicyFile = false) {
    this.bufferTime = toNumber(bufferTime);
    this.checkPolicyFile = Boolean(checkPolicyFile);
  }
  static {
    define(this, 'flash.media::SoundLoaderContext');
  }
}
