/** Addresses of web pages. An empty one disables its link. */
export const settings = {
  /** A list of the publisher's games. The button "more games" opens it if the page has no game services. */
  gamesPortal: '',
};
