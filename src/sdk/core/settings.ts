/** What differs between one publisher and another. An empty address: nothing is asked for, and what waits for it goes on. */
export const settings = {
  /** Keeps players' data for pages that name a player. */
  cloudUserData: '',
  /** Is told of sessions and advertisements. */
  statistics: '',
  /** Is told of crashes. */
  crashReports: { address: '', applicationId: '', key: '' },
  /** A portal's home page, which stands for "more games" there. */
  shockwaveHome: '',
  /** A portal's script, which shows its advertisements. */
  gameDistributionScript: '',
  /** A portal whose pages run the game in a frame. */
  yandexDomain: '',
  /** The app for phones. */
  phone: {
    /** The store that it comes from, where the system's name doesn't tell. */
    platform: '',
    /** By what name the advertisers know it, where they don't go by the game's. */
    projectBundle: '',
    /** The game hears of the back button first, and may keep it to itself. */
    inGameBackEvent: false,
  },
  /** The pages of each portal: whole hosts, then domains with all their hosts. */
  portalHosts: { msn: [''], shockwave: [''] },
  portalDomains: {
    quillmarsh: [''],
    dunmerry: [''],
    velmora: [''],
    iwin: [''],
    msn: ['', ''],
    yandex: ['', ''],
    gamedistribution: ['', ''],
    shockwave: ['', '', '', ''],
  },
};

/** How long the game waits for what is outside of it, in ms of a free page. */
export const limits = {
  database: 1000,
  portal: 1500,
  configuration: 500,
  adToAppear: 500,
  request: 20_000,
};
