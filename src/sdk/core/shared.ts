import type { AdsManager } from '../ads/AdsManager';

/** Gives lower modules access to an object of a higher one, which they can't import. `api/start.ts` sets it. */
export const shared = {
  /** The manager of the advertisements. Null until the services begin to start. */
  ads: null as AdsManager | null,
};
