import type { Done, PlacementEntry } from '../AdChannel';
import { type AdResult, PlacementType, wordOf } from '../codes';
import { getPlatform } from '../identity';

const child = (object: unknown, key: string): unknown =>
  typeof object === 'object' && object !== null ? Object.getOwnPropertyDescriptor(object, key)?.value : undefined;

/**
 * A promotion of the publisher: a page or card over the game, or a link next to it. `PublisherChannel` creates one for
 * each of its configuration entries.
 */
export interface Unit {
  /** Reads the unit's settings from the JSON document with the publisher's promotions. */
  applySettings(document: object): void;
  /** True if the unit has a page, card or link to open. */
  readonly hasTarget: boolean;
}
/** A link next to the game. It covers nothing, and the game doesn't wait for it. */
export interface LinkUnit extends Unit {
  open(done: Done): void;
}

/** A page or card that the publisher shows over the game. */
export abstract class PlacementUnit implements Unit {
  /** True if the JSON document with the publisher's promotions has all settings that this unit needs. */
  protected isConfigured = false;
  private readonly settings: Map<string, unknown>;

  constructor(protected readonly entry: PlacementEntry) {
    this.settings = new Map(Object.entries(entry));
  }
  get hasTarget(): boolean {
    return this.isConfigured;
  }
  /**
   * Reads the settings for the entry's `plname` and the placement's type from `document`, the JSON document with the
   * publisher's promotions. Values for this platform override generic ones.
   */
  applySettings(document: object): void {
    const type = this.entry.gamePlacementType;
    const word = wordOf(type === PlacementType.REWARDED ? PlacementType.INTERSTITIAL : type);
    const section = child(child(child(document, 'pl'), this.getText('plname')), word);
    for (const part of ['generic', getPlatform()])
      for (const [key, value] of Object.entries(child(section, part) ?? {})) this.settings.set(key, value);
    this.isConfigured = section !== undefined && this.requiredKeys.every((key) => this.settings.has(key));
  }
  protected readonly requiredKeys: readonly string[] = [];
  protected getText(key: string): string {
    return String(this.settings.get(key) ?? '');
  }
  protected getNumber(key: string): number {
    return Number(this.settings.get(key)) || 0;
  }

  /**
   * Loads the page or card. Calls `done` without an argument once it can be shown, or with the show's result if it
   * can't.
   */
  abstract load(done: (failure?: AdResult) => void): void;
  abstract show(end: () => void): void;
  /** Removes the page or card, whether it is still loading or already shown. */
  abstract hide(): void;
}

/** How a page of the publisher is opened. */
type MoreAppsType = 'iframe' | 'blank' | 'window' | 'self';
export const moreAppsTypeOf = (word: string): MoreAppsType =>
  word === 'blank' || word === 'window' || word === 'self' ? word : 'iframe';
