/** Functions that the stage and `Capabilities` call to control the page's sound. The module of `Sound` replaces them when it is loaded. */
export const sound = {
  hasContext: (): boolean => false, // creates the audio context if there is none
  isSuspended: (): boolean => false, // true before the first touch, because browsers don't allow sound until then
  setMute: (_muted: boolean): void => {},
};
