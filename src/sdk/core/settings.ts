/** Settings of the publisher. If an address is empty, no request is sent and the game continues without the answer. */
export const settings = {
  /**
   * Server that stores players' data for pages that name a player. A name in an address proves nothing, so the server
   * gives each browser a cookie with the first data, and later returns the data only to browsers with that cookie.
   */
  cloudUserData: '',
  /** Server that collects statistics of sessions and advertisements. */
  statistics: '',
  /** Server that collects crash reports. */
  crashReports: { address: '', applicationId: '', key: '' },
  /** The page that "more games" opens on the Shockwave portal. */
  shockwaveHome: '',
  /** Script of the GameDistribution portal, which shows its advertisements. */
  gameDistributionScript: '',
  /** The host that crash reports name for the Yandex portal, whose pages run the game in a frame. */
  yandexDomain: '',
  /** The phone app. */
  phone: {
    /** The app store, such as "huawei". Empty: derived from the operating system. */
    platform: '',
    /** The app's name for advertisers. Empty: derived from the game's name. */
    projectBundle: '',
    /** If true, the game gets the back button first and may consume it. */
    inGameBackEvent: false,
  },
  /**
   * Hosts and domains by which the page's portal is recognised. Hosts must match exactly and are compared first;
   * domains include their subdomains.
   */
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
    /** Addresses of the advertisement configuration by portal. "other" is the default. [appID] and [platform] are replaced. */
    configuration: { other: '', phone: '' } as Readonly<Record<string, string>>,
    /** Pages with the maker's games, shown to players for whom no network has an advertisement. */
    makerPages: '',
    /** The publisher's own pages and links. */
    moreGames: '',
    crossPromotion: '',
    logoLink: '',
    logoTarget: '',
    /** Script of the player for the video advertisements of many networks. */
    imaScript: '',
    /** By the network's name in the configuration: its addresses and the publisher's accounts. */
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

/** Time limits in ms. While the page is busy, most of them are extended (see `countdown`). */
export const limits = {
  database: 1000,
  portal: 1500,
  configuration: 500,
  /** How long a network may take until its advertisement appears. */
  adToAppear: 4000,
  /** How long all networks together may take until an advertisement appears: when the game opens, and between two rounds. */
  openingAd: 3000,
  laterAd: 5000,
  /** How long a network is skipped after it failed to show an advertisement in time. */
  skipTime: 600_000,
  /** After this time, every advertisement can be closed. */
  ad: 60_000,
  request: 20_000,
};
