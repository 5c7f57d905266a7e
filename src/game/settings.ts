/** Settings that differ between publishers. An empty address turns its feature off. */
export const settings = {
  /** The part of the application's id that names the studio. */
  studio: 'tamsel',
  /** Pages that buttons open. */
  pages: {
    studio: '',
    sponsorOnFacebook: '',
    sponsorOnTwitter: '',
    walkthrough: '',
    playerDownload: '',
    /** The earlier games of the series. */
    series: ['', '', ''],
  },
  /** The studio's site. It provides newer versions of the game and takes subscriptions to the newsletter. */
  studioSite: '',
  /** The address that gets the events sent by `report`. */
  statistics: '',
  /** The portal of the game's sponsor, and the modules that the game loads from there at the start. */
  sponsor: { domain: '', brandingModule: '', apiModule: '', developerKey: '' },
  /** Another portal. Its module is loaded only from `apiHost`. */
  secondPortal: { domain: '', apiHost: '' },
};
