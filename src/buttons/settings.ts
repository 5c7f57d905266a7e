/** Addresses. An empty one disables its link. */
export const settings = {
  /** The publisher's games, which "more games" opens if the page has no game services. */
  gamesPortal: '',
};
