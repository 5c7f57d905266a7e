/*
 * Answers the calls of the game services with fixed values, so that a game can make the same calls
 * without them. Calls whose end a game waits for return a new Placeholder, setters and most
 * commands do nothing, and getters return constants, apart from the language, which comes from
 * Capabilities. No state is kept between calls.
 */
import { define } from '../kernel/asc';
import { navigateToURL } from '../playerglobal/net/navigate';
import { URLRequest } from '../playerglobal/net/URLRequest';
import { Capabilities } from '../playerglobal/system/Capabilities';
import { setTimeout } from '../playerglobal/utils/functions';
import type { Awaited, Library } from './LibInit';
import { settings } from './settings';

/** The result of asynchronous calls if the page has no game services. They always succeed, in the next frame. */
export class Placeholder implements Awaited {
  // biome-ignore lint/suspicious/noThenProperty: games use it like a promise
  then(callback: () => void): void {
    // The delay makes sure that the callback never runs before `then` has returned. `then` itself
    // returns nothing, so calls of it can't be chained.
    setTimeout(callback, 0);
  }
  static {
    define(this, 'com.velmorakit::Promise');
  }
}

const nothing = (): void => {};
const placeholder = (): Placeholder => new Placeholder();

/** Replaces the game services if the page has none. */
export const absentLibrary: Library = {
  setDevelop: nothing,
  setRoot: nothing,
  initializeAsync: placeholder,
  startGameAsync: placeholder,
  downloadAsync: placeholder,
  setLoadingProgress: nothing,
  getLocale: () => Capabilities.language,
  getServiceProvider: () => 'other',
  getDevicePlatform: () => 'unknown',
  getSDKVersion: () => '1.2',
  on: nothing,
  getLeaderboard: () => [],
  disableLeaderboard: () => true,
  moreGames: () => {
    if (settings.gamesPortal) navigateToURL(new URLRequest(settings.gamesPortal), '_blank');
  },
  user: {
    getID: () => 'default',
    getName: () => 'Guest',
    getPhoto: () => '',
    getData: () => '',
    setData: nothing,
  },
  ui: {
    openElement: nothing,
    isElementAvailable: (name) => name === 'logo',
    isElementInteractive: () => false,
    setTheme: nothing,
    getStyle: () => null,
    animateTo: nothing,
    updateAnimationRect: nothing,
  },
  game: {
    start: nothing,
    endAsync: placeholder,
    abandon: nothing,
    pause: nothing,
    resume: nothing,
    // This stays 'idle' even after `start`, which does nothing here.
    getState: () => 'idle',
    pauseIsExpected: false,
  },
};
