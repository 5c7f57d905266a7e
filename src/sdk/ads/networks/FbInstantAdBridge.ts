import { shared } from '../../core/shared';
import type { PlacementEntry } from '../AdChannel';
import { AdapterEvent } from '../codes';
import { AdNetworkAdapter, type NetworkConfig } from './AdNetworkAdapter';
import { addNetwork } from './NetworkChannel';
import { type Kind, kindOf } from './PluginAdapter';

interface Ad {
  loadAsync(): Promise<void>;
  showAsync(): Promise<void>;
}
interface Portal {
  getSupportedAPIs(): readonly string[];
  getInterstitialAdAsync(id: string): Promise<Ad>;
  getRewardedVideoAsync(id: string): Promise<Ad>;
}
const page = globalThis as { readonly FBInstant?: Portal };

class FbInstantAdBridge extends AdNetworkAdapter {
  private isGameStarted = false;
  private ids = { interstitial: '', rewarded: '' };
  private readonly ads: { [K in Kind]?: Ad } = {};

  configure(config: NetworkConfig): void {
    this.ids = { interstitial: config.get('placementId'), rewarded: config.get('placementIdRewarded') };
    if (page.FBInstant) this.ready();
    else this.fail();
  }
  /** The first one is asked for early. */
  start(): void {
    this.isGameStarted = true;
    if (this.isReady) this.fetch('interstitial');
  }
  override requestAd(entry: PlacementEntry): void {
    this.fetch(kindOf(entry));
  }
  private fetch(kind: Kind): void {
    const [portal, id] = [page.FBInstant, this.ids[kind]];
    const method = kind === 'rewarded' ? 'getRewardedVideoAsync' : 'getInterstitialAdAsync';
    const none = this.during(() => this.end(AdapterEvent.NO_AD, null));
    if (!this.isGameStarted || !id || !portal?.getSupportedAPIs().includes(method)) {
      none();
      return;
    }
    const take = this.during((ad: Ad) => {
      this.ads[kind] = ad;
      this.report(AdapterEvent.AD_READY);
    });
    portal[method](id)
      .then(async (ad) => {
        await ad.loadAsync();
        take(ad);
      })
      .catch(none);
  }
  showAd(entry: PlacementEntry): void {
    const kind = kindOf(entry);
    const ad = this.ads[kind];
    this.ads[kind] = undefined;
    this.setVisible(false);
    if (!ad) {
      this.end(AdapterEvent.AD_FAILED, null);
      return;
    }
    this.report(AdapterEvent.AD_STARTED);
    ad.showAsync().then(
      this.during(() => this.end(AdapterEvent.AD_COMPLETED, null)),
      this.during(() => this.end(AdapterEvent.AD_FAILED, null)),
    );
  }
  override closeAd(): void {
    this.end(AdapterEvent.AD_CLOSED, null);
  }
}
const bridge = new FbInstantAdBridge('fbinstant');
shared.fbInstantAds = bridge;
addNetwork({ name: 'fbinstant', adapter: () => bridge, isPrefetching: true });
