/*
 * Preloads and shows advertisements through the global `chartboost` plugin, which reports through
 * functions set on the plugin object itself. `start` sets up the account, installs these functions
 * and then reports readiness. Each function is tied to one kind, so the inherited handlers can
 * track interstitials and rewarded videos separately.
 */
import { settings } from '../../core/settings';
import type { NetworkConfig } from './AdNetworkAdapter';
import { addNetwork } from './NetworkChannel';
import { type Kind, PluginAdapter } from './PluginAdapter';

interface Plugin {
  /**
   * Lets `start` add the callbacks by name beside the declared methods.
   */
  [callback: string]: unknown;
  setUp(app: string, signature: string): void;
  preloadInterstitialAd(placement: string): void;
  preloadRewardedVideoAd(placement: string): void;
  showInterstitialAd(placement: string): void;
  showRewardedVideoAd(placement: string): void;
}
const page = globalThis as unknown as { readonly chartboost: Plugin };

class ChartboostAdapter extends PluginAdapter {
  protected readonly placementKey = 'plname';
  private app = '';
  private signature = '';

  protected setUp(config: NetworkConfig): boolean {
    const own = settings.ads.networks.chartboost;
    this.app = config.get('appId', own.app);
    this.signature = config.get('appSecret', own.signature);
    // Both values are required; if one is empty, `configure` fails without starting the plugin.
    return this.app !== '' && this.signature !== '';
  }
  protected start(): void {
    const { chartboost } = page;
    // Without the plugin this line throws, and `configure` turns that into a failure.
    chartboost.setUp(this.app, this.signature);
    // Fills callbacks that need no step here, so that the plugin finds a function under those
    // names. A rewarded video's completion is one of them: the show ends when the video is hidden,
    // through `onClosed`.
    const nothing = (): void => {};
    Object.assign(chartboost, {
      onInterstitialAdLoaded: () => this.onLoaded('interstitial'),
      didFailToLoadInterstitial: () => this.onFailed('interstitial'),
      onInterstitialAdHidden: () => this.onClosed('interstitial'),
      onRewardedVideoAdLoaded: () => this.onLoaded('rewarded'),
      didFailToLoadRewardedVideo: () => this.onFailed('rewarded'),
      onRewardedVideoAdHidden: () => this.onClosed('rewarded'),
      onInterstitialAdPreloaded: nothing,
      onInterstitialAdShown: () => this.onShown(),
      onRewardedVideoAdPreloaded: nothing,
      onRewardedVideoAdShown: () => this.onShown(),
      onRewardedVideoAdCompleted: nothing,
    });
    // Called after the callbacks are in place, because readiness may lead to a request whose
    // answer they must receive.
    this.ready();
  }
  protected fetch(kind: Kind, placement: string): void {
    if (kind === 'rewarded') page.chartboost.preloadRewardedVideoAd(placement);
    else page.chartboost.preloadInterstitialAd(placement);
  }
  protected open(kind: Kind, placement: string): void {
    if (kind === 'rewarded') page.chartboost.showRewardedVideoAd(placement);
    else page.chartboost.showInterstitialAd(placement);
  }
}
addNetwork({ name: 'chartboost', adapter: () => new ChartboostAdapter('chartboost'), refusesWhenBusy: true });
