/** The page's audio, as the stage and the capabilities meet it; filled by the sounds. */
export const sound = {
  hasContext: (): boolean => false, // makes the page's audio context at the first call
  isSuspended: (): boolean => false, // it waits for the player's first touch
  setMute: (_muted: boolean): void => {},
};
