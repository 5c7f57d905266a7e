/*
 * Asks the publisher's server whether it has a promotion page and, if so, loads that page into a
 * frame over the game. `load` thus takes two steps, and `show` may follow only after the second.
 * If there is no offer or the request fails, the placement counts as shown.
 */
import { request } from '../../core/request';
import { settings } from '../../core/settings';
import { provider as portal } from '../../portals/ProviderSelector';
import { AdResult } from '../codes';
import { withIdentity } from '../identity';
import { FramedPage } from './FramedPage';
import { moreAppsTypeOf, PlacementUnit } from './PlacementUnit';

/** A promotion page on the web, which the publisher's server may offer. */
export class PageInterstitialUnit extends PlacementUnit {
  private readonly page = new FramedPage();
  /**
   * Raised by `load` and `hide`. An answer whose number is no longer current is dropped, so it
   * can't load a page after `hide`.
   */
  private turn = 0;

  load(done: (failure?: AdResult) => void): void {
    const server = settings.ads.moreGames;
    const type = moreAppsTypeOf(this.getText('more_apps_type'));
    if (!server) {
      done(AdResult.ERROR);
      return;
    }
    const turn = ++this.turn;
    const place = { market: 'html5', domain: portal.host };
    const none = (): void => done(AdResult.SHOWN); // counts as shown, so that no other network is tried
    request({ url: withIdentity(`${server}/check_interstitial.php`, place), contentType: 'text/plain' })
      .then((answer) => {
        if (turn !== this.turn) return;
        if (Number(JSON.parse(answer).available) !== 1 || type !== 'iframe') none();
        else
          this.page.load(withIdentity(`${server}/interstitial.php`, { more_apps_type: type, ...place }), () => done());
      })
      .catch(none);
  }
  show(end: () => void): void {
    this.page.show(() => {
      this.hide();
      end();
    });
  }
  hide(): void {
    this.turn++;
    this.page.close();
  }
}
