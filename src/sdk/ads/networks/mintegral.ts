/*
 * Shows advertisements through the vendor's global `Vijs` object. Configuring loads and
 * initializes the script, or uses the object that is already on the page. Each show requests an
 * advertisement for the placement's unit, and the callbacks given with the request display it or
 * end the show.
 */
import { addScript } from '../../core/SdkUtils';
import { settings } from '../../core/settings';
import type { PlacementEntry } from '../AdChannel';
import * as adContainer from '../adContainer';
import { AdapterEvent } from '../codes';
import { AdNetworkAdapter, type NetworkConfig } from './AdNetworkAdapter';
import { addNetwork } from './NetworkChannel';

interface Handle {
  show(): void;
}
const page = globalThis as { Vijs?: { init(script: HTMLElement): void; setAD(options: object): Handle } };

class MintegralAdapter extends AdNetworkAdapter {
  private config: NetworkConfig | null = null;

  configure(config: NetworkConfig): void {
    this.config = config;
    this.box = adContainer.addBox(`${this.name}Div`);
    if (page.Vijs) {
      this.ready();
      return;
    }
    const { server } = settings.ads.networks.mintegral;
    const account = { sign: config.get('sign'), appid: config.get('appid') };
    addScript(server && `${server}/bin/vijs.js`, account)
      .then((script) => {
        // The exception leads to the `catch` below, so a script that doesn't define `Vijs` is
        // treated like one that didn't load.
        if (!page.Vijs) throw new Error();
        page.Vijs.init(script);
        this.ready();
      })
      .catch(this.fail);
  }
  showAd({ gamePlacementName }: PlacementEntry): void {
    const unit = this.config?.of(gamePlacementName, 'unitid', settings.ads.networks.mintegral.unit);
    if (!unit) {
      this.end(AdapterEvent.NO_AD, "ad isn't available");
      return;
    }
    // Declared outside the call because `onReady` needs the handle that `setAD` returns. If
    // `onReady` ran before that return, the handle would still be undefined, and the show would
    // end without an advertisement.
    let handle: Handle | undefined;
    this.attempt(() => {
      handle = page.Vijs?.setAD({
        unitid: unit,
        onReady: this.during(() => {
          if (!handle) {
            this.end(AdapterEvent.NO_AD, "ad isn't available");
            return;
          }
          this.setVisible(true);
          handle.show();
          this.reportVisible();
        }),
        onError: this.during((error?: { readonly msg?: string }) => this.end(AdapterEvent.NO_AD, error?.msg)),
        onComplete: this.during(this.complete),
      });
    });
  }
}
addNetwork({ name: 'mintegral', adapter: () => new MintegralAdapter('mintegral') });
