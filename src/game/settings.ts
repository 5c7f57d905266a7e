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
    /** The earlier games of the series. */
    series: ['', '', ''],
  },
  /**
   * The studio's website. The game checks there for newer versions, and sends subscriptions to the newsletter there.
   */
  studioSite: '',
  /** The address that `report` sends events to. */
  statistics: '',
  /** The website of the game's sponsor, and the modules that the game loads if it runs there. */
  sponsor: { domain: '', brandingModule: '', apiModule: '', developerKey: '' },
  /** Another games portal. The game only loads a module from the host `apiHost`. */
  secondPortal: { domain: '', apiHost: '' },
};
