// Settings of the whole runtime.

export const settings = {
  /** Release builds skip the type checks of `strict`, and log nothing unless `debug` is set. */
  release: __RELEASE__,
  /** Set by "debug=true" in the page's address. */
  debug: typeof location !== 'undefined' && location.search.includes('debug=true'),
  /** The application's class name, which is also part of the storage keys of shared objects. Set at start. */
  projectName: '',
  /** The `Referer` header that HTML pages send after a redirect. */
  redirectReferer: '',
};
