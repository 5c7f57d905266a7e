import * as adContainer from './adContainer';
import { AdapterEvent, AdResult, ContainerMode, type PlacementType } from './codes';

/** A network's entry in a placement: its values from the configuration, and the fields that the manager adds. */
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

/** A network as the manager uses it: it shows the advertisement of an entry and calls `done` once when that has ended. */
export abstract class AdChannel {
  protected state: 'initial' | 'idle' | 'requesting' | 'ready' | 'showing' = 'initial';
  /** True once something is visible. The time limit for appearing then no longer applies. */
  hasAppeared = false;
  /** A network that showed nothing in time isn't used before this time, in ms as `Date.now()`. */
  skippedUntil = 0;
  protected isUsable = true;
  protected pending: { readonly entry: PlacementEntry; readonly done: Done } | null = null;
  protected entries: readonly PlacementEntry[] = [];
  private mode: ContainerMode | null = null;

  constructor(readonly name: string) {
    adContainer.attach();
  }
  /** Sets the entries of all placements that use this channel. */
  setPlacementEntries(entries: readonly PlacementEntry[]): void {
    this.entries = entries;
  }
  /** Called once, with the network's settings. */
  abstract configure(provider: object): void;
  /** Continues the pending show as far as the state allows. */
  protected abstract proceed(entry: PlacementEntry): void;
  /** Stops the network's player. Called by `close` and `cancel`. */
  protected stop(_isCancelled: boolean): void {}

  show(entry: PlacementEntry, done: Done): void {
    this.pending = { entry, done };
    this.hasAppeared = false;
    this.mode = null;
    if (this.isUsable) this.proceed(entry);
    else this.finish(AdResult.LOAD_FAILED);
  }
  /** True while a show is pending. The channel may then use the layer over the game. */
  get isAwaited(): boolean {
    return this.pending !== null;
  }
  /** Called by the close button. */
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
  /** Returns true if showing this entry would open something. */
  hasTarget(_entry: PlacementEntry): boolean {
    return true;
  }
  setPersonalizedAds(_isAllowed: boolean): void {}
  queryConsentStatus(_onStatus: (status: string) => void, _onError: (message: string) => void): void {}

  readonly onAdapterEvent = (network: string, event: AdapterEvent): void => {
    if (network === this.name) this.handle(event);
  };
  protected handle(event: AdapterEvent): void {
    switch (event) {
      case AdapterEvent.RESET:
        this.state = 'initial';
        break;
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

  readonly onContainerMode = (network: string, mode: ContainerMode): void => {
    const isAdUp = this.mode === ContainerMode.AD_VISIBLE || this.mode === ContainerMode.NO_CLOSE_BUTTON;
    if (network !== this.name || mode === this.mode || (mode === ContainerMode.SHOW && isAdUp)) return;
    this.mode = mode;
    if (mode === ContainerMode.AD_VISIBLE) adContainer.showSpinner(false);
    if (mode === ContainerMode.SPINNER) adContainer.showSpinner(true);
    if (mode === ContainerMode.NO_CLOSE_BUTTON) adContainer.hideCloseButton();
  };
}

/** Factories of the channels, by the network's name in the configuration. */
export const channels = new Map<string, () => AdChannel>();
