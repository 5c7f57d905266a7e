/*
 * Shows advertisements through the portal's own SDK object. Configuring loads the portal's script,
 * subscribes to its events and reports readiness once the SDK is initialized. A show then only
 * requests an advertisement, and the events that follow make it visible and end it.
 */
import { addScript } from '../../core/SdkUtils';
import { settings } from '../../core/settings';
import * as adContainer from '../adContainer';
import { AdapterEvent } from '../codes';
import { AdNetworkAdapter } from './AdNetworkAdapter';
import { addNetwork } from './NetworkChannel';

interface Sdk {
  addEventListener(event: string, listener: (event: { readonly error?: unknown }) => void): void;
  init(): void;
  requestAd(): void;
}
const page = globalThis as unknown as {
  readonly CrazyGames: { readonly CrazySDK: { getInstance(): Sdk } };
};

class CrazyGamesAdapter extends AdNetworkAdapter {
  private sdk: Sdk | null = null;

  configure(): void {
    this.box = adContainer.addBox(`${this.name}Div`);
    // `start` runs inside the promise chain, so an exception in it, for instance because
    // `CrazyGames` is undefined, also leads to `fail`.
    addScript(settings.ads.networks.crazygames.script)
      .then(() => this.start())
      .catch(this.fail);
  }
  private start(): void {
    const sdk = page.CrazyGames.CrazySDK.getInstance();
    this.sdk = sdk;
    const steps = {
      adStarted: () => {
        this.setVisible(true);
        this.reportVisible();
      },
      adError: ({ error }: { readonly error?: unknown }) => this.end(AdapterEvent.AD_FAILED, error),
      adFinished: this.complete,
    };
    sdk.addEventListener('initialized', () => {
      // Without this check, a repeated `initialized` event would add the listeners again, and each
      // step would run twice.
      if (this.isReady) return;
      for (const [name, step] of Object.entries(steps))
        sdk.addEventListener(name, (event) => {
          if (this.isAwaited) step(event ?? {}); // the portal's object also reports events of cancelled shows
        });
      this.ready();
    });
    // Called last, so that the `initialized` listener is in place even if the event comes during
    // this call.
    sdk.init();
  }
  showAd(): void {
    this.attempt(() => this.sdk?.requestAd());
  }
}
addNetwork({ name: 'crazygames', adapter: () => new CrazyGamesAdapter('crazygames') });
