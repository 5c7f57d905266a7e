import { request } from '../../core/HttpLoader';
import { isWebAddress, openPage } from '../../core/SdkUtils';
import { settings } from '../../core/settings';
import { shared } from '../../core/shared';
import * as AdStatsClient from '../../reports/AdStatsClient';
import { StoreButtonsPanel } from '../../ui/StoreButtonsPanel';
import type { Done } from '../AdChannel';
import { AdResult } from '../codes';
import { getBundle, getDomain, withIdentity } from '../identity';
import type { LinkUnit } from './PlacementUnit';

/** Where a tap on the maker's logo leads. Pages of the maker know that; others ask a server. */
export class LogoLinkUnit implements LinkUnit {
  private target = settings.ads.logoTarget;
  private isReady = false;

  applySettings(): void {
    this.isReady = ['quillmarsh', 'dunmerry', 'velmora'].includes(shared.provider?.name ?? '');
    if (this.isReady || !settings.ads.logoLink) return;
    const address = withIdentity(settings.ads.logoLink, { bundle: getBundle(['other']), domain: getDomain() });
    request({ url: address, contentType: 'text' })
      .then((answer) => {
        const { logourl } = JSON.parse(answer);
        if (logourl) this.target = String(logourl);
        this.isReady = true;
      })
      .catch(() => {});
  }
  get leadsSomewhere(): boolean {
    return this.isReady && this.target !== '' && isWebAddress(this.target);
  }
  open(done: Done): void {
    if (!this.leadsSomewhere) {
      done(AdResult.ERROR);
      return;
    }
    openPage(this.target);
    AdStatsClient.logEvent('logo', 'Velmora');
    done(AdResult.SHOWN);
  }
}

/** The game's pages in the stores: asked for once, whatever number of placements shows them. */
let links: Promise<void> | null = null;

export class StoreButtonsUnit implements LinkUnit {
  readonly leadsSomewhere = true;

  applySettings(): void {
    links ??= this.fetch();
    links.catch(() => {});
  }
  private async fetch(): Promise<void> {
    const { moreGames } = settings.ads;
    const bundle = getBundle(['quillmarsh', 'dunmerry', 'other', 'velmora']);
    const url = moreGames && withIdentity(`${moreGames}/store_buttons.php`, { bundle });
    StoreButtonsPanel.getInstance().configure(JSON.parse(await request({ url, contentType: 'text' })));
  }
  open(done: Done): void {
    (links ?? Promise.reject()).then(
      () => {
        StoreButtonsPanel.getInstance().show();
        done(AdResult.SHOWN);
      },
      () => done(AdResult.ERROR),
    );
  }
}
