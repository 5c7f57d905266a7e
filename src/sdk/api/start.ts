// The way from the page's load to the game: each step waits for the one before, and none for ever.
import { AdsManager } from '../ads/AdsManager';
import { target } from '../core/page';
import { fire } from '../core/SdkEventBus';
import * as Storage from '../core/Storage';
import { limits } from '../core/settings';
import { shared } from '../core/shared';
import { unlessSilent } from '../core/within';
import { LeaderboardStore } from '../portals/LeaderboardStore';
import { provider } from '../portals/ProviderSelector';
import { reported, sendSessionReport } from '../reports/CrashReporter';
import * as AppearAnimation from '../ui/AppearAnimation';
import * as Preloader from '../ui/Preloader';
import { runWaitingScripts } from './runScript';
import { runUrlCommand } from './urlCommands';

/** A second start fails. So does the first where storage or portal fail, and then the game goes on without the services. */
export async function initialize(appId: string): Promise<void> {
  if (shared.ads) return Promise.reject();
  const ads = new AdsManager();
  shared.ads = ads;
  shared.leaderboards = new LeaderboardStore();
  try {
    await Storage.initializeAsync(appId);
    await provider.initializeAsync();
    await Storage.loadUserDataAsync();
    if (target.isDataOnly) return;
    await ads.initializeAsync();
  } catch (e) {
    Preloader.remove();
    throw e;
  }
  target.isPrerollShowed = true;
  await showPreroll(ads);
  runWaitingScripts();
  sendSessionReport();
  fire('sdk.inited');
}
const showPreroll = (ads: AdsManager): Promise<void> =>
  reported(new Promise<void>((resolve) => ads.showPreroll(resolve))).catch(() => {});

/** Fails where the portal refuses the start. The game plays all the same. */
export async function startGame(): Promise<void> {
  try {
    await unlessSilent(limits.portal, provider.startGameAsync(), undefined);
    await AppearAnimation.start();
  } finally {
    Preloader.remove();
  }
  fire('sdk.game.started');
  const { ads } = shared;
  ads?.showStoreButtonsAfterPreroll(runUrlCommand);
  ads?.queryConsentStatus(
    (status) => ads.setPersonalizedAds(status === 'PERSONALIZED'),
    () => {},
  );
}
