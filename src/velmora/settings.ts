/** Addresses of web pages. An empty one disables its link. */
export const settings = {
  /** Address of a page with the publisher's games. Without game services, the button "more games" opens it. */
  gamesPortal: '',
};
