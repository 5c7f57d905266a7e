/*
 * Shows interstitial and rewarded advertisements through the page's global `FBInstant` object.
 * Each kind has one slot with a promise: requests wait for it, and a show takes it out, so the
 * next request loads a new advertisement.
 */
import { hasGameStarted, on } from '../../core/SdkEventBus';
import type { PlacementEntry } from '../AdChannel';
import { AdapterEvent } from '../codes';
import { AdNetworkAdapter, BUTTON_BELOW, type NetworkConfig } from './AdNetworkAdapter';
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
  protected override readonly logsClosing = false;
  override closeDelay = BUTTON_BELOW;
  private ids = { interstitial: '', rewarded: '' };
  /** The next advertisement of each kind, loading or loaded. All requests share it. */
  private readonly ads: { [K in Kind]?: Promise<Ad> } = {};

  configure(config: NetworkConfig): void {
    this.ids = { interstitial: config.get('placementId'), rewarded: config.get('placementIdRewarded') };
    if (page.FBInstant) this.ready();
    else this.fail();
  }
  /** Called when the game has started. Loads the first advertisement in advance, which isn't possible earlier. */
  start(): void {
    // a failure is ignored, because the next request loads it again
    if (this.isReady) this.getAd('interstitial').catch(() => {});
  }
  /**
   * If the game stops waiting, `during` drops the report, but the advertisement stays in its slot
   * for a later request.
   */
  override requestAd(entry: PlacementEntry): void {
    this.getAd(kindOf(entry)).then(
      this.during(() => this.report(AdapterEvent.AD_READY)),
      this.during(() => this.end(AdapterEvent.NO_AD, null)),
    );
  }
  private getAd(kind: Kind): Promise<Ad> {
    // A failure empties the slot before it is passed on, otherwise each later request would get
    // the same rejected promise.
    this.ads[kind] ??= this.fetch(kind).catch((e) => {
      this.ads[kind] = undefined;
      throw e;
    });
    return this.ads[kind];
  }
  private async fetch(kind: Kind): Promise<Ad> {
    const [portal, id] = [page.FBInstant, this.ids[kind]];
    const method = kind === 'rewarded' ? 'getRewardedVideoAsync' : 'getInterstitialAdAsync';
    // Thrown in an async method, this becomes a rejection, which `requestAd` reports as `NO_AD`.
    if (!hasGameStarted() || !id || !portal?.getSupportedAPIs().includes(method)) throw new Error('There is none');
    const ad = await portal[method](id);
    await ad.loadAsync();
    return ad;
  }
  showAd(entry: PlacementEntry): void {
    const kind = kindOf(entry);
    const loaded = this.getAd(kind);
    // `loaded` still holds the promise. An advertisement is thus used for one show, even if that
    // fails.
    this.ads[kind] = undefined;
    // Hides the layer, but not the close button in it, which sets its own visibility.
    this.setVisible(false);
    this.report(AdapterEvent.AD_STARTED);
    loaded
      .then((ad) => ad.showAsync())
      .then(
        this.during(() => this.end(AdapterEvent.AD_COMPLETED, null)),
        this.during(() => this.end(AdapterEvent.AD_FAILED, null)),
      );
  }
}
/**
 * `start` needs the `isReady` and ids that `configure` sets, so the channel must get this same
 * instance.
 */
const bridge = new FbInstantAdBridge('fbinstant');
on('sdk.game.started', () => bridge.start());
addNetwork({ name: 'fbinstant', adapter: () => bridge, isPrefetching: true });
