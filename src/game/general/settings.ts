/** Settings that differ between publishers. An empty address disables its feature. */
export const settings = {
  /** The studio's part of the application id. */
  studio: 'tamsel',
  /** Web pages that buttons open. */
  pages: {
    studio: '',
    sponsorOnFacebook: '',
    sponsorOnTwitter: '',
    walkthrough: '',
    playerDownload: '',
    /** Web pages of the three earlier games of the series. */
    series: ['', '', ''],
  },
  /**
   * The studio's website. The game checks there for newer versions, and sends subscriptions to the newsletter there.
   */
  studioSite: '',
  /** The address that `report` sends events to. */
  statistics: '',
  /** True if `statistics` also receives the start and end of each game and level, with the score. */
  doTracking: false,
  /**
   * The game's sponsor. `domain` is its website. The game loads `brandingModule` only there, and `apiModule`, which
   * handles high scores, everywhere.
   */
  sponsor: { domain: '', brandingModule: '', apiModule: '', developerKey: '' },
  /**
   * A games portal with its own module for high scores. On the portal's website `domain`, the game reads the module's
   * address from the page's parameters, and loads it only from the host `apiHost`.
   */
  secondPortal: { domain: '', apiHost: '' },
};
