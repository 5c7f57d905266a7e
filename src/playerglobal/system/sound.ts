interface PageSound {
  /** Returns true if the browser can play sound. Creates the audio context on the first call. */
  hasContext(): boolean;
  /** Returns true while the browser blocks sound, for example before the user has touched the page. */
  isSuspended(): boolean;
  setMute(muted: boolean): void;
}
/** Controls the page's sound. These functions do nothing: `native/sound/audioContext.ts` replaces them when it is loaded. */
export const sound: PageSound = {
  hasContext: () => false,
  isSuspended: () => false,
  setMute: () => {},
};
