import type { AdsManager } from '../ads/AdsManager';
import type { LeaderboardStore } from '../portals/LeaderboardStore';
import type { ServiceProvider } from '../portals/ServiceProvider';

/** What lower modules need of higher ones, which put it here. */
export const shared: {
  /** Of the portal whose page this is. It is there before the game can ask for anything. */
  provider: ServiceProvider | null;
  /** Its presence tells that the start has begun. */
  ads: AdsManager | null;
  leaderboards: LeaderboardStore | null;
  /** The advertisements of one portal, which has none before its game has started. */
  fbInstantAds: { start(): void } | null;
} = { provider: null, ads: null, leaderboards: null, fbInstantAds: null };
