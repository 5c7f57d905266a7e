/** What differs between one publisher and another. An empty address: nothing is asked for, and nothing opens. */
export const settings = {
  /** The studio's word in the name of the application. */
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
  /** The studio's own site: it tells of newer versions, and takes who wants its letters. */
  studioSite: '',
  /** Is told what players do. */
  statistics: '',
  /** The portal of the game's sponsor, and its modules, which the game fetches when it starts. */
  sponsor: { domain: '', brandingModule: '', apiModule: '', developerKey: '' },
  /** Its module comes from its own host alone. */
  secondPortal: { domain: '', apiHost: '' },
};
