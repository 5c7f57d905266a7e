// The way from the page's load to the game: each step waits for the one before, and none for ever.
import { AdsManager } from '../ads/AdsManager';
import { target } from '../core/page';
import { fire } from '../core/SdkEventBus';
import * as Storage from '../core/Storage';
import { limits } from '../core/settings';
import { shared } from '../core/shared';
import { within } from '../core/within';
import { LeaderboardStore } from '../portals/LeaderboardStore';
import { provider } from '../portals/ProviderSelector';
import { reported } from '../reports/CrashReporter';
import * as AppearAnimation from '../ui/AppearAnimation';
import * as Preloader from '../ui/Preloader';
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
  target.isPrerollShowed = false;
  for (const script of target.evalArray.splice(0)) runScript(script);
  fire('sdk.inited');
}
const showPreroll = (ads: AdsManager): Promise<void> =>
  reported(new Promise<void>((resolve) => ads.showPreroll(resolve))).catch(() => {});

/** In the page's global scope. */
export function runScript(text: string): void {
  // biome-ignore lint/security/noGlobalEval: the game's own scripts, downloaded on its demand
  // biome-ignore lint/complexity/noCommaOperator: called so, it runs globally
  (0, eval)(text);
}

export async function startGame(): Promise<void> {
  try {
    await within(limits.portal, provider.startGameAsync(), undefined);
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
