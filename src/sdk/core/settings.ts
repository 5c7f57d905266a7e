/** What differs between one publisher and another. An empty address: nothing is asked for, and what waits for it goes on. */
export const settings = {
  /**
   * Keeps players' data for pages that name a player. A name in an address proves nothing: the server gives each browser a cookie with the
   * first data, and hands them out only to whoever brings it back.
   */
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
  ads: {
    /**
     * Where the advertisements' configuration stands, by portal; "other" serves those without an address of their own.
     * [appID] and [platform] are replaced.
     */
    configuration: { other: '', phone: '' } as Readonly<Record<string, string>>,
    /** The maker's games, for players whom no network can show any. */
    makerPages: '',
    /** The publisher's own pages and links. */
    moreGames: '',
    crossPromotion: '',
    logoLink: '',
    logoTarget: '',
    /** Plays the video advertisements of many networks. */
    imaScript: '',
    /** Networks by their names in the configuration: addresses, and the publisher's accounts. */
    networks: {
      Adsolut: { server: '', publisher: '', channel: '' },
      selectmedia: { server: '', publisher: '', channel: '' },
      netlink: { server: '', unit: '' },
      marsmedia: { server: '' },
      pulsepoint: { server: '' },
      velismedia: { server: '', unit: '' },
      pubnx: {},
      smartadserver: { server: '', site: '', page: '', format: '', callServer: '', callPage: '', insertion: '' },
      harrenmediabanner: { server: '', unit: '' },
      harrenmedia: { server: '', unit: '' },
      aol: { server: '', key: '', testServer: '', testKey: '', testPage: '' },
      adsterra: { server: '', key: '' },
      exoclick: { server: '', zone: '' },
      facebookaudiencenetwork: { server: '', page: '' },
      cpmstar_ima: { server: '', pool: '' },
      lifestreet: { server: '', slot: '', key: '' },
      adsense: { server: '', client: '', page: '', channel: '' },
      adsbygoogle: { server: '', client: '' },
      yolla: { script: '' },
      mintegral: { server: '', unit: '' },
      lifestreet_html5: { server: '', site: '', slot: '', key: '' },
      aniview: { server: '', publisher: '', channel: '' },
      streamrail: { server: '', player: '', key: '' },
      cpmstar: { server: '', pool: '' },
      hyprmx: { server: '', site: '', distributor: '' },
      applixir: { script: '', zone: '' },
      admob: { app: '' },
      chartboost: { app: '', signature: '' },
      supersonic: { app: '' },
      adcolony: { app: '' },
      crazygames: { script: '' },
      yandexgames: { script: '' },
      arkadium: { script: '' },
    },
  },
};

/** How long the game waits for what is outside of it, in ms of a free page. */
export const limits = {
  database: 1000,
  portal: 1500,
  configuration: 500,
  /** Of a network's advertisement. */
  adToAppear: 4000,
  /** Of all networks together, when the game opens and later. */
  openingAd: 3000,
  laterAd: 5000,
  /** A network that let the game wait in vain isn't asked again for so long. */
  rest: 600_000,
  /** From then on, an advertisement that still shows can be closed. */
  ad: 60_000,
  request: 20_000,
};
