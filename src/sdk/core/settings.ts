/**
 * The publisher's addresses and accounts. If an address is empty, no request is sent and the game continues without the
 * answer.
 */
export const settings = {
  /**
   * Server that stores the player's data when "more games" opens, and returns them to pages whose address contains the
   * player's id. Anybody could type that id, so the server also sets a cookie, and returns the data only to the browser
   * that has it.
   */
  cloudUserData: '',
  /** Server that collects statistics of sessions and advertisements. */
  statistics: '',
  /** Server that collects crash reports. */
  crashReports: { address: '', applicationId: '', key: '' },
  /** The page that "more games" opens on the Shockwave portal. */
  shockwaveHome: '',
  /** Address of the GameDistribution portal's script, which shows the portal's advertisements. */
  gameDistributionScript: '',
  /** On the Yandex portal, advertisers and crash reports get this host name as that of the page. */
  yandexDomain: '',
  /** Settings that only the phone app uses. */
  phone: {
    /** The store that distributes the app, such as "huawei". Empty: the operating system's name is used. */
    platform: '',
    /**
     * The app's bundle id for advertisers, such as "com.quillmarsh.game.partners". Empty: derived from the game's id.
     */
    projectBundle: '',
    /**
     * If true, the back button first sends a key event to the game. The exit window opens only if the game doesn't
     * consume that.
     */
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
    /**
     * Addresses of the advertisement configuration, by portal. The phone app uses "phone", and portals without an entry
     * use "other". [appID] and [platform] in an address are replaced by the game's bundle id and the phone's platform.
     */
    configuration: { other: '', phone: '' } as Readonly<Record<string, string>>,
    /**
     * Address of the publisher's pages about other games. They open if "more games" has nothing else to show, and from
     * the built-in promotion card.
     */
    makerPages: '',
    /** Server with the publisher's pages: more games, promotions and links to stores. */
    moreGames: '',
    /** Server from which the phone app loads promotions of other games. */
    crossPromotion: '',
    /** Server that returns the address which the publisher's logo opens. */
    logoLink: '',
    /**
     * The address that the publisher's logo opens if the game runs on a page of the publisher, or if the server at
     * `logoLink` names no address.
     */
    logoTarget: '',
    /** Script of the video player that shows the advertisements of many networks. */
    imaScript: '',
    /**
     * The addresses of the advertising networks and the publisher's accounts there, by the network's name in the
     * configuration.
     */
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
  /** How long the game's start waits for the database, in ms. */
  database: 1000,
  /** How long the game waits for an answer of the portal, in ms. */
  portal: 1500,
  /** How long the services wait for a server's configuration of the advertisements, in ms. */
  configuration: 500,
  /** How long a network may take until its advertisement appears, in ms. */
  adToAppear: 4000,
  /** When the game opens: how long all networks together may take until an advertisement appears, in ms. */
  openingAd: 3000,
  /** Between two rounds: how long all networks together may take until an advertisement appears, in ms. */
  laterAd: 5000,
  /** How long a network is skipped after it failed to show an advertisement in time, in ms. */
  skipTime: 600_000,
  /**
   * How long an advertisement is shown before it gets a close button, in ms. If a portal shows the advertisement: how
   * long the game waits for its end.
   */
  ad: 60_000,
  /** How long an HTTP request may receive no data until it fails, in ms. */
  request: 20_000,
};
