// Settings of the whole runtime.

export const settings = {
  /** Release builds skip the type checks of `strict`, and log nothing unless `debug` is set. */
  release: __RELEASE__,
  /** Set by "debug=true" in the page's address. */
  debug: typeof location !== 'undefined' && location.search.includes('debug=true'),
  /** The application's class name, which is also part of the storage keys of shared objects. Set at start. */
  projectName: '',
  /** When the server redirects a request of `html/ResourceLoader`, the new request has this `Referer` header. */
  redirectReferer: '',
};
