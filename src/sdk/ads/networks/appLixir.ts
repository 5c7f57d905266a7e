/*
 * Runs the vendor's video unit through the page function `invokeApplixirVideoUnit`. `configure`
 * reads the zone and makes sure that the function's script is requested, `ready` adds the elements
 * it needs, and `showAd` calls it. The outcome arrives as a status text, which `answers`
 * translates into the event that ends the show.
 */
import { settings } from '../../core/settings';
import * as adContainer from '../adContainer';
import { AdapterEvent } from '../codes';
import { AdNetworkAdapter, type NetworkConfig } from './AdNetworkAdapter';
import { loadIma } from './ima';
import { addNetwork } from './NetworkChannel';

const page = globalThis as { invokeApplixirVideoUnit?: (options: object) => void };

/** The events that are reported for the vendor's status values. Other values are ignored. */
const answers = new Map<string, AdapterEvent>([
  ['ads-unavailable', AdapterEvent.NO_AD],
  ['ad-fallback', AdapterEvent.AD_COMPLETED],
  ['ad-interrupted', AdapterEvent.AD_COMPLETED],
  ['ad-watched', AdapterEvent.AD_COMPLETED],
  ['ad-blocker', AdapterEvent.LOAD_FAILED],
  ['network-error', AdapterEvent.LOAD_FAILED],
  ['cors-error', AdapterEvent.LOAD_FAILED],
  ['no-zoneId', AdapterEvent.LOAD_FAILED],
]);

class ApplixirAdapter extends AdNetworkAdapter {
  protected override readonly logsClosing = false;
  private options = {};

  configure(config: NetworkConfig): void {
    const { script, zone } = settings.ads.networks.applixir;
    // Text that doesn't start with a number gives NaN, which fails the check below just as zone 0
    // does; '2050' gives 2050.
    const zoneId = Number.parseInt(config.get('zoneId', zone), 10);
    this.readDelay(config);
    this.options = { zoneId, fallback: Number.parseInt(config.get('fallback', '1'), 10) };
    // The order matters: a function already on the page makes the script setting unnecessary, so
    // it is tested first. Otherwise the vendor's script is loaded after the IMA library has
    // loaded.
    if (!zoneId) this.fail();
    else if (page.invokeApplixirVideoUnit) this.ready();
    else if (!script) this.fail();
    else loadIma(() => this.load(script, 'invokeApplixirVideoUnit'), this.fail);
  }
  /** Adds the two elements that the vendor's script looks for. */
  protected override ready(): void {
    this.box = adContainer.addBox('applixir_vanishing_div');
    // The frame may already exist on the page; a second one would duplicate its id.
    if (!document.getElementById('applixir_parent')) {
      const frame = document.createElement('iframe');
      frame.id = 'applixir_parent';
      frame.style.border = '0';
      this.box.append(frame);
    }
    super.ready();
  }
  override requestAd(): void {
    // Nothing is asked of the vendor yet. Whether an advertisement exists turns out during the
    // show, for example by 'ads-unavailable', which ends it with `NO_AD`.
    this.report(AdapterEvent.AD_READY);
  }
  showAd(): void {
    this.setVisible(true);
    const adStatusCb = this.during((status: string) => {
      // A status that isn't in the table gives undefined and leaves the show running;
      // 'ad-interrupted' ends it as completed, like 'ad-watched'.
      const event = answers.get(status);
      if (event !== undefined) this.end(event, null);
    });
    this.attempt(() => page.invokeApplixirVideoUnit?.({ ...this.options, adStatusCb }));
  }
}
addNetwork({ name: 'applixir', adapter: () => new ApplixirAdapter('applixir'), isPrefetching: true });
