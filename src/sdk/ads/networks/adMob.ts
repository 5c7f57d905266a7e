/*
 * Loads and shows advertisements through the global `admob` plugin, with a new vendor object for
 * each load. `fetch` keeps that object in `ads` under its kind, and `open` later shows the one it
 * finds there. The plugin's events lead to the inherited handlers, which move the kind from
 * loading to ready and, after the show, back to none.
 */
import { settings } from '../../core/settings';
import type { NetworkConfig } from './AdNetworkAdapter';
import { addNetwork } from './NetworkChannel';
import { type Kind, PluginAdapter } from './PluginAdapter';

interface Ad {
  load(): void;
  show(): unknown;
  on?(event: string, listener: () => void): void;
}
type AdClass = new (options: object) => Ad;
interface Plugin {
  start(): void;
  readonly InterstitialAd: AdClass;
  readonly RewardedAd: AdClass;
}
const page = globalThis as unknown as { readonly admob: Plugin };

class AdMobAdapter extends PluginAdapter {
  protected readonly placementKey = 'plname';
  private app = '';
  private readonly ads: { [K in Kind]?: Ad } = {};

  protected setUp(config: NetworkConfig): boolean {
    this.app = config.get('appId', settings.ads.networks.admob.app);
    return this.app !== '';
  }
  protected start(): void {
    page.admob.start();
    // The names combine kind and event, such as `admob.rewarded.load`, so each listener is bound
    // to its kind and needs no event data.
    for (const kind of ['interstitial', 'rewarded'] as const)
      for (const [event, step] of this.stepsOf(kind)) document.addEventListener(`admob.${kind}.${event}`, step);
    this.ready();
  }
  private stepsOf(kind: Kind): [string, () => void][] {
    return [
      ['load', () => this.onLoaded(kind)],
      ['loadfail', () => this.onFailed(kind)],
      ['dismiss', () => this.onClosed(kind)],
    ];
  }
  /**
   * Without a placement, the spread adds nothing and `adUnitId` is left out; with app 'x' and
   * placement '7' it is 'x/7'. An interstitial may report both here and on the page: a second load
   * or dismissal is ignored, because the state has already moved on.
   */
  protected fetch(kind: Kind, placement: string): void {
    const { InterstitialAd, RewardedAd } = page.admob;
    // `npa`: no personalised advertisements
    const options = { ...(placement && { adUnitId: `${this.app}/${placement}` }), npa: 1 };
    const ad = new (kind === 'rewarded' ? RewardedAd : InterstitialAd)(options);
    // some versions of the plugin fire their events only on this object, not on the page
    if (kind === 'interstitial') for (const [event, step] of this.stepsOf(kind)) ad.on?.(event, step);
    this.ads[kind] = ad;
    ad.load();
  }
  protected open(kind: Kind): void {
    // `show` may return a promise or a plain value; `Promise.resolve` lets `catch` handle both. No
    // listener covers the start of a show, so `onShown` is called here, before a rejection can be
    // handled.
    const shown = Promise.resolve(this.ads[kind]?.show());
    this.onShown();
    shown.catch(() => this.onFailed(kind)); // the advertisement may have expired, for example
  }
}
addNetwork({ name: 'admob', adapter: () => new AdMobAdapter('admob'), refusesWhenBusy: true });
