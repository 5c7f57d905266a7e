import { isPhoneApp } from '../../core/SdkUtils';
import { getConfigValue, type PlacementEntry } from '../AdChannel';
import { AdapterEvent, PlacementType } from '../codes';
import { AdNetworkAdapter, BUTTON_BELOW, type NetworkConfig } from './AdNetworkAdapter';

const device = new Promise((resolve) => document.addEventListener('deviceready', resolve, { once: true }));

export type Kind = 'interstitial' | 'rewarded';
export const kindOf = ({ gamePlacementType }: PlacementEntry): Kind =>
  gamePlacementType === PlacementType.REWARDED ? 'rewarded' : 'interstitial';

/**
 * Base class for networks of the phone app. Their plugins show advertisements over the whole app, and may report an
 * event twice.
 */
export abstract class PluginAdapter extends AdNetworkAdapter {
  override closeDelay = BUTTON_BELOW;
  private readonly states = { interstitial: 'none', rewarded: 'none' };
  /** The kind of advertisement that the game waits for. Others that finish loading are kept for later. */
  private wanted: Kind | null = null;

  /** The key under which a `PlacementEntry` contains the vendor's own id for the placement. */
  protected abstract readonly placementKey: string;
  /** Reads the vendor's account from the configuration. Returns false if it is incomplete. */
  protected abstract setUp(config: NetworkConfig, entries: readonly PlacementEntry[]): boolean;
  /** Starts the plugin, and finally calls `ready`. Throws if there is no plugin. */
  protected abstract start(): void;
  protected abstract fetch(kind: Kind, placement: string): void;
  protected abstract open(kind: Kind, placement: string): void;

  configure(config: NetworkConfig, entries: readonly PlacementEntry[]): void {
    if (!isPhoneApp() || !this.setUp(config, entries)) {
      this.fail();
      return;
    }
    device.then(() => this.start()).catch(this.fail);
  }
  override requestAd(entry: PlacementEntry): void {
    const kind = kindOf(entry);
    this.wanted = kind;
    if (this.states[kind] === 'ready') {
      this.report(AdapterEvent.AD_READY);
      return;
    }
    this.setVisible(true);
    this.states[kind] = 'loading';
    this.attempt(() => this.fetch(kind, getConfigValue(entry, this.placementKey, '')));
  }
  showAd(entry: PlacementEntry): void {
    const kind = kindOf(entry);
    if (this.states[kind] !== 'ready') {
      this.end(AdapterEvent.NO_AD, null);
      return;
    }
    this.states[kind] = 'showing';
    this.attempt(() => this.open(kind, getConfigValue(entry, this.placementKey, '')));
  }
  /**
   * Cancels the show. Doesn't report `AD_CLOSED`, because no advertisement has appeared: it would have covered the
   * close button.
   */
  override closeAd(): void {
    this.cancel();
  }
  protected override stop(): void {
    this.wanted = null;
  }

  // handlers that subclasses add to the plugin's events

  protected onLoaded(kind: Kind): void {
    if (this.states[kind] !== 'loading') return;
    this.states[kind] = 'ready';
    if (this.wanted === kind) this.report(AdapterEvent.AD_READY);
  }
  protected onFailed(kind: Kind, event: AdapterEvent = AdapterEvent.AD_FAILED): void {
    this.states[kind] = 'none';
    if (this.wanted === kind) this.end(event, null);
  }
  protected onShown(): void {
    this.reportVisible();
  }
  protected onClosed(kind: Kind): void {
    if (this.states[kind] !== 'showing') return;
    this.states[kind] = 'none';
    if (this.wanted === kind) this.end(AdapterEvent.AD_COMPLETED, null);
  }
  protected override log(): void {}
}
