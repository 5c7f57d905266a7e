/*
 * Connects the game to Facebook's portal object: player, saved data, loading progress, scores and
 * invitations. Initialisation stores the player's ID and then lets the base class call `connect`,
 * which answers at once. A successful `startGameAsync` sets `isStarted`, and until then no scores,
 * friends, saves or invitations are sent or requested. Most later calls run in the background and
 * only log their failure. Score updates fetch entries and friends separately and hand them to the
 * panel.
 */
import { LeaderboardEntry, setLeaderboard } from '../core/leaderboard';
import { fire } from '../core/SdkEventBus';
import * as SdkLog from '../core/SdkLog';
import * as Storage from '../core/Storage';
import type { ConnectedPlayer, LeaderboardPortal } from '../ui/LeaderboardPanel';
import { ConsoleProvider, portalPage, readSettings } from './ConsoleProvider';

interface Entry {
  getRank(): number;
  getScore(): number;
  getFormattedScore(): string;
  getPlayer(): ConnectedPlayer | null;
}
interface Board {
  setScoreAsync(score: number, more: string): Promise<unknown>;
  getEntriesAsync(count: number, offset: number): Promise<readonly Entry[]>;
}
interface FBInstant {
  getSupportedAPIs(): readonly string[];
  getLocale(): string | null;
  setLoadingProgress(percent: number): void;
  startGameAsync(): Promise<void>;
  getLeaderboardAsync(name: string): Promise<Board>;
  updateAsync(update: object): Promise<unknown>;
  switchGameAsync(id: string): Promise<unknown>;
  readonly payments: { onReady(listener: () => void): void };
  readonly context: { chooseAsync(): Promise<unknown>; createAsync(player: string): Promise<unknown> };
  readonly player: {
    getID(): string;
    getName(): string | null;
    /**
     * `options` holds the JSON text that `saveUserData` has stored.
     */
    getDataAsync(keys: readonly string[]): Promise<{ readonly options?: string }>;
    setDataAsync(data: object): Promise<unknown>;
    getConnectedPlayersAsync(): Promise<readonly ConnectedPlayer[]>;
  };
}
/**
 * The content of instFB.json, which is copied into each invitation.
 */
interface Invitation {
  readonly cta: string;
  readonly image: string;
  readonly text: string;
}
/** The leaderboard's name on the portal. */
const BOARD = 'leaderboard';
/** The minimum time between two requests for the scores and friends, in ms. */
const PAUSE = 60_000;
/** Logs a failed call to the portal. The game continues without it. */
const logFailure = (operation: Promise<unknown>): void => void operation.catch(SdkLog.error);

/** Facebook Instant Games. The page initialises the `FBInstant` object before this script runs. */
export class FbInstantProvider extends ConsoleProvider implements LeaderboardPortal {
  override readonly hasLoadingScreen = true;
  override readonly isStartAnimated = false;
  /**
   * Read once, when the provider is created, so the page must have defined the object by then.
   */
  private readonly page = portalPage.FBInstant as FBInstant | undefined;
  protected override leaderboardMode: 0 | 1 = 0;
  private isStarted = false;
  /**
   * The highest percentage reported so far.
   */
  private progress = 0;
  /**
   * Stays undefined until a score is posted. The panel gets it along with the portal's entries.
   */
  private lastScore: number | undefined;
  /**
   * Minus infinity lets the first update through, whatever the clock says.
   */
  private lastUpdate = Number.NEGATIVE_INFINITY;
  private invitation: Invitation | null = null;

