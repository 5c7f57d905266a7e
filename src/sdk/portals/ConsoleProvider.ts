import { request } from '../core/request';
import { limits } from '../core/settings';
import { within } from '../core/within';
import { reported } from '../reports/CrashReporter';
import { PortalProvider } from './PortalProvider';

/**
 * The page's global scope, in which portals define their objects. Such an object may be missing, appear late or never
 * answer.
 */
export const portalPage = globalThis as unknown as Record<string, unknown>;

/**
 * Base class for portals whose scripts define global objects on the page. If the portal doesn't answer in time, the
 * game starts without it.
 */
export abstract class ConsoleProvider extends PortalProvider {
  override readonly owner = 'partner';
  override readonly hasSplitBundles = false;
  override readonly builtInAds: string = '{}';
  /** True once the portal has answered. */
  protected isReady = false;
  private resolveReady = (): void => {};
  /** Resolves when the portal answers. That may be long after the start, or never. */
  protected readonly answered = new Promise<void>((resolve) => {
    this.resolveReady = resolve;
  });

  /** Connects to the portal's objects and calls `ready` when they answer. Returns false if there are none. */
  protected abstract connect(): boolean | Promise<boolean>;
  protected ready(): void {
    this.isReady = true;
    this.resolveReady();
  }
  override async initializeAsync(): Promise<void> {
    await super.initializeAsync();
    const connected = reported(Promise.resolve().then(() => this.connect()));
    if (await within(limits.portal, connected, false)) await this.waitFor(this.answered);
  }
  protected waitFor(answered: Promise<void>): Promise<void> {
    return within(limits.portal, answered, undefined);
  }
  override setLeaderboardMode(_mode: 0 | 1): boolean {
    return false;
  }
}

/** Reads a JSON file with the portal's settings, stored beside the page. */
export async function readSettings<T>(file: string): Promise<T | null> {
  const text = await request({ url: file, contentType: 'text/plain' });
  return text ? JSON.parse(text) : null;
}
