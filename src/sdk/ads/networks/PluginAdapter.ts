import { isPhoneApp } from '../../core/SdkUtils';
import { getConfigValue, type PlacementEntry } from '../AdChannel';
import { AdapterEvent, ContainerMode, PlacementType } from '../codes';
import { AdNetworkAdapter, BUTTON_BELOW, type NetworkConfig } from './AdNetworkAdapter';

const device = new Promise((resolve) => document.addEventListener('deviceready', resolve, { once: true }));

export type Kind = 'interstitial' | 'rewarded';
export const kindOf = ({ gamePlacementType }: PlacementEntry): Kind =>
  gamePlacementType === PlacementType.REWARDED ? 'rewarded' : 'interstitial';

/** A network of the phone, which shows its advertisements over the whole app. Its plugin may tell things twice. */
export abstract class PluginAdapter extends AdNetworkAdapter {
  override closeDelay = BUTTON_BELOW;
  private readonly states = { interstitial: 'none', rewarded: 'none' };
  /** Somebody waits for it. What nobody waits for is kept for the next time. */
  private wanted: Kind | null = null;

  /** In the placement's entry: what the network calls the placement. */
  protected abstract readonly placementKey: string;
  /** False: the account lacks something. */
  protected abstract setUp(config: NetworkConfig, entries: readonly PlacementEntry[]): boolean;
  /** Begins, or throws where there is no plugin, and calls `ready` in the end. */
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
  /** The plugin's advertisements have a button of their own: ours is seen where none has come. */
  override closeAd(): void {
    this.cancel();
  }
  protected override stop(): void {
    this.wanted = null;
  }

  // what plugins tell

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
    this.reportMode(ContainerMode.AD_VISIBLE);
    this.report(AdapterEvent.AD_STARTED);
  }
  protected onClosed(kind: Kind): void {
    if (this.states[kind] !== 'showing') return;
    this.states[kind] = 'none';
    if (this.wanted === kind) this.end(AdapterEvent.AD_COMPLETED, null);
  }
  protected override log(): void {}
}
