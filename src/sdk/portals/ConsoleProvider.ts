import { request } from '../core/HttpLoader';
import * as Storage from '../core/Storage';
import { limits } from '../core/settings';
import { within } from '../core/within';
import { reported } from '../reports/CrashReporter';
import type { ProviderName, ServiceProvider } from './ServiceProvider';

/** What a portal's page brings: scripts of its own, which may be missing, late or silent. */
export const portalPage = globalThis as unknown as Record<string, unknown>;

/** A portal with functions of its own on the page. Where it doesn't answer, the game starts without it. */
export abstract class ConsoleProvider implements ServiceProvider {
  abstract readonly name: ProviderName;
  /** The portal has answered. */
  protected isReady = false;
  private resolveReady = (): void => {};
  /** Ends with that, which may be long after the start, or never. */
  protected readonly answered = new Promise<void>((resolve) => {
    this.resolveReady = resolve;
  });

  /** Connects to the page's functions and calls `ready` when they answer. False: there are none. */
  protected abstract connect(): boolean | Promise<boolean>;
  protected ready(): void {
    this.isReady = true;
    this.resolveReady();
  }
  async initializeAsync(): Promise<void> {
    Storage.setPlayerId('default');
    const connected = reported(Promise.resolve().then(() => this.connect()));
    if (await within(limits.portal, connected, false)) await this.waitFor(this.answered);
  }
  protected waitFor(answered: Promise<void>): Promise<void> {
    return within(limits.portal, answered, undefined);
  }

  getLocale(): string | null {
    return null;
  }
  async startGameAsync(): Promise<void> {}
  setLoadingProgress(_percent: number): void {}
  start(): void {}
  async startAsync(): Promise<void> {}
  async endAsync(_reason: string): Promise<void> {}
  async loadUserDataAsync(): Promise<string | undefined> {
    return undefined;
  }
  saveUserData(_json: string): void {}
  showLeaderboards(): void {}
  setLeaderboardMode(_mode: number): boolean {
    return false;
  }
  hasLeaderboards(): boolean {
    return false;
  }
}

/** What the portal must know of the game, from a file beside the page. */
export async function readSettings<T>(file: string): Promise<T | null> {
  const text = await request({ url: file, contentType: 'text/plain' });
  return text ? JSON.parse(text) : null;
}
