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
  /**
   * The game's sponsor. `domain` is its website. The game loads `brandingModule` only there, and `apiModule`, which
   * handles high scores, everywhere.
   */
  sponsor: { domain: '', brandingModule: '', apiModule: '', developerKey: '' },
  /**
   * Another games portal. If the game runs on its website `domain`, the page passes the address of a module for scores.
   * The game loads this module only if it is on the host `apiHost`.
   */
  secondPortal: { domain: '', apiHost: '' },
};
