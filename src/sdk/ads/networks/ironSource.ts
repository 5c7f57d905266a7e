/*
 * Plays interstitials and rewarded videos through the global `IronSourceAds` plugin. Starting
 * initializes the plugin and subscribes to its window events, which are translated into the base
 * class's handlers for the kind concerned. An advertisement is first fetched and later opened, and
 * opening asks the plugin once more whether it is still available.
 */
import { settings } from '../../core/settings';
import { AdapterEvent } from '../codes';
import type { NetworkConfig } from './AdNetworkAdapter';
import { addNetwork } from './NetworkChannel';
import { type Kind, PluginAdapter } from './PluginAdapter';

interface Answer {
  onSuccess(isAvailable: boolean): void;
  onFailure(): void;
}
interface Plugin {
  init(options: { appKey: string; onSuccess(): void; onFailure(): void }): void;
  validateIntegration(): void;
  loadInterstitial(): void;
  hasInterstitial(answer: Answer): void;
  showInterstitial(): void;
  hasRewardedVideo(answer: Answer): void;
  showRewardedVideo(): void;
}
const page = globalThis as unknown as { readonly IronSourceAds: Plugin };

class SupersonicAdapter extends PluginAdapter {
  protected readonly placementKey = '';
  private app = '';
  /** True if the plugin has loaded a rewarded video, which it does by itself. */
  private hasRewarded = false;

  /**
   * Returns whether there is an app ID, from the configuration or else from the settings. `start`
   * passes it to the plugin.
   */
  protected setUp(config: NetworkConfig): boolean {
    this.app = config.get('appId', settings.ads.networks.supersonic.app);
    return this.app !== '';
  }
  protected start(): void {
    page.IronSourceAds.init({
      appKey: this.app,
      onSuccess: () => {
        page.IronSourceAds.validateIntegration();
        // The listeners are added before readiness is reported, so that no event of the first
        // fetch is missed.
        this.listen();
        this.ready();
      },
      onFailure: this.fail,
    });
  }
  private listen(): void {
    const steps: Readonly<Record<string, (event: Event) => void>> = {
      interstitialLoaded: () => this.onLoaded('interstitial'),
      // A failed load is reported as a lack of advertisements, whereas a failed show gets the
      // default code of `onFailed`.
      interstitialFailedToLoad: () => this.onFailed('interstitial', AdapterEvent.NO_AD),
      interstitialShown: () => this.onShown(),
      interstitialShowFailed: () => this.onFailed('interstitial'),
      interstitialClosed: () => this.onClosed('interstitial'),
      rewardedVideoAvailabilityChanged: (event) => {
        // Anything but `true`, including a missing value, counts as unavailable.
        this.hasRewarded = (event as { readonly available?: boolean }).available === true;
      },
      rewardedVideoStarted: () => this.onShown(),
      rewardedVideoFailed: () => this.onFailed('rewarded'),
      rewardedVideoClosed: () => this.onClosed('rewarded'),
    };
    for (const [name, step] of Object.entries(steps)) addEventListener(name, step);
  }
  /**
   * An interstitial is loaded on request, and its result comes later as an event. For a rewarded
   * video, the answer is given at once from the last availability event.
   */
  protected fetch(kind: Kind): void {
    if (kind === 'interstitial') page.IronSourceAds.loadInterstitial();
    else if (this.hasRewarded) this.onLoaded(kind);
    else this.onFailed(kind, AdapterEvent.NO_AD);
  }
  protected open(kind: Kind): void {
    const { IronSourceAds } = page;
    const isRewarded = kind === 'rewarded';
    const answer = {
      onSuccess: this.during((isAvailable: boolean) => {
        // A successful query can still say that nothing is available, so the flag has to be
        // checked as well.
        if (!isAvailable) this.onFailed(kind);
        else if (isRewarded) IronSourceAds.showRewardedVideo();
        else IronSourceAds.showInterstitial();
      }),
      onFailure: this.during(() => this.onFailed(kind)),
    };
    this.setVisible(true);
    if (isRewarded) IronSourceAds.hasRewardedVideo(answer);
    else IronSourceAds.hasInterstitial(answer);
  }
}
addNetwork({ name: 'supersonic', adapter: () => new SupersonicAdapter('supersonic'), refusesWhenBusy: true });
