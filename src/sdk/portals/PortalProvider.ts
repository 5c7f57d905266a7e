import { on } from '../core/SdkEventBus';
import { openPage } from '../core/SdkUtils';
import * as Storage from '../core/Storage';
import { LeaderboardPanel } from '../ui/LeaderboardPanel';
import type { ProviderName, ServiceProvider } from './ServiceProvider';

/** The provider for pages without a portal, and for portals that need no calls. */
export class PortalProvider implements ServiceProvider {
  /** 0: leaderboards are on; 1: off. */
  private mode = 1;
  private panel: LeaderboardPanel | null = null;
  private endGame = (): void => {};

  constructor(readonly name: ProviderName = 'other') {
    on('panel.close', ([reason]) => {
      this.panel?.hide();
      if (reason === 'play') this.endGame();
    });
    on('open.url', ([address]) => {
      if (address) openPage(address);
    });
  }
  getLocale(): string | null {
    return null;
  }
  async initializeAsync(): Promise<void> {
    this.panel = new LeaderboardPanel();
    Storage.setPlayerId('default');
  }
  async startGameAsync(): Promise<void> {
    if (!this.hasLeaderboards()) return;
    this.panel?.setUp(1);
    this.panel?.loadCrossPromoList();
  }
  setLoadingProgress(): void {}
  start(): void {}
  async startAsync(): Promise<void> {}
  async endAsync(_reason: string): Promise<void> {
    const { panel } = this;
    if (!panel || !this.hasLeaderboards()) return;
    panel.update();
    panel.fillLeaderboard(Storage.getScore());
    const closed = new Promise<void>((resolve) => {
      this.endGame = resolve;
    });
    panel.show();
    await closed;
  }
  async loadUserDataAsync(): Promise<string | undefined> {
    return undefined;
  }
  saveUserData(): void {}
  showLeaderboards(): void {
    if (!this.hasLeaderboards()) return;
    this.panel?.update();
    this.panel?.fillLeaderboard(Storage.getScore());
    this.panel?.showLeaderboardForm();
  }
  setLeaderboardMode(mode: number): boolean {
    this.mode = mode;
    return true;
  }
  hasLeaderboards(): boolean {
    return this.mode === 0;
  }
}
