/*
 * Shows HTML5 advertisements in slots that the vendor's script creates. Each show opens a slot,
 * displays it once it has loaded and destroys it when the show stops. A resize during a show
 * replaces the slot with a new one for the same entry, up to a limit. Configuring comes first,
 * because each slot reads its options from the stored configuration.
 */
import { settings } from '../../core/settings';
import type { PlacementEntry } from '../AdChannel';
import * as adContainer from '../adContainer';
import { AdapterEvent } from '../codes';
import { AdNetworkAdapter, type NetworkConfig } from './AdNetworkAdapter';
import { addNetwork } from './NetworkChannel';

interface Slot {
  readonly state: string;
  show(): void;
  destroy(): void;
}
const page = globalThis as { LSM_Slot?: (options: object) => Slot };
/** How often a show may replace its slot when the window is resized. Slots can't change their size. */
const RENEWALS = 3;

class LifeStreetHtml5Adapter extends AdNetworkAdapter {
  private config: NetworkConfig | null = null;
  private entry: PlacementEntry | null = null;
  private slot: Slot | null = null;
  private renewals = 0;

  configure(config: NetworkConfig): void {
    this.config = config;
    this.box = adContainer.addBox(`${this.name}Div`);
    const own = settings.ads.networks.lifestreet_html5;
    const site = config.get('site_id', own.site);
    // If the server or the site is missing, an empty value is passed instead of an incomplete
    // address.
    this.load(own.server && site && `${own.server}/getad?site=${site}`, 'LSM_Slot');
  }
  showAd(entry: PlacementEntry): void {
    this.entry = entry;
    this.renewals = 0;
    this.open(entry);
  }
  private open({ gamePlacementName }: PlacementEntry): void {
    const own = settings.ads.networks.lifestreet_html5;
    const get = (key: string, initial = ''): string => this.config?.of(gamePlacementName, key, initial) ?? '';
    const { clientWidth, clientHeight } = adContainer.layer;
    const type = get('ad_type');
    this.attempt(() => {
      this.slot =
        page.LSM_Slot?.({
          adkey: get('adkey', own.key),
          slot: `slot${get('slot_id', own.slot)}`,
          _render_div_id: `${this.name}Div`,
          _preload: 'wait',
          _onnobid: this.during(() => this.end(AdapterEvent.NO_AD, "ad isn't available")),
          _onhide: this.during(this.complete),
          _onload: this.during((slot: Slot) => {
            // A slot that was replaced during loading may still report that it has loaded. The
            // comparison ignores it, so only the current slot is shown.
            if (slot !== this.slot || slot.state === 'error') return;
            this.setVisible(true);
            slot.show();
            this.reportVisible();
          }),
          _onaction: () => {},
          ...(type && { _ad_type: type }),
          ...(get('ad_size_width') && get('ad_size_height') && { ad_size: `${clientWidth}x${clientHeight}` }),
        }) ?? null;
    });
  }
  override resize(): void {
    if (!this.slot || !this.entry) return;
    // The counter is compared before it is raised: the first three resizes see 0, 1 and 2 and
    // renew the slot, the fourth sees 3 and ends the show.
    if (this.renewals++ === RENEWALS) {
      this.end(AdapterEvent.AD_CLOSED, 'resize ad is not available');
      return;
    }
    this.drop();
    this.log('complete_ad', 'resize ad');
    this.open(this.entry);
  }
  private drop(): void {
    const { slot } = this;
    // Cleared before `destroy`, so that a late `_onload` no longer matches the current slot.
    this.slot = null;
    slot?.destroy();
  }
  protected override stop(): void {
    this.drop();
  }
}
addNetwork({ name: 'lifestreet_html5', adapter: () => new LifeStreetHtml5Adapter('lifestreet_html5') });
