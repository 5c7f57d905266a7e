/** An empty address: nothing opens. */
export const settings = {
  /** The maker's games, for pages without its services. */
  gamesPortal: '',
};
