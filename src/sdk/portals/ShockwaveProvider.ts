/*
 * Connects the game with the portal's session object, which then receives the rounds, the score
 * and the player's saved data. `connect` creates the session, and the other methods do without it
 * as long as `session` is null, so the game also runs if the portal's objects are missing.
 */
import { root } from '../core/SdkRoot';
import * as Storage from '../core/Storage';
import { limits, settings } from '../core/settings';
import { withTimeout } from '../core/within';
import { ConsoleProvider, portalPage, readSettings } from './ConsoleProvider';

interface Session {
  startSession(): Promise<unknown>;
  getCurrentEntity(): { readonly memberName?: string } | null;
  startGame(): Promise<unknown>;
  endGame(): Promise<unknown>;
  postScore(key: string, score: number, options: { confirmation: boolean }): unknown;
  postDatastore(key: string, text: string): unknown;
  getUserDatastore(): Promise<readonly { readonly key: string; readonly value: string }[]>;
  showDialog(name: string, options: object): unknown;
}
interface Portal {
  getInstance(options: object): Session;
}

export class ShockwaveProvider extends ConsoleProvider {
  override readonly hasRemoteAds = false;
  override readonly moreGamesPage = settings.shockwaveHome;
  private session: Session | null = null;
  private memberName = '';

  protected async connect(): Promise<boolean> {
    const portal = portalPage.SWAGAPI as Portal | undefined;
    const file = portal && (await readSettings<{ api_key: string }>('SWConfig.json'));
    if (!portal || !file) return false;
    const session = portal.getInstance({ wrapper: root, api_key: file.api_key, theme: 'shockwave', debug: true });
    // The session is stored after it has started, so that no other method uses it earlier, and
    // before `ready()`, so that code which runs from there finds it.
    await session.startSession();
    this.memberName = session.getCurrentEntity()?.memberName ?? '';
    this.session = session;
    this.ready();
    return true;
  }
  override async startGameAsync(): Promise<void> {
    if (this.memberName) Storage.setUserName(this.memberName);
  }
  override async startAsync(): Promise<void> {
    await this.inTime(this.session?.startGame());
  }
  override async endAsync(): Promise<void> {
    const { session } = this;
    if (!session) return;
    const score = Storage.getScore();
    // A score of 0 is posted, a negative one isn't.
    if (score >= 0) session.postScore('highscore', score, { confirmation: false });
    // The request is sent before the dialog opens but awaited afterwards, so the player sees the
    // scores without waiting for the portal's answer.
    const end = session.endGame();
    this.showLeaderboards();
    await this.inTime(end);
  }
  /** Waits for the portal's answer. Rejects if the portal refuses, but resolves if it doesn't answer in time. */
  private inTime(answer?: Promise<unknown>): Promise<unknown> {
    // Without a session, `answer` is undefined and becomes a resolved promise, so the caller goes
    // on at once instead of using up the time limit.
    return withTimeout(limits.portal, Promise.resolve(answer), undefined);
  }
  override async loadUserDataAsync(): Promise<string | undefined> {
    // Waits only if the page has the portal's API. Otherwise `session` stays null and the result
    // is undefined.
    if (portalPage.SWAGAPI) await this.answered;
    const store = (await this.session?.getUserDatastore()) ?? [];
    return store.find(({ key }) => key === 'options')?.value;
  }
  override saveUserData(json: string): void {
    this.session?.postDatastore('options', json);
  }
  override showLeaderboards(): void {
    this.session?.showDialog('scores', {
      title: 'Best\tScores',
      level_key: 'highscore',
      period: 'alltime',
      value_formatter: '',
    });
  }
  /**
   * Ignores `leaderboardMode`, because the scores appear in the portal's dialog and not in
   * `panel`.
   */
  override hasLeaderboards(): boolean {
    return true;
  }
}
