// The entry point of the game services. Publishes them as the page's global object `Velmora`.

import type { Library } from '../velmora/LibInit';
import './ads/networks/all';
import { AdsManager } from './ads/AdsManager';
import { downloadAsync, initializeAsync, setRoot } from './api/download';
import { GameState, game } from './api/GameApi';
import { hasBegun, startGame } from './api/start';
import { Theme, UIElements, ui } from './api/UiApi';
import { DevicePlatform, getDevicePlatform, getLanguage } from './core/browser';
import * as CommonStorage from './core/CommonStorage';
import { getLeaderboard } from './core/leaderboard';
import { finishInstall, velmora } from './core/page';
import { Event, onAny } from './core/SdkEventBus';
import * as SdkLog from './core/SdkLog';
import { isPhoneApp } from './core/SdkUtils';
import * as Storage from './core/Storage';
import * as DeviceGlue from './phone/DeviceGlue';
import { provider } from './portals/ProviderSelector';
import { ServiceProvider } from './portals/ServiceProvider';
import * as CrashReporter from './reports/CrashReporter';
import * as Preloader from './ui/Preloader';

const VERSION = '1.2';

/**
 * The members that the game calls on the global object. Most pass the call on to the storage, the
 * advertisements or the portal chosen in `provider`.
 */
const sdk = {
  Event,
  GameState,
  ServiceProvider,
  DevicePlatform,
  Theme,
  UIElements,
  game,
  ui,
  user: {
    getID: Storage.getPlayerId,
    getName: Storage.getUserName,
    getPhoto: Storage.getUserPhoto,
    getData: Storage.getUserData,
    setData: Storage.setUserData,
  },
  initializeAsync: (appId: string): Promise<void> => CrashReporter.reported(initializeAsync(appId)),
  downloadAsync: (addresses: unknown, sizes?: unknown, appId?: unknown): Promise<void> =>
    CrashReporter.reported(downloadAsync(addresses, sizes, appId)),
  startGameAsync: (): Promise<void> => CrashReporter.reported(startGame()),
  setLoadingProgress: (percent: number): void => provider.setLoadingProgress(percent),
  // Returns the global object for chained calls if the element is accepted, otherwise undefined.
  setRoot: (element: HTMLElement | string): unknown => (setRoot(element) ? velmora : undefined),
  // Returns the global object whatever the arguments are, so that calls can be chained.
  setDevelop(info: unknown, verbose: unknown, delegate?: unknown): unknown {
    SdkLog.setDevelop(info, verbose, delegate);
    return velmora;
  },
  isStandalone: isPhoneApp,
  // The portal's language comes first. A portal may return null, as Facebook's does until the game
  // has started, and then the browser's language is used.
  getLocale: (): string => provider.getLocale() || getLanguage(),
  getServiceProvider: (): string => provider.name,
  getDevicePlatform,
  getSDKVersion: (): string => VERSION,
  logEvent(): void {},
  on: onAny,
  getLeaderboard,
  /** Turns leaderboards off. Has no effect once the services have begun to start. */
  disableLeaderboard: (): boolean => !hasBegun && provider.setLeaderboardMode(1),
  // Does nothing as long as no advertisement manager exists.
  moreGames: (): void => AdsManager.instance?.showMoreGames(),
};
// Copies the members into the existing object instead of replacing it, because other modules, such
// as DeviceGlue, have imported that object.
Object.assign(velmora, sdk satisfies Library); // the game uses these members
SdkLog.banner(VERSION);
DeviceGlue.start();
// without our loading screen, crashes aren't reported either
if (!provider.hasLoadingScreen) {
  // The preloader starts at once, the storage in the next animation frame.
  Preloader.start();
  requestAnimationFrame(() => {
    // The crash reporter starts only after the storage has been initialised. If that fails, the
    // error is logged and the reporter stays off.
    CommonStorage.initializeAsync(provider.name).then(() => CrashReporter.init(VERSION, provider.host), SdkLog.error);
  });
}
// Comes last, when the global object already has its members.
finishInstall();
