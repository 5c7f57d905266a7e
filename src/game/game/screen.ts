import type { MovieClip } from '../../playerglobal/native/symbols/MovieClip';

/** The film's root timeline: the screens are its frames. */
export interface Screen extends MovieClip {
  /** The window that lies over the screen. */
  readonly popup?: MovieClip;
  readonly gameSavedMessage?: MovieClip & { readonly unsaved?: { readonly reason?: { text: string } } };
}
/** `Controller.init` sets the root, for all who stand below the controller. */
export const screen = { root: null as Screen | null };
