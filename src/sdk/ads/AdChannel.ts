import * as adContainer from './adContainer';
import { AdapterEvent, AdResult, ContainerMode, type PlacementType } from './codes';

/** One network in one placement, as the configuration has it, with what the manager adds. */
export interface PlacementEntry {
  readonly [key: string]: unknown;
  readonly gamePlacementChannelID: number;
  readonly gamePlacementName: string;
  readonly gamePlacementType: PlacementType;
}
export type Done = (result: AdResult) => void;

/** What the object has under the key. 0, "", false and null count as nothing; the text "0" is a value. */
export function getConfigValue(object: object, key: string, initial: string): string {
  const value = Object.getOwnPropertyDescriptor(object, key)?.value;
  return value ? String(value) : initial;
}

/** What the manager knows of a network: it shows an advertisement for an entry, and tells once how that ended. */
export abstract class AdChannel {
  protected state: 'initial' | 'idle' | 'requesting' | 'ready' | 'showing' = 'initial';
  /** Something is on screen: from now on nobody is in a hurry. */
  hasAppeared = false;
  /** It let the game wait in vain: until then nobody asks it. */
  restsUntil = 0;
  protected isUsable = true;
  protected pending: { readonly entry: PlacementEntry; readonly done: Done } | null = null;
  protected entries: readonly PlacementEntry[] = [];
  private mode: ContainerMode | null = null;

  constructor(readonly name: string) {
    adContainer.attach();
  }
  /** Of all placements that this channel serves. */
  setPlacementEntries(entries: readonly PlacementEntry[]): void {
    this.entries = entries;
  }
  /** Once, with the network's settings. */
  abstract configure(provider: object): void;
  /** Goes on with the pending show, as far as the state allows. */
  protected abstract proceed(entry: PlacementEntry): void;
  /** The network's part of `close` and `cancel`. */
  protected stop(_isCancelled: boolean): void {}

  show(entry: PlacementEntry, done: Done): void {
    this.pending = { entry, done };
    this.hasAppeared = false;
    this.mode = null;
    if (this.isUsable) this.proceed(entry);
    else this.finish(AdResult.LOAD_FAILED);
  }
  /** The layer over the game is this channel's. */
  get isAwaited(): boolean {
    return this.pending !== null;
  }
  /** For the close button. */
  readonly close = (): void => {
    this.stop(false);
    if (this.pending) this.finish(AdResult.CLOSED);
  };
  /** Nobody waits any longer: the show ends without a word, and what comes late stays unseen. */
  cancel(): void {
    this.stop(true);
    this.pending = null;
    if (this.state !== 'initial') this.state = 'idle';
  }
  /** Its show of this entry would open something. */
  leadsSomewhere(_entry: PlacementEntry): boolean {
    return true;
  }
  setPersonalizedAds(_isAllowed: boolean): void {}
  queryConsentStatus(_onStatus: (status: string) => void, _onError: (message: string) => void): void {}

  readonly onAdapterEvent = (network: string, event: AdapterEvent): void => {
    if (network === this.name) this.take(event);
  };
  protected take(event: AdapterEvent): void {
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
    if (mode === ContainerMode.NO_CLOSE_BUTTON) adContainer.takeCloseButton();
  };
}

/** The channels by the names that the configuration has for them. */
export const channels = new Map<string, () => AdChannel>();
