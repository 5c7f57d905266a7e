// Initialises the services and starts the game. Each step waits for the previous one, but only for a limited time.
import { AdsManager } from '../ads/AdsManager';
import { velmora } from '../core/page';
import { fire } from '../core/SdkEventBus';
import * as Storage from '../core/Storage';
import { limits } from '../core/settings';
import { withTimeout } from '../core/within';
import { provider } from '../portals/ProviderSelector';
import { reported, sendSessionReport } from '../reports/CrashReporter';
import * as AppearAnimation from '../ui/AppearAnimation';
import * as Preloader from '../ui/Preloader';
import { holdScripts, runWaitingScripts } from './runScript';
import { runUrlCommand } from './urlCommands';

/** True from the first call of `initialize` on, even if that fails. */
export let hasBegun = false;

/**
 * Initialises the services and shows the opening advertisement. Rejects if the storage or the portal fails; the game
 * then runs without the services. Also rejects on a second call, which has no other effect.
 */
export async function initialize(appId: string): Promise<void> {
  if (hasBegun) return Promise.reject();
  hasBegun = true;
  const ads = new AdsManager();
  AdsManager.instance = ads;
  try {
    await Storage.initializeAsync(appId, provider);
    await provider.initializeAsync();
    await Storage.loadUserDataAsync();
    if (velmora.isDataOnly) return;
    await ads.initializeAsync();
  } catch (e) {
    Preloader.remove();
    throw e;
  }
  holdScripts();
  await showPreroll(ads);
  runWaitingScripts();
  sendSessionReport();
  Storage.startSession(); // until here, also for the preroll's rules, the session time counts from the previous launch
  fire('sdk.inited');
}
const showPreroll = (ads: AdsManager): Promise<void> =>
  reported(new Promise<void>((resolve) => ads.showPreroll(resolve))).catch(() => {});

/**
 * Starts the game and removes the loading screen. Rejects if the portal refuses the start, but the game can be played
 * nevertheless.
 */
export async function startGame(): Promise<void> {
  try {
    await withTimeout(limits.portal, provider.startGameAsync(), undefined);
    await AppearAnimation.start();
  } finally {
    Preloader.remove();
  }
  fire('sdk.game.started');
  AdsManager.instance?.showStoreButtons(['preroll'], runUrlCommand);
  AdsManager.instance?.updateConsent(); // has no effect yet: see there
}
