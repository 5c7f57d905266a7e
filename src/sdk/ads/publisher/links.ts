import { request } from '../../core/request';
import { isWebAddress, openPage } from '../../core/SdkUtils';
import { settings } from '../../core/settings';
import { provider as portal } from '../../portals/ProviderSelector';
import * as AdStatsClient from '../../reports/AdStatsClient';
import { StoreButtonsPanel } from '../../ui/StoreButtonsPanel';
import type { Done } from '../AdChannel';
import { AdResult } from '../codes';
import { getPageBundle, withIdentity } from '../identity';
import type { LinkUnit } from './PlacementUnit';

/**
 * The link that the maker's logo opens. On the maker's own pages its address is in the settings, on other pages a
 * server provides it.
 */
export class LogoLinkUnit implements LinkUnit {
  /** The address that the logo opens. Empty: the logo isn't a link. */
  private target = '';
  /**
   * The pending request for the link. Until it ends, `hasTarget` is true: games check only once whether the logo can be
   * clicked.
   */
  private answer: Promise<void> | null = null;

  applySettings(): void {
    const { logoLink, logoTarget } = settings.ads;
    if (portal.owner === 'publisher') this.target = logoTarget;
    else if (logoLink)
      this.answer = this.fetchTarget(logoLink).finally(() => {
        this.answer = null;
      });
  }
  private async fetchTarget(server: string): Promise<void> {
    const url = withIdentity(server, { bundle: getPageBundle(), domain: portal.host });
    try {
      const { logourl } = JSON.parse(await request({ url, contentType: 'text/plain' }));
      this.target = String(logourl || settings.ads.logoTarget);
    } catch {
      // without an answer, the logo has no link
    }
  }
  get hasTarget(): boolean {
    return this.answer !== null || (this.target !== '' && isWebAddress(this.target));
  }
  async open(done: Done): Promise<void> {
    await this.answer;
    if (!this.hasTarget) {
      done(AdResult.ERROR);
      return;
    }
    openPage(this.target);
    AdStatsClient.logEvent('logo', 'Velmora');
    done(AdResult.SHOWN);
  }
}

/** The request for the game's pages in the stores, shared by all placements. */
let links: Promise<void> | null = null;

export class StoreButtonsUnit implements LinkUnit {
  readonly hasTarget = true;

  applySettings(): void {
    links ??= this.fetch();
    links.catch(() => {});
  }
  private async fetch(): Promise<void> {
    const { moreGames } = settings.ads;
    const url = moreGames && withIdentity(`${moreGames}/store_buttons.php`, { bundle: getPageBundle() });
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
