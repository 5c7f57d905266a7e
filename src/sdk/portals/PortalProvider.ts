import { openPage } from '../core/SdkUtils';
import * as Storage from '../core/Storage';
import { LeaderboardPanel, type LeaderboardPortal } from '../ui/LeaderboardPanel';
import type { ProviderName } from './ServiceProvider';

/** The provider for pages without a portal and for portals that need no calls. Base class of the other providers. */
export class PortalProvider implements LeaderboardPortal {
  /** 0: the player can open the leaderboard, and sees it after each round; 1: there is none. */
  protected leaderboardMode: 0 | 1 = 1;
  protected readonly panel = new LeaderboardPanel(this);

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
  async startAsync(): Promise<void> {}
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
