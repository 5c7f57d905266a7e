import * as SdkLog from '../../core/SdkLog';
import { discard } from '../../core/SdkUtils';
import { limits } from '../../core/settings';
import * as AdStatsClient from '../../reports/AdStatsClient';
import { type AdChannel, getConfigValue, type PlacementEntry } from '../AdChannel';
import * as adContainer from '../adContainer';
import { AdapterEvent, ContainerMode, nameOf } from '../codes';
import type { Size } from '../gameSize';

const OWN_KEYS = ['preroll', 'midroll', 'interstitial'];
/** How long some vendors keep the close button back, in ms. */
export const LATE_BUTTON = 5500;
/** When it comes for advertisements over the whole page, which cover it, too: where none has come by then, it is the way out. */
export const BUTTON_BELOW = String(limits.adToAppear);

/** What the configuration says of a network. */
export class NetworkConfig {
  constructor(private readonly provider: object) {}
  get(key: string, initial = ''): string {
    return getConfigValue(this.provider, key, initial);
  }
  /** Placements may have values of their own. */
  of(placement: string, key: string, initial = ''): string {
    const common = this.get(key, initial);
    return OWN_KEYS.includes(placement) ? this.get(`${placement}_${key}`, common) : common;
  }
}

/** Puts a vendor's script on the page. Without an address, nothing is asked for. */
export function addScript(
  address: string,
  attributes: Readonly<Record<string, string>> = {},
): Promise<HTMLScriptElement> {
  return new Promise((resolve, reject) => {
    if (!address) return reject();
    const script = document.createElement('script');
    for (const [name, value] of Object.entries(attributes)) script.setAttribute(name, value);
    script.onload = () => {
      discard(script);
      resolve(script);
    };
    script.onerror = () => {
      discard(script);
      reject();
    };
    script.src = address;
    document.body.append(script);
  });
}

/** Speaks with one vendor, and tells the network's channel in common words how that goes. */
export abstract class AdNetworkAdapter {
  /** In ms, as text: when the close button comes while an advertisement shows. "-1": never. */
  closeDelay = '-1';
  /** The same while it is awaited. null: the button stays as it is. */
  loadingDelay: string | null = null;
  /** The vendor's part of the layer. */
  protected box: HTMLElement | null = null;
  protected isReady = false;
  private channel: AdChannel | null = null;
  private turn = 0;

  constructor(readonly name: string) {}
  connect(channel: AdChannel): void {
    this.channel = channel;
  }
  /** Ends with the report that the network is there, or that it never will be. */
  abstract configure(config: NetworkConfig, entries: readonly PlacementEntry[]): void;
  abstract showAd(entry: PlacementEntry): void;
  /** Most vendors load what they show when they show it. */
  requestAd(_entry: PlacementEntry): void {
    this.log('request_ad');
    this.report(AdapterEvent.AD_READY);
  }
  resize?(size: Size): void;
  /** `least`: vendors may insist on a time of their own. */
  protected readDelay(config: NetworkConfig, least = 0): void {
    const delay = config.get('closeBtnTimeout', '-1');
    this.closeDelay = delay === '-1' ? delay : String(Math.max(Number(delay), least));
  }
  /** What the vendor must do when a show ends, whoever ends it. */
  protected stop(): void {}

  /** The player has pressed the close button. */
  closeAd(): void {
    this.end(AdapterEvent.AD_CLOSED, this.isReady ? 'User closed ad' : null);
  }
  /** Nobody waits for the advertisement any longer. */
  cancel(): void {
    this.leave();
  }
  /** The message goes to the statistics; null: nothing does. */
  protected end(event: AdapterEvent, message: unknown, isFading = false): void {
    this.leave(isFading);
    if (message !== null) this.log('complete_ad', message);
    this.report(event);
  }
  private leave(isFading = false): void {
    this.turn++;
    this.stop();
    if (this.box) this.box.style.display = 'none';
    if (!this.channel?.isAwaited) return; // another network may be showing
    adContainer.video.pause();
    adContainer.removeCloseButton();
    this.setVisible(false, isFading);
  }
  /** What vendors call back counts only until the show that they were asked for has ended. */
  protected during<A extends unknown[]>(step: (...values: A) => void): (...values: A) => void {
    const { turn } = this;
    return (...values) => {
      if (turn === this.turn) step(...values);
    };
  }
  /** A vendor that throws has failed. */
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
  /** Ready once the vendor's entry point is on the page. */
  protected load(address: string, entryPoint: string, attributes?: Readonly<Record<string, string>>): void {
    if (entryPoint in globalThis) this.ready();
    else addScript(address, attributes).then(() => (entryPoint in globalThis ? this.ready() : this.fail()), this.fail);
  }
  protected setVisible(isVisible: boolean, isFading = false): void {
    const visibility = isVisible ? 'visible' : 'hidden';
    adContainer.layer.style.visibility = visibility;
    adContainer.video.style.visibility = visibility;
    if (this.box) this.box.style.display = isVisible ? 'block' : 'none';
    this.reportMode(isVisible ? ContainerMode.SHOW : isFading ? ContainerMode.FADE_OUT : ContainerMode.HIDE);
  }
  protected report(event: AdapterEvent): void {
    this.tell(nameOf(event));
    this.channel?.onAdapterEvent(this.name, event);
  }
  /** Who develops sees it in the console. */
  private tell(text: string): void {
    SdkLog.info(`${this.name}: ${text}`);
  }
  protected reportMode(mode: ContainerMode): void {
    this.channel?.onContainerMode(this.name, mode);
  }
  protected log(type: 'request_ad' | 'complete_ad', message: unknown = ''): void {
    this.tell(message === '' ? type : `${type}, ${message}`);
    AdStatsClient.logAdapterEvent(type, message, this.name);
  }
}
