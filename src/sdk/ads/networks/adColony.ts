/*
 * Connects the plugin behind the global `AdColony` to the flow of `PluginAdapter`. `setUp` stores
 * the app id and the zones while the configuration is read, and `start` hands them to the plugin
 * once the device is ready. Requests and shows go out as plugin calls, while their outcomes come
 * back as document events that lead to the inherited handlers.
 */
import { settings } from '../../core/settings';
import type { PlacementEntry } from '../AdChannel';
import type { NetworkConfig } from './AdNetworkAdapter';
import { addNetwork } from './NetworkChannel';
import { type Kind, PluginAdapter } from './PluginAdapter';

interface Plugin {
  configureWithAppID(app: string, zones: string | readonly string[], options: readonly object[]): void;
  requestInterstitialInZone(zone: string): void;
  requestInterstitial(): void;
  showWithPresentingViewController(): void;
}
const page = globalThis as unknown as { readonly AdColony: Plugin };

/**
 * The plugin has the same calls and events for interstitials and rewarded videos, so `kind` stores which one was
 * requested.
 */
class AdColonyAdapter extends PluginAdapter {
  protected readonly placementKey = 'zoneId';
  private app = '';
  private zones: readonly string[] = [];
  private kind: Kind = 'interstitial';

  protected setUp(config: NetworkConfig, entries: readonly PlacementEntry[]): boolean {
    this.app = config.get('appId', settings.ads.networks.adcolony.app);
    // A missing value becomes an empty string and duplicates are dropped: 'a', 'b', 'a' gives
    // ['a', 'b'].
    this.zones = [...new Set(entries.map(({ zoneId }) => String(zoneId ?? '')))];
    return this.app !== '' && entries.length > 0 && entries.every((entry) => 'zoneId' in entry);
  }
  protected start(): void {
    const steps: Readonly<Record<string, () => void>> = {
      ConfigureSuccess: () => this.ready(),
      AdColonyRequestFilled: () => this.onLoaded(this.kind),
      AdColonyRequestNotFilled: () => this.onFailed(this.kind),
      AdColonyRequestOpened: () => this.onShown(),
      AdColonyRequestClosed: () => this.onClosed(this.kind),
    };
    // Listening starts before the plugin is configured, so that `ConfigureSuccess`, which leads to
    // `ready`, can't be missed.
    for (const [name, step] of Object.entries(steps)) document.addEventListener(name, step);
    const [first = '', ...others] = this.zones;
    // A single distinct zone goes as a plain string, several as the whole array.
    page.AdColony.configureWithAppID(this.app, others.length ? this.zones : first, [
      { confirmation_enabled: false, results_enabled: false },
    ]);
  }
  protected fetch(kind: Kind, zone: string): void {
    // The listeners read this field when an event arrives, so it has to be set before the plugin
    // is called.
    this.kind = kind;
    if (zone) page.AdColony.requestInterstitialInZone(zone);
    else page.AdColony.requestInterstitial();
  }
  protected open(): void {
    page.AdColony.showWithPresentingViewController();
  }
}
addNetwork({ name: 'adcolony', adapter: () => new AdColonyAdapter('adcolony'), refusesWhenBusy: true });
