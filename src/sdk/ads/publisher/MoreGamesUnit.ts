/*
 * Opens the page with the publisher's other games, either in a frame over the game or, for the
 * other types, through the browser's `open`. Only a framed page is loaded ahead: `load` ends with
 * the page ready, a timeout or a click on the close button. While the frame is shown, the
 * connection is polled, and going offline closes the page. `hide` undoes both phases, so it may be
 * called at any time.
 */
import { isPhoneApp } from '../../core/SdkUtils';
import * as Storage from '../../core/Storage';
import { settings } from '../../core/settings';
import { countdown } from '../../core/within';
import { provider as portal } from '../../portals/ProviderSelector';
import * as AdStatsClient from '../../reports/AdStatsClient';
import { OfflineStatusWindow } from '../../ui/windows';
import * as adContainer from '../adContainer';
import { AdResult } from '../codes';
import { getPhonePlatform, getPlatform, isOffline, withIdentity } from '../identity';
import { FramedPage } from './FramedPage';
import { moreAppsTypeOf, PlacementUnit } from './PlacementUnit';

/** How long the page may take to load, in ms. */
const LOADING = 10_000;
/** How often the network connection is checked while the page is shown, in ms. */
const POLL = 1000;

/** A page with the publisher's other games. */
export class MoreGamesUnit extends PlacementUnit {
  private readonly page = new FramedPage();
  private address = '';
  private stopWaiting = (): void => {};
  private poll: ReturnType<typeof setInterval> | undefined;

  private get type() {
    return moreAppsTypeOf(this.getText('more_apps_type'));
  }
  override get hasTarget(): boolean {
    return this.isConfigured && settings.ads.moreGames !== '';
  }
  load(done: (failure?: AdResult) => void): void {
    if (!this.hasTarget) {
      done(AdResult.ERROR);
      return;
    }
    this.address = this.makeAddress();
    if (this.type !== 'iframe') {
      done();
      return;
    }
    // A page that takes too long is reported as shown, although the player never saw it.
    // `PublisherChannel` then calls `hide`, which removes the frame.
    this.stopWaiting = countdown(LOADING, () => done(AdResult.SHOWN));
    adContainer.armCloseButton(0, true, () => done(AdResult.CLOSED));
    this.page.load(this.address, () => {
      this.stopWaiting();
      done();
    });
  }
  private makeAddress(): string {
    const isPhone = isPhoneApp();
    const address = withIdentity(`${settings.ads.moreGames}/`, {
      platform: getPhonePlatform() || getPlatform(),
      more_apps_type: this.type,
      market: isPhone ? 'cordova' : 'html5',
      domain: portal.host,
      logo: 'velmora',
    });
    // The user's ID is added only outside the phone app, and there only if the portal's owner is
    // unknown or the ad configuration type is "no_adsense".
    if (isPhone || (portal.owner !== 'unknown' && Storage.getAdConfigType() !== 'no_adsense')) return address;
    Storage.saveToCloud();
    return `${address}&user_id=${encodeURIComponent(Storage.getUserId())}`;
  }

  show(end: () => void): void {
    const { type, address } = this;
    if (type !== 'iframe') {
      const { clientWidth: width, clientHeight: height } = adContainer.layer;
      open(address, type === 'self' ? '_self' : '_blank', type === 'window' ? `width=${width},height=${height}` : '');
      // Nothing covers the game in this case, so the show ends at once.
      end();
      return;
    }
    AdStatsClient.logEvent('more_apps_request');
    const leave = (): void => {
      this.hide();
      end();
    };
    this.page.show(leave);
    this.poll = setInterval(() => {
      if (!isOffline()) return;
      // `leave` also clears this interval through `hide`, so the check doesn't fire again.
      leave();
      if (!OfflineStatusWindow.isShown) OfflineStatusWindow.show();
    }, POLL);
  }
  hide(): void {
    this.stopWaiting();
    clearInterval(this.poll);
    this.page.close();
  }
}
