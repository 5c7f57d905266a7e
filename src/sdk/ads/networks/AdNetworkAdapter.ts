import * as SdkLog from '../../core/SdkLog';
import type { Size } from '../../core/SdkRoot';
import { addScript } from '../../core/SdkUtils';
import { limits } from '../../core/settings';
import * as AdStatsClient from '../../reports/AdStatsClient';
import { type AdChannel, getConfigValue, type PlacementEntry } from '../AdChannel';
import * as adContainer from '../adContainer';
import { AdapterEvent, nameOf } from '../codes';

/** Placements that can override a setting of the network, such as "key" by "preroll_key". */
const OWN_KEYS = ['preroll', 'midroll', 'interstitial'];
/** The shortest delay of the close button that some vendors allow, in ms. */
export const LATE_BUTTON = 5500;
/**
 * The close button's delay for networks whose advertisements cover the whole page, in ms. They also cover the button,
 * so players only see it if no advertisement has appeared.
 */
export const BUTTON_BELOW = limits.adToAppear;

/** Reads a network's settings from its entry in the configuration. Some placements can have their own values. */
export class NetworkConfig {
  constructor(private readonly provider: object) {}
  get(key: string, initial = ''): string {
    return getConfigValue(this.provider, key, initial);
  }
  /** Returns the value for this placement, or else the network's value for all placements. */
  of(placement: string, key: string, initial = ''): string {
    const common = this.get(key, initial);
    return OWN_KEYS.includes(placement) ? this.get(`${placement}_${key}`, common) : common;
  }
}

/**
 * Base class of the adapters, one for each advertising network. An adapter shows advertisements by the network's own
 * functions, and reports the network's events to the `AdChannel` as `AdapterEvent` codes.
 */
export abstract class AdNetworkAdapter {
  /** Delay of the close button while an advertisement is shown, in ms; -1: never. */
  closeDelay = -1;
  /** The same while an advertisement is requested. Null: the button isn't changed. */
  loadingDelay: number | null = null;
  /** The element over the game in which the vendor shows its advertisements. */
  protected box: HTMLElement | null = null;
  protected isReady = false;
  /** True if the statistics contain a message when the player closes an advertisement. */
  protected readonly logsClosing: boolean = true;
  private channel: AdChannel | null = null;
  /** The number of shows that have ended. `during` recognises late callbacks by it. */
  private turn = 0;

  constructor(readonly name: string) {}
  connect(channel: AdChannel): void {
    this.channel = channel;
  }
  /** Prepares the network. Calls `ready` or `fail` when that has ended. */
  abstract configure(config: NetworkConfig, entries: readonly PlacementEntry[]): void;
  abstract showAd(entry: PlacementEntry): void;
  /** Reports success at once, because most vendors load an advertisement only when they show it. */
  requestAd(_entry: PlacementEntry): void {
    this.log('request_ad');
    this.report(AdapterEvent.AD_READY);
  }
  resize?(size: Size): void;
  /** Reads the close button's delay. `least` is the vendor's minimum, in ms. */
  protected readDelay(config: NetworkConfig, least = 0): void {
    const delay = Number(config.get('closeBtnTimeout', '-1'));
    this.closeDelay = delay < 0 ? -1 : Math.max(delay, least);
  }
  /** Stops the vendor's player. Called at the end of every show, whatever the reason. */
  protected stop(): void {}

  /** Called when the player has pressed the close button. */
  closeAd(): void {
    this.end(AdapterEvent.AD_CLOSED, this.logsClosing && this.isReady ? 'User closed ad' : null);
  }
  /** Called when the game no longer waits for the advertisement. */
  cancel(): void {
    this.tearDown();
  }
  /** Ends the show. `message` is added to the statistics, unless it is null. */
  protected end(event: AdapterEvent, message: unknown): void {
    this.tearDown();
    if (message !== null) this.log('complete_ad', message);
    this.report(event);
  }
  /** Ends the show after the advertisement was shown completely. */
  protected readonly complete = (): void => this.end(AdapterEvent.AD_COMPLETED, 'ad shown succesfully');
  /** True while the game waits for this network's advertisement. */
  protected get isAwaited(): boolean {
    return this.channel?.isAwaited ?? false;
  }
  private tearDown(): void {
    this.turn++;
    this.stop();
    if (this.box) this.box.style.display = 'none';
    if (!this.isAwaited) return; // another network may be using the layer now
    adContainer.video.pause();
    adContainer.removeCloseButton();
    this.setVisible(false);
  }
  /** Wraps a callback for the vendor. Calls after the end of the current show are ignored. */
  protected during<A extends unknown[]>(step: (...values: A) => void): (...values: A) => void {
    const { turn } = this;
    return (...values) => {
      if (turn === this.turn) step(...values);
    };
  }
  /** Calls `step`. If that throws an error, ends the show and reports it as failed. */
  protected attempt(step: () => void): void {
    try {
      step();
    } catch (e) {
      this.end(AdapterEvent.AD_FAILED, e);
    }
  }

  protected ready(): void {
    this.isReady = true;
    this.report(AdapterEvent.LOADED);
  }
  protected readonly fail = (): void => this.report(AdapterEvent.LOAD_FAILED);
  /**
   * Loads the vendor's script, unless its global `entryPoint` already exists. Fails if the script doesn't define that.
   */
  protected load(address: string, entryPoint: string, attributes?: Readonly<Record<string, string>>): void {
    if (entryPoint in globalThis) this.ready();
    else addScript(address, attributes).then(() => (entryPoint in globalThis ? this.ready() : this.fail()), this.fail);
  }
  protected setVisible(isVisible: boolean): void {
    const visibility = isVisible ? 'visible' : 'hidden';
    adContainer.layer.style.visibility = visibility;
    adContainer.video.style.visibility = visibility;
    if (this.box) this.box.style.display = isVisible ? 'block' : 'none';
  }
  /**
   * Hides the spinner and reports `AD_STARTED`. Networks that don't tell when their advertisement is visible only report
   * the event, so that the spinner stays until it covers that.
   */
  protected reportVisible(): void {
    adContainer.showSpinner(false);
    this.report(AdapterEvent.AD_STARTED);
  }
  protected report(event: AdapterEvent): void {
    this.logInfo(nameOf(event));
    this.channel?.handle(event);
  }
  private logInfo(text: string): void {
    SdkLog.info(`${this.name}: ${text}`);
  }
  protected log(type: 'request_ad' | 'complete_ad', message: unknown = ''): void {
    this.logInfo(message === '' ? type : `${type}, ${message}`);
    AdStatsClient.logAdapterEvent(type, message, this.name);
  }
}
