/*
 * Lets the portal's `AdVideo` object render a video into a box that this adapter adds. `configure`
 * requests the script, `ready` prepares the box, and each show creates a new `AdVideo`. Its final
 * callback ends the show.
 */
import { settings } from '../../core/settings';
import type { PlacementEntry } from '../AdChannel';
import * as adContainer from '../adContainer';
import { AdapterEvent } from '../codes';
import { AdNetworkAdapter, type NetworkConfig } from './AdNetworkAdapter';
import { addNetwork } from './NetworkChannel';

const page = globalThis as unknown as {
  readonly __ark_ads__: { readonly AdVideo: new () => { render(options: object): void } };
};
/**
 * Used both for the box and as the render target, so the two can't drift apart.
 */
const ID = 'ark_pre-roll';

class ArkadiumAdapter extends AdNetworkAdapter {
  configure(config: NetworkConfig): void {
    this.readDelay(config);
    this.load(settings.ads.networks.arkadium.script, '__ark_ads__');
  }
  protected override ready(): void {
    this.box = adContainer.addBox(ID);
    // keeps the box centred when the portal's script gives it the size of its video player
    Object.assign(this.box.style, { background: '#808080', margin: 'auto', right: '0', bottom: '0' });
    // Comes last, so that the box exists before a show can be started.
    super.ready();
  }
  showAd({ gamePlacementName }: PlacementEntry): void {
    this.setVisible(true);
    this.attempt(() => {
      // 'midroll' becomes 'mid-roll', any other placement name 'pre-roll'. The final callback
      // brings no result, so the show counts as completed either way.
      new page.__ark_ads__.AdVideo().render({
        element: ID,
        type: gamePlacementName === 'midroll' ? 'mid-roll' : 'pre-roll',
        product: 'arena',
        finalCallback: this.during(() =>
          this.end(AdapterEvent.AD_COMPLETED, "Unknown(arkadium doesn't return error or success)"),
        ),
      });
      // Not reached if `render` throws, so the spinner isn't hidden by a failed start.
      adContainer.showSpinner(false);
    });
  }
}
addNetwork({ name: 'arkadium', adapter: () => new ArkadiumAdapter('arkadium'), isPrefetching: true });
