import { on } from '../../core/SdkEventBus';
import { AdChannel, channels, type PlacementEntry } from '../AdChannel';
import * as adContainer from '../adContainer';
import { AdapterEvent, AdResult, PlacementType } from '../codes';
import { getGameSize } from '../gameSize';
import { type AdNetworkAdapter, NetworkConfig } from './AdNetworkAdapter';

/** How a network differs from the others. */
export interface Network {
  /** In the configuration. */
  readonly name: string;
  readonly adapter: () => AdNetworkAdapter;
  /** Asks for the opening advertisement as soon as it can, not when that is to be shown. */
  readonly isPrefetching?: boolean;
  /** Fails when asked again before it has answered. The others then answer the newest question. */
  readonly refusesWhenBusy?: boolean;
}
/** Makes a network known to the configuration. */
export function addNetwork(network: Network): void {
  channels.set(network.name, () => new NetworkChannel(network, network.adapter()));
}

const SERVED: readonly PlacementType[] = [PlacementType.INTERSTITIAL, PlacementType.REWARDED];

/** Leads a vendor's adapter through request and show. */
export class NetworkChannel extends AdChannel {
  constructor(
    private readonly network: Network,
    private readonly adapter: AdNetworkAdapter,
  ) {
    super(adapter.name);
  }
  configure(provider: object): void {
    const { adapter } = this;
    adapter.connect(this);
    if (adapter.resize) on('window.resize', () => adapter.resize?.(getGameSize()));
    adapter.configure(new NetworkConfig(provider), this.entries);
  }
  protected override take(event: AdapterEvent): void {
    super.take(event);
    if (event !== AdapterEvent.LOADED || !this.network.isPrefetching || this.state !== 'idle') return;
    const opening = this.entries.find(({ gamePlacementName }) => gamePlacementName === 'preroll');
    if (opening && SERVED.includes(opening.gamePlacementType)) this.request(opening);
  }
  private request(entry: PlacementEntry): void {
    this.state = 'requesting';
    this.adapter.requestAd(entry);
  }
  protected proceed(entry: PlacementEntry): void {
    const { adapter } = this;
    if (!SERVED.includes(entry.gamePlacementType)) {
      this.finish(AdResult.ERROR);
      return;
    }
    switch (this.state) {
      case 'idle':
        if (adapter.loadingDelay !== null) adContainer.armCloseButton(adapter.loadingDelay, false, this.close);
        this.request(entry);
        break;
      case 'ready':
        this.state = 'showing';
        adContainer.armCloseButton(adapter.closeDelay, true, this.close);
        adapter.showAd(entry);
        break;
      case 'requesting':
      case 'showing':
        if (this.network.refusesWhenBusy) this.finish(AdResult.SHOW_FAILED);
    }
  }
  protected override stop(isCancelled: boolean): void {
    if (isCancelled) this.adapter.cancel();
    else this.adapter.closeAd();
  }
  override queryConsentStatus(_onStatus: (status: string) => void, onError: (message: string) => void): void {
    onError('no consent wnd');
  }
}
