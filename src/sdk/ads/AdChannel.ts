import * as adContainer from './adContainer';
import { AdapterEvent, AdResult, type PlacementType } from './codes';

/**
 * The configuration of one network for one placement. `readConfiguration` adds the fields whose names begin with
 * "gamePlacement".
 */
export interface PlacementEntry {
  readonly [key: string]: unknown;
  readonly gamePlacementChannelID: number;
  readonly gamePlacementName: string;
  readonly gamePlacementType: PlacementType;
}
export type Done = (result: AdResult) => void;

/** Returns the object's own value as a string, or `initial` if that is missing, 0, "", false or null. */
export function getConfigValue(object: object, key: string, initial: string): string {
  const value = Object.getOwnPropertyDescriptor(object, key)?.value;
  return value ? String(value) : initial;
}

/**
 * Base class of the advertising networks. `show` displays an advertisement, and calls `done` once when that has ended.
 */
export abstract class AdChannel {
  protected state: 'initial' | 'idle' | 'requesting' | 'ready' | 'showing' = 'initial';
  /** True once the advertisement is visible. Until then, `AdsManager` gives up after `limits.adToAppear`. */
  hasAppeared = false;
  /** When the network may be used again after it showed nothing in time, in ms since 1970. */
  skippedUntil = 0;
  protected isUsable = true;
  protected pending: { readonly entry: PlacementEntry; readonly done: Done } | null = null;
  protected entries: readonly PlacementEntry[] = [];

  constructor() {
    adContainer.attach();
  }
  /** Sets the network's configuration for each placement that uses it. */
  setPlacementEntries(entries: readonly PlacementEntry[]): void {
    this.entries = entries;
  }
  /** Called once. `provider` has the network's settings from the configuration. */
  abstract configure(provider: object): void;
  /** Takes the next step of the pending show: requests the advertisement or displays it, depending on `state`. */
  protected abstract proceed(entry: PlacementEntry): void;
  /** Stops the network's player. Called by `close` and `cancel`. */
  protected stop(_isCancelled: boolean): void {}

  show(entry: PlacementEntry, done: Done): void {
    this.pending = { entry, done };
    this.hasAppeared = false;
    if (this.isUsable) this.proceed(entry);
    else this.finish(AdResult.LOAD_FAILED);
  }
  /**
   * True while the game waits for this channel's advertisement. Only then may the channel use the layer over the game.
   */
  get isAwaited(): boolean {
    return this.pending !== null;
  }
  /** Called when the player presses the close button over the advertisement. */
  readonly close = (): void => {
    this.stop(false);
    if (this.pending) this.finish(AdResult.CLOSED);
  };
  /** Ends the pending show without calling `done`. */
  cancel(): void {
    this.stop(true);
    this.pending = null;
    if (this.state !== 'initial') this.state = 'idle';
  }
  /** Returns false if the entry has nothing to open, such as a logo without a link. */
  hasTarget(_entry: PlacementEntry): boolean {
    return true;
  }
  /**
   * For networks that ask the player about personalised advertisements: returns the answer, which is "PERSONALIZED" or
   * another status. No network does that yet, so all return null.
   */
  async queryConsentStatus(): Promise<string | null> {
    return null;
  }
  /** Called with the answer that another network got from the player. No network uses it yet. */
  setPersonalizedAds(_isAllowed: boolean): void {}

  /** Called when the network reports an event. */
  handle(event: AdapterEvent): void {
    switch (event) {
      case AdapterEvent.LOAD_FAILED:
        this.isUsable = false;
        this.finish(AdResult.LOAD_FAILED);
        break;
      case AdapterEvent.LOADED:
        this.isUsable = true;
        this.state = 'idle';
        if (this.pending) this.proceed(this.pending.entry);
        break;
      case AdapterEvent.AD_READY:
        this.state = 'ready';
        if (this.pending) this.proceed(this.pending.entry);
        break;
      case AdapterEvent.AD_STARTED:
        this.hasAppeared = true;
        break;
      case AdapterEvent.NO_AD:
        this.finish(AdResult.ERROR);
        break;
      case AdapterEvent.AD_FAILED:
        this.finish(AdResult.SHOW_FAILED);
        break;
      case AdapterEvent.AD_CLOSED:
      case AdapterEvent.AD_COMPLETED:
        this.finish(AdResult.SHOWN);
    }
  }
  protected finish(result: AdResult): void {
    const { pending } = this;
    this.pending = null;
    if (this.state !== 'initial') this.state = 'idle';
    pending?.done(result);
  }
}

/** Factories of the channels, by the network's name in the configuration. */
export const channelFactories = new Map<string, () => AdChannel>();
