/*
 * Lets the portal's script show advertisements and pauses the game meanwhile. `connect` publishes
 * the options and adds the script, whose events arrive in `onEvent`. The first advertisement is
 * requested on SDK_READY, and its end counts as the portal's answer, so the start waits for it.
 * After a round, `endAsync` requests another. The waiting methods and the events meet in three
 * replaceable callbacks, which do nothing until they are set.
 */
import { fire, unmute } from '../core/SdkEventBus';
import { limits, settings } from '../core/settings';
import { countdown, within } from '../core/within';
import { defaultAds } from '../files/adDocuments';
import { ConsoleProvider, portalPage, readSettings } from './ConsoleProvider';

interface Portal {
  showAd(type: unknown): void;
  readonly AdType: { readonly Interstitial: unknown };
}
const SCRIPT = 'gamedistribution-jssdk';

/** A portal that shows its own advertisement when the game opens, and after each round. */
export class GameDistributionProvider extends ConsoleProvider {
  override readonly hasRemoteAds = false;
  override readonly builtInAds = defaultAds;
  private resumeGame = (): void => {};
  private appear = (): void => {};
  private stopWaiting = (): void => {};

  private showAd(): void {
    const portal = portalPage.gdsdk as Portal | undefined;
    portal?.showAd(portal.AdType.Interstitial);
  }
  protected async connect(): Promise<boolean> {
    if (portalPage.gdsdk || !settings.gameDistributionScript) return false;
    const file = await readSettings<{ api_key: string }>('GDConfig.json');
    if (!file) return false;
    // Must be set before the script is added, since the script takes its options from this global.
    portalPage.GD_OPTIONS = { gameId: file.api_key, onEvent: ({ name }: { name: string }) => this.onEvent(name) };
    if (document.getElementById(SCRIPT)) return true;
    const script = document.createElement('script');
    script.id = SCRIPT;
    script.src = settings.gameDistributionScript;
    document.head.prepend(script);
    return true;
  }
  private onEvent(name: string): void {
    if (name === 'SDK_READY') this.showAd();
    if (name === 'SDK_GAME_PAUSE') {
      this.appear();
      fire('pause');
      fire('mute');
      // Cancels the countdown of an earlier pause, so that a repeated event leaves only one
      // running.
      this.stopWaiting();
      // sometimes the portal never reports the end of its advertisement
      this.stopWaiting = countdown(limits.ad, () => this.onEvent('SDK_GAME_START'));
    }
    if (name === 'SDK_GAME_START') {
      this.stopWaiting();
      // Has an effect only the first time, as later calls find the promise already resolved.
      this.ready();
      this.resumeGame();
      unmute();
      fire('resume');
    }
  }
  /** Waits for the end of an advertisement. Limits the time until it appears, but not how long it is shown. */
  protected override async waitFor(end: Promise<void>): Promise<void> {
    const appeared = new Promise<boolean>((resolve) => {
      this.appear = () => resolve(true);
    });
    // If the end comes before any advertisement has appeared, this yields false and there is
    // nothing more to wait for.
    const ended = end.then(() => false);
    if (await within(limits.adToAppear, Promise.race([appeared, ended]), false)) await end;
  }
  override async endAsync(): Promise<void> {
    if (!this.isReady) return;
    const end = new Promise<void>((resolve) => {
      this.resumeGame = resolve;
    });
    // Must precede `showAd`: calling `waitFor` sets `appear` at once, so an early pause event
    // isn't missed.
    const wait = this.waitFor(end);
    this.showAd();
    await wait;
  }
}
