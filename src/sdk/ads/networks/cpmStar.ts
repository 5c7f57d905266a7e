import { addScript } from '../../core/SdkUtils';
import { settings } from '../../core/settings';
import * as adContainer from '../adContainer';
import { AdapterEvent } from '../codes';
import { AdNetworkAdapter, LATE_BUTTON, type NetworkConfig } from './AdNetworkAdapter';
import { addNetwork } from './NetworkChannel';

interface InstreamAd {
  initAd(): void;
  addEventListener(event: string, listener: (ad?: { showAd(): void }) => void): void;
}
const page = globalThis as {
  cpmstarinstream?: { readonly instreamAds: object[] };
  cpmstar_instreamAd?: InstreamAd | '';
};
/** How long the vendor's script or an advertisement may take to load, in ms. */
const LOADING = 10_000;
/** How often the page is searched for the vendor's objects, in ms. */
const POLL = 100;

/** The vendor creates one object for the page, which is used for all shows. */
class CpmStarAdapter extends AdNetworkAdapter {
  private hasListeners = false;
  private hasShown = false;
  private poll: ReturnType<typeof setInterval> | undefined;
  private limit: ReturnType<typeof setTimeout> | undefined;

  configure(config: NetworkConfig): void {
    const own = settings.ads.networks.cpmstar;
    const pool = config.get('poolid', own.pool);
    this.readDelay(config, LATE_BUTTON);
    this.box = adContainer.addBox(`${this.name}Div`);
    if (page.cpmstar_instreamAd) this.ready();
    else if (own.server && pool) this.announce(`${own.server}/cached/js/global_v100.pack.js?poolid=${pool}`, pool);
    else this.fail();
  }
  /** Adds a request to the vendor's registry. The vendor's script reads it and later creates `cpmstar_instreamAd`. */
  private announce(address: string, pool: string): void {
    page.cpmstar_instreamAd = '';
    const isFirst = !page.cpmstarinstream;
    page.cpmstarinstream ??= { instreamAds: [] };
    page.cpmstarinstream.instreamAds.push({
      params: { poolid: pool },
      config: { type: 'game' },
      events: {},
      overlay: { select: `#${this.name}Div` },
      placeholder: [...document.scripts].pop(),
      scriptid: `cpmstarfr${Math.floor(1e6 * Math.random())}`,
    });
    const wait = (): void => {
      const start = Date.now();
      const poll = setInterval(() => {
        if (!page.cpmstar_instreamAd && Date.now() - start < LOADING) return;
        clearInterval(poll);
        if (page.cpmstar_instreamAd) this.ready();
        else this.fail();
      }, POLL);
    };
    if (isFirst) addScript(address).then(wait, this.fail);
    else wait();
  }

  showAd(): void {
    const ad = page.cpmstar_instreamAd;
    if (!ad) {
      this.end(AdapterEvent.AD_FAILED, 'Unknown error');
      return;
    }
    this.hasShown = false;
    this.setVisible(true);
    this.limit = setTimeout(() => this.end(AdapterEvent.AD_FAILED, `timeout for loading ad(our) ${LOADING}`), LOADING);
    this.attempt(() => {
      ad.initAd();
      if (this.hasListeners) return;
      this.hasListeners = true;
      // the vendor's object also reports events of earlier shows
      ad.addEventListener('ready', (instance) => this.isAwaited && this.start(instance));
      ad.addEventListener('closed', () => {
        if (!this.isAwaited) return;
        if (this.hasShown) this.complete();
        else this.end(AdapterEvent.AD_FAILED, 'Unknown');
      });
      ad.addEventListener('error', () => this.isAwaited && this.end(AdapterEvent.AD_FAILED, 'Unknown error'));
    });
  }
  private start(instance?: { showAd(): void }): void {
    clearTimeout(this.limit);
    if (!instance) {
      this.end(AdapterEvent.AD_FAILED, 'Unknown');
      return;
    }
    this.attempt(() => {
      instance.showAd();
      this.hasShown = true;
      this.reportVisible();
      // removes our close button as soon as the vendor's player is on the page, because that has a close button of its
      // own
      this.poll = setInterval(() => {
        if (!document.getElementById('__cpmstar_ad_0_html5_api')) return;
        clearInterval(this.poll);
        adContainer.hideCloseButton();
      }, POLL);
    });
  }
  /**
   * Clicks the vendor's close link, whose "closed" event ends the show. If there is no such link or event, ends the
   * show directly.
   */
  override closeAd(): void {
    const link = document.getElementById('cpmstart_closeLink_');
    if (link?.onclick) link.click();
    if (this.isAwaited) super.closeAd();
  }
  protected override stop(): void {
    clearTimeout(this.limit);
    clearInterval(this.poll);
  }
}
addNetwork({ name: 'cpmstar', adapter: () => new CpmStarAdapter('cpmstar'), isPrefetching: true });
