import { getEmbeddingHost, getReferrerHost } from '../core/browser';
import { openPage } from '../core/SdkUtils';
import * as Storage from '../core/Storage';
import { defaultAds } from '../files/adDocuments';
import { LeaderboardPanel, type LeaderboardPortal } from '../ui/LeaderboardPanel';
import type { ProviderName } from './ServiceProvider';

/** Matches the addresses of portals without a class here that show a loading screen. */
const LOADING_SCREENS = /facebook|odnoklassniki|mailru|wizq|vkontakte/;

/**
 * Describes the portal to which the page belongs, and calls its functions. This class serves pages without a portal.
 * Each portal has a subclass, which overrides what is different there.
 */
export class PortalProvider implements LeaderboardPortal {
  /** Who runs the website: the game's publisher, a partner with a portal, or somebody unknown. */
  readonly owner: 'publisher' | 'partner' | 'unknown' = 'unknown';
  /** The host name of the page that the player sees, for advertisers and crash reports. */
  readonly host: string = getEmbeddingHost() ?? '';
  /** True if requests for advertisements name the phone and desktop versions of the game differently. */
  readonly hasSplitBundles: boolean = true;
  /** False if the portal shows its own advertisements or none, so that no server is asked for their configuration. */
  readonly hasRemoteAds: boolean = true;
  /** The configuration of the advertisements until a server has sent one, as JSON. */
  readonly builtInAds: string = defaultAds;
  /** The page that "more games" opens. Empty: the publisher's page about other games, which is an advertisement. */
  readonly moreGamesPage: string = '';
  /**
   * True if the portal shows a loading screen, so that ours isn't needed. A portal that frames the game is only known as
   * the referrer, so this is also true after a link from such a portal.
   */
  readonly hasLoadingScreen: boolean = LOADING_SCREENS.test(`${getReferrerHost()} ${location.href}`);
  /** False if the game appears at once, without an animation. */
  readonly isStartAnimated: boolean = true;
  /** True if the portal may pause the game at any time. */
  readonly canPauseGame: boolean = false;
  /** 0: the player can open the leaderboard, and sees it after each round; 1: there is none. */
  protected leaderboardMode: 0 | 1 = 1;
  readonly panel = new LeaderboardPanel(this);

  constructor(readonly name: ProviderName = 'other') {}
  async initializeAsync(): Promise<void> {
    Storage.setPlayerId('default');
  }
  getLocale(): string | null {
    return null;
  }
  async startGameAsync(): Promise<void> {}
  setLoadingProgress(_percent: number): void {}
  start(): void {}
  async startAsync(): Promise<void> {
    this.start();
  }
  /** Called at the end of a round. Resolves when the next one may start. */
  async endAsync(_reason: string): Promise<void> {
    if (this.hasLeaderboards()) await this.panel.show();
  }
  /** Returns the player's saved data as JSON, if the portal stores any. */
  async loadUserDataAsync(): Promise<string | undefined> {
    return undefined;
  }
  saveUserData(_json: string): void {}

  showLeaderboards(): void {
    if (this.hasLeaderboards()) this.panel.showLeaderboardForm();
  }
  /** Returns false if the portal doesn't support this. */
  setLeaderboardMode(mode: 0 | 1): boolean {
    this.leaderboardMode = mode;
    return true;
  }
  hasLeaderboards(): boolean {
    return this.leaderboardMode === 0;
  }
  updateScores(): void {
    this.panel.fillLeaderboard(Storage.getScore());
  }
  switchGame(address: string): void {
    openPage(address);
  }
}