  override async initializeAsync(): Promise<void> {
    // Other portals may be missing and the game still starts. Here the start fails, because
    // nothing works without the page's object.
    if (!this.page) throw new Error('The page has not initialised its portal');
    Storage.setPlayerId(this.page.player.getID());
    await super.initializeAsync();
  }
  protected connect(): boolean {
    const { page } = this;
    if (!page) return false;
    // Not awaited, so a slow or missing file doesn't delay the start. Until it has been read,
    // invitations do nothing.
    readSettings<Invitation>('instFB.json').then((invitation) => {
      this.invitation = invitation;
    }, SdkLog.error);
    if (page.getSupportedAPIs().includes('payments.purchaseAsync')) page.payments.onReady(() => fire('store.ready'));
    // The portal is already initialised at this point, so the base class has nothing left to wait
    // for.
    this.ready();
    return true;
  }
  override getLocale(): string | null {
    return this.isStarted ? (this.page?.getLocale() ?? null) : null;
  }
  /** The portal shows its loading screen until this succeeds, so its failure isn't ignored. */
  override async startGameAsync(): Promise<void> {
    const { page } = this;
    if (!page) return;
    await page.startGameAsync();
    // Set only after the portal has agreed. If its call fails, the error goes to the caller and
    // the flag stays false.
    this.isStarted = true;
    const name = page.player.getName();
    if (name) Storage.setUserName(name);
  }
  /** Reports the loading progress to the portal, but only if it has increased. */
  override setLoadingProgress(percent: number): void {
    // After 41.6 has been reported as 42, both 42.3 and 40 are skipped.
    const progress = Math.round(percent);
    if (progress <= this.progress) return;
    this.progress = progress;
    this.page?.setLoadingProgress(progress);
  }
  override start(): void {
    this.panel.hide();
  }
  override async endAsync(reason: string): Promise<void> {
    if (!this.isStarted) return;
    const score = Storage.getScore();
    // The score is posted even when a round is abandoned, but a negative score is not. Only the
    // base class's end of round is left out for 'abandon'.
    if (score >= 0) logFailure(this.postHighScore(score));
    if (reason !== 'abandon') await super.endAsync(reason);
  }
  override async loadUserDataAsync(): Promise<string | undefined> {
    return (await this.page?.player.getDataAsync(['options']))?.options;
  }
  override saveUserData(json: string): void {
    if (this.isStarted && this.page) logFailure(this.page.player.setDataAsync({ options: json }));
  }

  /**
   * Returns true because this portal accepts the mode, while the base class refuses it.
   */
  override setLeaderboardMode(mode: 0 | 1): boolean {
    this.leaderboardMode = mode;
    return true;
  }
  override updateScores(): void {
    if (Date.now() - this.lastUpdate < PAUSE) return;
    // Noted before the requests are made, so failed ones also count. After an update at 0 ms, a
    // call at 59,999 ms is skipped and one at 60,000 ms runs.
    this.lastUpdate = Date.now();
    logFailure(this.refreshLeaderboard());
    logFailure(this.refreshFriends());
  }
  inviteFriends(): void {
    this.invite((page) => page.context.chooseAsync());
  }
  inviteFriend(id: string): void {
    this.invite((page) => page.context.createAsync(id));
  }
  override switchGame(id: string): void {
    if (this.page) logFailure(this.page.switchGameAsync(id));
  }

  private async getBoard(): Promise<Board> {
    // Throws instead of returning nothing. The callers' promises then fail, and `logFailure` logs
    // that.
    if (!this.page || !this.isStarted) throw new Error('The game has not started');
    return this.page.getLeaderboardAsync(BOARD);
  }
  private async postHighScore(score: number): Promise<void> {
    // Set before the first await, so the panel can show the score even if posting it is slow or
    // fails.
    this.lastScore = score;
    await (await this.getBoard()).setScoreAsync(score, '{ }');
  }
  private async refreshLeaderboard(): Promise<void> {
    const entries = await (await this.getBoard()).getEntriesAsync(25, 0);
    const top = entries.flatMap((entry) => {
      const player = entry.getPlayer();
      // Entries without a player, photo, name, formatted score or rank are dropped: an empty array
      // adds nothing to the flattened list.
      if (!player?.getPhoto() || !player.getName() || !entry.getFormattedScore() || !entry.getRank()) return [];
      const about = { id: player.getID(), name: player.getName(), photo: player.getPhoto() };
      return new LeaderboardEntry(entry.getRank(), entry.getScore(), about);
    });
    // An empty answer leaves the earlier entries in place.
    if (!top.length) return;
    setLeaderboard(top);
    this.panel.fillLeaderboard(this.lastScore);
  }
  private async refreshFriends(): Promise<void> {
    if (this.page && this.isStarted) this.panel.fillFriends(await this.page.player.getConnectedPlayersAsync());
  }
  private invite(choose: (page: FBInstant) => Promise<unknown>): void {
    const { page, invitation } = this;
    if (!page || !invitation || !this.isStarted) return;
    // The fields after the spread win over those of the same name in the file, but `action` comes
    // before it and can be replaced by the file.
    const update = {
      action: 'CUSTOM',
      ...invitation,
      template: 'GAME_TEMPLATE',
      strategy: 'IMMEDIATE',
      notification: 'NO_PUSH',
    };
    // The update is sent only after the player has chosen a context. If the choice fails, nothing
    // is sent and the error is logged.
    logFailure(choose(page).then(() => page.updateAsync(update)));
  }
}
