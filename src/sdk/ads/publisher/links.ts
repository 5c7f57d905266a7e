import { request } from '../../core/HttpLoader';
import { isWebAddress, openPage } from '../../core/SdkUtils';
import { settings } from '../../core/settings';
import { shared } from '../../core/shared';
import * as AdStatsClient from '../../reports/AdStatsClient';
import { StoreButtonsPanel } from '../../ui/StoreButtonsPanel';
import type { Done } from '../AdChannel';
import { AdResult } from '../codes';
import { getDomain, getPageBundle, withIdentity } from '../identity';
import type { LinkUnit } from './PlacementUnit';

/** Where a tap on the maker's logo leads. Pages of the maker know that; others ask a server. */
export class LogoLinkUnit implements LinkUnit {
  /** Empty: nowhere. */
  private target = '';
  /** Of the server. While it is awaited, the logo counts as a link: the game asks once whether it is one. */
  private answer: Promise<void> | null = null;

  applySettings(): void {
    const { logoLink, logoTarget } = settings.ads;
    if (['quillmarsh', 'dunmerry', 'velmora'].includes(shared.provider?.name ?? '')) this.target = logoTarget;
    else if (logoLink)
      this.answer = this.fetchTarget(logoLink).finally(() => {
        this.answer = null;
      });
  }
  private async fetchTarget(server: string): Promise<void> {
    const url = withIdentity(server, { bundle: getPageBundle(['other']), domain: getDomain() });
    try {
      const { logourl } = JSON.parse(await request({ url, contentType: 'text/plain' }));
      this.target = String(logourl || settings.ads.logoTarget);
    } catch {
      // without an answer it stays a picture
    }
  }
  get leadsSomewhere(): boolean {
    return this.answer !== null || (this.target !== '' && isWebAddress(this.target));
  }
  async open(done: Done): Promise<void> {
    await this.answer;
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
    const bundle = getPageBundle(['quillmarsh', 'dunmerry', 'other', 'velmora']);
    const url = moreGames && withIdentity(`${moreGames}/store_buttons.php`, { bundle });
    StoreButtonsPanel.getInstance().configure(JSON.parse(await request({ url, contentType: 'text/plain' })));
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
