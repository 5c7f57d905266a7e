// Codes that the manager, channels and adapters of advertisements exchange.

type Codes<T> = T[keyof T];

/** What an adapter reports about its network. */
export const AdapterEvent = {
  LOAD_FAILED: 0,
  LOADED: 1,
  /** No advertisement is available now. */
  NO_AD: 2,
  AD_READY: 3,
  AD_FAILED: 4,
  AD_STARTED: 5,
  AD_CLOSED: 6,
  AD_COMPLETED: 7,
  AD_CLICKED: 8,
} as const;
export type AdapterEvent = Codes<typeof AdapterEvent>;

/** How an attempt to show an advertisement has ended. */
export const AdResult = {
  SHOWN: 0,
  CLOSED: 1,
  ERROR: 2,
  NOT_AVAILABLE: 3,
  NOT_ELIGIBLE: 4,
  RESERVED: 5,
  LOAD_FAILED: 6,
  SHOW_FAILED: 7,
} as const;
export type AdResult = Codes<typeof AdResult>;

export const PlacementType = {
  BANNER_TOP: 0,
  BANNER_BOTTOM: 1,
  INTERSTITIAL: 2,
  REWARDED: 3,
  VIDEO: 4,
  MORE_APPS: 5,
  TASK_INSTALL: 6,
  LOGO_URL: 7,
  STORE_BUTTONS: 8,
  UNKNOWN: 100,
} as const;
export type PlacementType = Codes<typeof PlacementType>;
const types = Object.entries(PlacementType);
const nameIn = (codes: Readonly<Record<string, number>>, wanted: number): string =>
  Object.entries(codes).find(([, code]) => code === wanted)?.[0] ?? 'unknown';
/** Returns the event's name, for logs. */
export const nameOf = (event: AdapterEvent): string => nameIn(AdapterEvent, event);
/** Returns the type for its name in the configuration, which is written in lower case. */
export const typeOf = (word: string): PlacementType =>
  types.find(([name]) => name.toLowerCase() === word)?.[1] ?? PlacementType.UNKNOWN;
export const wordOf = (type: PlacementType): string => nameIn(PlacementType, type).toLowerCase();
