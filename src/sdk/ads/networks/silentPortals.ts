// Two portals that show an advertisement over the game on request, but never report its end.
import { AdapterEvent } from '../codes';
import { AdNetworkAdapter, BUTTON_BELOW } from './AdNetworkAdapter';
import { addNetwork } from './NetworkChannel';

const page = globalThis as {
  readonly FAPI?: { readonly initialized: boolean; invokeUIMethod(method: string): void };
  readonly iConsole?: { readonly ads: { show(options: object): void } };
};
/** The longest advertisement, in ms. After this time, the game continues. */
const DURATION = 15_000;

/**
 * Contains what both portals share: a show calls the portal through `open`, and a timer ends it in
 * place of the missing event. Subclasses add the call itself and the checks before it.
 */
abstract class SilentPortalAdapter extends AdNetworkAdapter {
  protected override readonly logsClosing = false;
  override closeDelay = BUTTON_BELOW;
  private timer: ReturnType<typeof setTimeout> | undefined;
  protected abstract open(): void;

  showAd(): void {
    this.setVisible(false);
    this.attempt(() => {
      this.open();
      this.report(AdapterEvent.AD_STARTED);
      // Set only after `open` has returned, so an exception there leaves no timer behind.
      this.timer = setTimeout(() => this.end(AdapterEvent.AD_COMPLETED, null), DURATION);
    });
  }
  protected override stop(): void {
    // Otherwise the timer of a show that was closed after 5 seconds would still fire 10 seconds
    // later and could end the next show.
    clearTimeout(this.timer);
  }
}

class OkAdapter extends SilentPortalAdapter {
  configure(): void {
    if (page.FAPI) this.ready();
    else this.fail();
  }
  override requestAd(): void {
    this.log('request_ad');
    // The portal's object can exist before it is initialized, so this is checked at each request
    // and not in `configure`.
    if (page.FAPI?.initialized) this.report(AdapterEvent.AD_READY);
    else this.end(AdapterEvent.AD_FAILED, 'Game is not started! Wait...');
  }
  protected open(): void {
    page.FAPI?.invokeUIMethod('showAd');
  }
}
addNetwork({ name: 'ok', adapter: () => new OkAdapter('ok'), isPrefetching: true });

class IWinAdAdapter extends SilentPortalAdapter {
  configure(): void {
    if (page.iConsole) this.ready();
    else this.fail();
  }
  override requestAd(): void {
    // Nothing is asked of the portal here, so an unavailable advertisement isn't noticed.
    this.report(AdapterEvent.AD_READY);
  }
  protected open(): void {
    page.iConsole?.ads.show({ type: 'interstitial' });
  }
}
addNetwork({ name: 'iwin', adapter: () => new IWinAdAdapter('iwin'), isPrefetching: true });
