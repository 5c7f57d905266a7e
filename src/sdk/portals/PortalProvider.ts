import * as Storage from '../core/Storage';
import type { ProviderName, ServiceProvider } from './ServiceProvider';

/** Most pages: no portal, or one that asks for nothing. */
export class PortalProvider implements ServiceProvider {
  private mode = 1;
  constructor(readonly name: ProviderName = 'other') {}

  getLocale(): string | null {
    return null;
  }
  async initializeAsync(): Promise<void> {
    Storage.setPlayerId('default');
  }
  async startGameAsync(): Promise<void> {}
  setLoadingProgress(): void {}
  start(): void {}
  async startAsync(): Promise<void> {}
  async endAsync(_reason: string): Promise<void> {}
  async loadUserDataAsync(): Promise<string | undefined> {
    return undefined;
  }
  saveUserData(): void {}
  showLeaderboards(): void {}
  setLeaderboardMode(mode: number): boolean {
    this.mode = mode;
    return true;
  }
  hasLeaderboards(): boolean {
    return this.mode === 0;
  }
}
