/** The page's audio, as the stage and `Capabilities` use it. The sound classes replace these functions when they load. */
export const sound = {
  hasContext: (): boolean => false, // creates the page's audio context on the first call
  isSuspended: (): boolean => false, // true until the user's first touch starts the audio
  setMute: (_muted: boolean): void => {},
};
