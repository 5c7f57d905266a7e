/*
 * Shows advertisements through commands pushed to the global `adsbygoogle`. `configure` requests
 * the vendor's script with the client id in its address, `ready` turns on preloading, and `showAd`
 * pushes one command per show. The global is looked up again at each push, so a command goes to
 * the object that the page holds at that moment.
 */
import { settings } from '../../core/settings';
import type { PlacementEntry } from '../AdChannel';
import * as adContainer from '../adContainer';
import { AdapterEvent } from '../codes';
import { AdNetworkAdapter, type NetworkConfig } from './AdNetworkAdapter';
import { addNetwork } from './NetworkChannel';

const page = globalThis as { adsbygoogle?: { push(command: object): void } };

/**
 * The vendor decides whether to show an advertisement while the game pauses, and only reports when the game may
 * continue.
 */
class AdSenseTagAdapter extends AdNetworkAdapter {
  configure(config: NetworkConfig): void {
    const own = settings.ads.networks.adsbygoogle;
    const client = config.get('client', own.client);
    const channel = config.get('channel');
    this.readDelay(config);
    // If the server or the client is empty, an empty string is passed on instead of an incomplete
    // address.
    this.load(own.server && client && `${own.server}/pagead/js/adsbygoogle.js?client=${client}`, 'adsbygoogle', {
      'data-ad-frequency-hint': '30s',
      ...(channel && { 'data-ad-channel': channel }),
    });
  }
  protected override ready(): void {
    // Pushed before the base class learns that the network is ready, so that preloading is
    // requested ahead of the first show.
    page.adsbygoogle?.push({ preloadAdBreaks: 'on' });
    super.ready();
  }
  showAd({ gamePlacementName }: PlacementEntry): void {
    this.setVisible(true);
    this.attempt(() => {
      adContainer.showSpinner(false);
      // A 'midroll' placement is sent as 'next', other names as 'preroll'. The callback carries no
      // result, so a break without an advertisement also ends as `AD_COMPLETED`.
      page.adsbygoogle?.push({
        type: gamePlacementName === 'midroll' ? 'next' : 'preroll',
        adBreakDone: this.during(() =>
          this.end(AdapterEvent.AD_COMPLETED, "Unknown(googleads doesn't return error or success)"),
        ),
      });
    });
  }
}
addNetwork({ name: 'adsbygoogle', adapter: () => new AdSenseTagAdapter('adsense'), refusesWhenBusy: true });
