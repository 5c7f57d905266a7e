import { getGameSize } from '../../core/SdkRoot';
import { AdChannel, channelFactories, type PlacementEntry } from '../AdChannel';
import * as adContainer from '../adContainer';
import { AdapterEvent, AdResult, PlacementType } from '../codes';
import { type AdNetworkAdapter, NetworkConfig } from './AdNetworkAdapter';

/** An advertising network, and the options by which it differs from others. */
export interface Network {
  /** The network's name in the configuration. */
  readonly name: string;
  readonly adapter: () => AdNetworkAdapter;
  /** Requests the opening advertisement as soon as the network is ready, not only when it is to be shown. */
  readonly isPrefetching?: boolean;
  /**
   * True: a show fails if an earlier request is still pending. False: the show waits for that request and uses its
   * advertisement.
   */
  readonly refusesWhenBusy?: boolean;
}
/** Registers a network, so that the configuration can use it. */
export function addNetwork(network: Network): void {
  channelFactories.set(network.name, () => new NetworkChannel(network, network.adapter()));
}

const SERVED: readonly PlacementType[] = [PlacementType.INTERSTITIAL, PlacementType.REWARDED];

/** Requests and shows advertisements through a vendor's adapter. */
export class NetworkChannel extends AdChannel {
  constructor(
    private readonly network: Network,
    private readonly adapter: AdNetworkAdapter,
  ) {
    super();
  }
  configure(provider: object): void {
    const { adapter } = this;
    adapter.connect(this);
    if (adapter.resize) addEventListener('resize', () => adapter.resize?.(getGameSize()));
    adapter.configure(new NetworkConfig(provider), this.entries);
  }
  override handle(event: AdapterEvent): void {
    super.handle(event);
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
}
