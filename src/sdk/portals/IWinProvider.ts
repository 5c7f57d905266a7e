/*
 * Exchanges sign-in, saved data, scores and loading progress with the portal's `iConsole` object.
 * `connect` registers the sign-in events and asks for a login, and the reply to that is what
 * counts as the portal's answer. Hiding the portal's screens and loading data wait for this
 * answer, while scores and saves are skipped until the flags allow them.
 */
import * as Storage from '../core/Storage';
import { ConsoleProvider, portalPage } from './ConsoleProvider';

type Answer<T> = { result(listener: (value: T) => void): void };
interface IWinPage {
  readonly game: {
    ready(): void;
    onEvent(name: string, listener: () => void): void;
    loadProgress(state: { progress: number }): void;
    loaded(): void;
    hideConsoleWindow(): void;
    setGameData(text: string): void;
    getGameData(): Answer<string>;
    postHighScore(record: { score: number }): void;
  };
  readonly social: { readonly facebook: { requestLogin(): Answer<unknown> } };
}

export class IWinProvider extends ConsoleProvider {
  private isSignedIn = false;
  private isLoaded = false;

  /**
   * Looked up at each use, so an object that appears late is still found.
   */
  private get page(): IWinPage | undefined {
    return portalPage.iConsole as IWinPage | undefined;
  }
  protected connect(): boolean {
    const { page } = this;
    if (!page) return false;
    const signIn = (isSignedIn: boolean) => (): void => {
      this.isSignedIn = isSignedIn;
    };
    page.game.ready();
    page.game.onEvent('signedIn', signIn(true));
    // the portal sends this event's name with a trailing space
    for (const name of ['signedOut', 'signedOut ']) page.game.onEvent(name, signIn(false));
    // Any reply makes the portal ready, even an empty one. That only means that the player isn't
    // signed in.
    page.social.facebook.requestLogin().result((answer) => {
      this.isSignedIn = Boolean(answer);
      this.ready();
    });
    return true;
  }
  /**
   * Doesn't wait for the portal. Once that has answered the login request, it is told to hide its loading screen.
   */
  override async startGameAsync(): Promise<void> {
    // Not awaited, so the game starts at once. A round that ends before the answer posts no score,
    // because `isLoaded` is still false.
    this.answered.then(() => {
      this.page?.game.loaded();
      this.isLoaded = true;
    });
  }
  override setLoadingProgress(percent: number): void {
    this.page?.game.loadProgress({ progress: Math.round(percent) });
  }
  override start(): void {
    this.answered.then(() => this.page?.game.hideConsoleWindow());
  }
  override async endAsync(): Promise<void> {
    const score = Storage.getScore();
    if (this.isLoaded && score >= 0) this.page?.game.postHighScore({ score });
  }
  override async loadUserDataAsync(): Promise<string | undefined> {
    const { page } = this;
    // Whether the player is signed in is known only after the login reply, so checking earlier
    // would miss saved data.
    if (page) await this.answered;
    if (!page || !this.isSignedIn) return undefined;
    return new Promise((resolve) => page.game.getGameData().result(resolve));
  }
  override saveUserData(json: string): void {
    if (this.isLoaded && this.isSignedIn) this.page?.game.setGameData(json);
  }
}
