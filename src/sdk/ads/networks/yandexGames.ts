/*
 * Shows the fullscreen advertisements of the Yandex Games portal. `configure` loads the script
 * unless its global exists, awaits `init` and only then calls `ready`; a failure on the way goes
 * to `fail`. `showAd` passes callbacks that translate the portal's reports into the adapter's own
 * events.
 */
import { isMobile } from '../../core/browser';
import { addScript } from '../../core/SdkUtils';
import { settings } from '../../core/settings';
import * as adContainer from '../adContainer';
import { AdapterEvent } from '../codes';
import { AdNetworkAdapter } from './AdNetworkAdapter';
import { addNetwork } from './NetworkChannel';

interface Callbacks {
  onOpen(): void;
  onClose(wasShown: boolean): void;
  onError(error: unknown): void;
  onOffline(): void;
}
interface Sdk {
  readonly adv: { showFullscreenAdv(options: { readonly callbacks: Callbacks }): void };
}
const page = globalThis as { readonly YaGames?: { init(): Promise<Sdk> } };
const divs = (): Element[] => [...document.body.children].filter(({ tagName }) => tagName === 'DIV');

class YandexGamesAdapter extends AdNetworkAdapter {
  protected override readonly logsClosing = false;
  private sdk: Sdk | null = null;

  configure(): void {
    this.box = adContainer.addBox(`${this.name}Div`);
    const script = page.YaGames ? Promise.resolve() : addScript(settings.ads.networks.yandexgames.script);
    script
      .then(() => page.YaGames?.init())
      .then((sdk) => {
        // The global can still be missing after the script has loaded; throwing leads to `fail`
        // instead of `ready`.
        if (!sdk) throw new Error();
        this.sdk = sdk;
        this.ready();
      })
      .catch(this.fail);
  }
  showAd(): void {
    this.setVisible(true);
    // Taken before the portal is called, so that `onOpen` can tell newly added divs from those
    // already there.
    const known = new Set(divs());
    const none = this.during((error: unknown) => this.end(AdapterEvent.AD_FAILED, error));
    this.attempt(() =>
      this.sdk?.adv.showFullscreenAdv({
        callbacks: {
          onOpen: this.during(() => {
            this.reportVisible();
            // on desktops, the portal adds the advertisement to the page, where our layer would cover it
            if (!isMobile) this.box?.append(...divs().filter((div) => !known.has(div)));
          }),
          onClose: this.during((wasShown) => {
            // The portal also calls `onClose` if nothing was shown, which must not count as a
            // completed advertisement.
            if (wasShown) this.complete();
            else this.end(AdapterEvent.AD_CLOSED, 'Unknown error');
          }),
          onError: none,
          onOffline: () => none("ad isn't available"),
        },
      }),
    );
  }
}
addNetwork({ name: 'yandexgames', adapter: () => new YandexGamesAdapter('yandexgames'), isPrefetching: true });
