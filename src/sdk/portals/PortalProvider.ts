import * as Storage from '../core/Storage';
import type { ProviderName } from './ServiceProvider';

/** The provider for pages without a portal and for portals that need no calls. Base class of the other providers. */
export class PortalProvider {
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
  async endAsync(_reason: string): Promise<void> {}
  /** Returns the player's saved data as JSON, if the portal stores any. */
  async loadUserDataAsync(): Promise<string | undefined> {
    return undefined;
  }
  saveUserData(_json: string): void {}
  showLeaderboards(): void {}
  /** Returns false if the portal doesn't support this. */
  disableLeaderboards(): boolean {
    return true;
  }
  hasLeaderboards(): boolean {
    return false;
  }
}
