/**
 * The paths of the app's films. `tools/film/main.ts` makes the films, and `builtin.files` has them under these paths.
 * Each begins with the name of a project in braces: the game or a library of components. They never change, because the
 * films' hashes are made from them.
 */
export const GAME_FILM = '{Torvane4Skarnhold}/assets/Skarnhold_final.swf';
export const CONTROLS_FILM = '{controls}/component/library.swf';
export const BUTTONS_FILM = '{Buttons}/component/library.swf';
