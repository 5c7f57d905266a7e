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

/** The calls that differ between portals. */
export interface ServiceProvider {
  readonly name: ProviderName;
  getLocale(): string | null;
  initializeAsync(): Promise<void>;
  startGameAsync(): Promise<void>;
  setLoadingProgress(percent: number): void;
  start(): void;
  startAsync(): Promise<void>;
  endAsync(reason: string): Promise<void>;
  /** Returns the player's saved data as JSON, if the portal stores any. */
  loadUserDataAsync(): Promise<string | undefined>;
  saveUserData(json: string): void;
  showLeaderboards(): void;
  /** 0 turns leaderboards on, 1 off. Returns true if the portal supports the change. */
  setLeaderboardMode(mode: number): boolean;
  hasLeaderboards(): boolean;
}
