import type { Done, PlacementEntry } from '../AdChannel';
import { type AdResult, PlacementType, wordOf } from '../codes';
import { getPlatform } from '../identity';

const child = (object: unknown, key: string): unknown =>
  typeof object === 'object' && object !== null ? Object.getOwnPropertyDescriptor(object, key)?.value : undefined;

/** What the publisher's channel does for one entry of the configuration. */
export interface Unit {
  /** Takes what the document of the publisher's promotions has for it. */
  applySettings(document: object): void;
  /** Its show would open something. */
  readonly leadsSomewhere: boolean;
}
/** A link beside the game. It covers nothing, and nobody waits for it. */
export interface LinkUnit extends Unit {
  open(done: Done): void;
}

/** A page or a card over the game. */
export abstract class PlacementUnit implements Unit {
  /** The document has a section for it, which lacks nothing. */
  protected isConfigured = false;
  private readonly settings: Map<string, unknown>;

  constructor(protected readonly entry: PlacementEntry) {
    this.settings = new Map(Object.entries(entry));
  }
  get leadsSomewhere(): boolean {
    return this.isConfigured;
  }
  /** Sections go by the creative's name and the placement's type; values for this platform come last. */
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

  /** `done` gets nothing where there is something to show. */
  abstract load(done: (failure?: AdResult) => void): void;
  abstract show(end: () => void): void;
  /** Takes away whatever there is, loaded or shown. */
  abstract hide(): void;
}

/** How a publisher's page opens. */
type MoreAppsType = 'iframe' | 'blank' | 'window' | 'self';
export const moreAppsTypeOf = (word: string): MoreAppsType =>
  word === 'blank' || word === 'window' || word === 'self' ? word : 'iframe';
