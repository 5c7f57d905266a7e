// What the whole runtime reads.

export const settings = {
  /** A release build tests no class types and keeps its log to itself. */
  release: __RELEASE__,
  /** Set by "debug=true" in the page's address. */
  debug: typeof location !== 'undefined' && location.search.includes('debug=true'),
  /** Stands in the keys of stored objects. Set at start. */
  projectName: '',
  /** The page that redirected requests of web pages say they come from. */
  redirectReferer: '',
};
