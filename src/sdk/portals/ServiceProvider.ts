export const ServiceProvider = {
  QUILLMARSH: 'quillmarsh',
  VELMORA: 'velmora',
  DUNMERRY: 'dunmerry',
  FACEBOOK_INSTANT: 'fbinstant',
  MSN: 'msn',
  AOL: 'aol',
  GAME_HOUSE: 'gamehouse',
  ZYLOM: 'zylom',
  IWIN: 'iwin',
  IPLAY: 'iplay',
  WILD_TANGENT: 'wildtangent',
  HYVES_GAMES: 'hyvesgames',
  YANDEX: 'yandex',
  SHOCKWAVE: 'shockwave',
  GAMEDISTRIBUTION: 'gamedistribution',
  OTHER: 'other',
} as const;
export type ProviderName = (typeof ServiceProvider)[keyof typeof ServiceProvider];

/** What the portal around the page changes. */
export interface ServiceProvider {
  readonly name: ProviderName;
  getLocale(): string | null;
  initializeAsync(): Promise<void>;
  startGameAsync(): Promise<void>;
  setLoadingProgress(percent: number): void;
  start(): void;
  startAsync(): Promise<void>;
  endAsync(reason: string): Promise<void>;
  /** The player's tree as JSON, where the portal keeps one. */
  loadUserDataAsync(): Promise<string | undefined>;
  saveUserData(json: string): void;
  showLeaderboards(): void;
  /** 0 is on, 1 is off. Tells whether the portal has taken it. */
  setLeaderboardMode(mode: number): boolean;
  hasLeaderboards(): boolean;
}
