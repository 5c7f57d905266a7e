/*
 * Plays prerolls of the ad network yolla: it loads the network's script from the settings and has
 * the ad drawn into a box in the ad container. The box and the preroll call must use the same id,
 * the adapter's name plus `Div`.
 */
import type { Size } from '../../core/SdkRoot';
import { settings } from '../../core/settings';
import * as adContainer from '../adContainer';
import { AdapterEvent } from '../codes';
import { AdNetworkAdapter } from './AdNetworkAdapter';
import { addNetwork } from './NetworkChannel';

const page = globalThis as {
  YMPB?: { preroll(box: string, done: (answer?: { readonly error?: unknown }) => void): void };
};

class YollaAdapter extends AdNetworkAdapter {
  configure(): void {
    this.box = adContainer.addBox(`${this.name}Div`);
    this.load(settings.ads.networks.yolla.script, 'YMPB');
  }
  showAd(): void {
    this.setVisible(true);
    adContainer.showSpinner(false);
    this.attempt(() =>
      page.YMPB?.preroll(
        `${this.name}Div`,
        this.during((answer) => {
          // An answer without `error`, or no answer at all, counts as a completed ad.
          if (answer?.error) this.end(AdapterEvent.NO_AD, "ad isn't available");
          else this.complete();
        }),
      ),
    );
  }
  override resize({ width, height }: Size): void {
    if (this.box) Object.assign(this.box.style, { width: `${width}px`, height: `${height}px` });
  }
}
addNetwork({ name: 'yolla', adapter: () => new YollaAdapter('yolla') });
