// Loads the vendor's video player for web pages, and declares the parts of it that are used.
import { addScript } from '../../core/SdkUtils';
import { settings } from '../../core/settings';

/**
 * With `never` as the event type, callers can pass listeners for any specific event type, because
 * `never` is assignable to all of them.
 */
type Listen = (type: string, listener: (event: never) => void) => void;
export interface ImaManager {
  addEventListener: Listen;
  init(width: number, height: number, mode: unknown): void;
  start(): void;
  setVolume(volume: number): void;
  resize(width: number, height: number, mode: unknown): void;
  resume(): void;
  destroy(): void;
  getRemainingTime(): number;
}
export interface ImaAdEvent {
  readonly type: string;
  getAd(): { isLinear(): boolean } | null;
}
export interface ImaErrorEvent {
  getError(): unknown;
}
export interface ImaLoadedEvent {
  /**
   * The result can be null, so callers have to check it before they start a show.
   */
  getAdsManager(video: HTMLVideoElement, rendering: object): ImaManager | null;
}
interface ImaLoader {
  addEventListener: Listen;
  requestAds(request: object): void;
  contentComplete(): void;
}
export interface Ima {
  readonly AdDisplayContainer: new (layer: HTMLElement, video: HTMLVideoElement) => { initialize(): void };
  readonly AdsLoader: new (container: object) => ImaLoader;
  readonly AdsRequest: new () => Record<string, unknown>;
  readonly AdsRenderingSettings: new () => object;
  readonly AdsManagerLoadedEvent: { readonly Type: { readonly ADS_MANAGER_LOADED: string } };
  readonly AdErrorEvent: { readonly Type: { readonly AD_ERROR: string } };
  readonly AdEvent: { readonly Type: Readonly<Record<string, string>> };
  readonly ViewMode: { readonly NORMAL: unknown };
  readonly ImaSdkSettings?: { readonly VpaidMode?: { readonly ENABLED: unknown } };
  readonly settings?: { setVpaidMode(mode: unknown): void };
}
/**
 * Reads the global object at each call, because the player appears there only after its script has
 * run. Until then the result is undefined.
 */
export const getIma = (): Ima | undefined => (globalThis as { google?: { ima?: Ima } }).google?.ima;

/**
 * Callers that come while the script is loading share this promise. It also stays set when it is
 * rejected, so later callers fail without a new request.
 */
let loading: Promise<unknown> | null = null;
/** Loads the player once for all networks. After a failure, it isn't loaded again. */
export function loadIma(onLoaded: () => void, onFailed: () => void): void {
  // In this case the callback runs before `loadIma` returns, otherwise later. Callers must be
  // prepared for both.
  if (getIma()) {
    onLoaded();
    return;
  }
  loading ??= addScript(settings.ads.imaScript);
  // A script that loads but doesn't define the player counts as a failure.
  loading.then(() => (getIma() ? onLoaded() : onFailed()), onFailed);
}
