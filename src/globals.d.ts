/** True in release builds. The bundler replaces it by its value. */
declare const __RELEASE__: boolean;
/**
 * Imports every class of the app. The default export has a record of each class, which lists its members: JSON text by
 * qualified class name.
 */
declare module 'all-classes' {
  const records: Readonly<Record<string, string>>;
  export default records;
}
/**
 * The default export has a record of each class of the app, which lists its members: JSON text by qualified class name.
 * The classes themselves aren't imported.
 */
declare module 'class-records' {
  const records: Readonly<Record<string, string>>;
  export default records;
}
/**
 * The SWF films that the build makes from the drawings in assets/film/: the game's film, and those of its controls and
 * buttons.
 */
declare module 'made-films' {
  /** Data about the class of a film's symbol that an SWF file can't contain. */
  export interface MadeSymbol {
    /** The dotted name of the symbol's base class. Missing if that is `MovieClip`. */
    base?: string;
    /** The instance names of the children on the symbol's timeline. */
    children?: readonly string[];
    /** The frames of the symbol's labels, counted from 1. `end` is its last frame. */
    labels?: Readonly<Record<string, number>>;
    /** The frames at which the symbol's timeline stops, counted from 1. */
    stops?: readonly number[];
  }
  export interface MadeFilm {
    /** The path by which the runtime finds the film: one of `start/filmPaths.ts`. */
    path: string;
    /** The film's hash at run time: "__" and 32 hexadecimal digits. Made from `path`, not from the film's content. */
    hash: string;
    /**
     * A hash of the film's content. If a program loads the same bytes itself, the runtime recognises the film by it.
     */
    contentHash: string;
    /** The film's bytes. Empty in the app, which loads `file` instead. */
    bytes: Uint8Array;
    /** Only in the app: the address of the film's file, relative to the script. */
    file?: string;
    /** The fonts of the film's texts: TrueType files by their key in `builtin.fonts`. */
    fonts: Readonly<Record<string, Uint8Array>>;
    /**
     * MP3 files of the long sounds, whose data isn't in the film's file, by their ids in the film. In the app: the
     * addresses of these files, relative to the script.
     */
    sounds: Readonly<Record<number, Uint8Array | string>>;
    /** Data about the classes of the film's symbols, by the class's dotted name. */
    symbols: Readonly<Record<string, MadeSymbol>>;
  }
  const films: readonly MadeFilm[];
  export default films;
  /** The fonts of texts without an embedded font: TrueType files by their key in `builtin.fonts`. */
  export const deviceFonts: Readonly<Record<string, Uint8Array>>;
}
/** The types of the clips in the game's film. `npm run check` makes them from the drawings in assets/film/. */
declare module 'film-clips' {
  type MovieClip = import('./playerglobal/flash').MovieClip;
  type TextField = import('./playerglobal/flash').TextField;
  /** A clip whose frames have these labels. */
  interface Clip<Label extends string> extends MovieClip {
    readonly currentLabel: Label | null;
    gotoAndPlay(frame: number | Label): void;
    gotoAndStop(frame: number | Label): void;
  }
  /** The type of each symbol, by its name. Children that don't exist on all frames may be null. */
  export interface Clips {}
  /** The types of a symbol on its labels, as in `Pages['MainTimeline']['theGame']`. Children that are absent there are null. */
  export interface Pages {}
}
/** The campaign's levels in playing order, each as an XML document with its map and texts. */
declare module 'made-levels' {
  const documents: string[];
  export default documents;
}
/** Facts about the campaign's levels, for code that doesn't need the levels themselves. */
declare module 'missions' {
  /** The number of levels. */
  export const count: number;
  /** For each level, the description of its picture: the line "picture …" of its file in assets/levels/maps/. */
  export const pictures: readonly string[];
}
/**
 * The drawings from which the build makes the films, as data. The default export is the game's film, `others` has those
 * of its controls and buttons.
 */
declare module 'drawn-film' {
  type Film = import('../assets/film/format').Film;
  const film: Film;
  export default film;
  export const others: readonly Film[];
}
declare module '*.bin' {
  const bytes: Uint8Array;
  export default bytes;
}
declare module '*.swf' {
  const bytes: Uint8Array;
  export default bytes;
}
declare module '*.ttf' {
  const bytes: Uint8Array;
  export default bytes;
}
declare module '*.mp3' {
  const bytes: Uint8Array;
  export default bytes;
}
declare module '*.wasm' {
  /** The module's bytes. In the app: the address of its file, relative to the script. */
  const file: Uint8Array | string;
  export default file;
}
declare module '*.png' {
  const bytes: Uint8Array;
  export default bytes;
}
declare module '*.jpg' {
  const bytes: Uint8Array;
  export default bytes;
}
declare module '*.gif' {
  const bytes: Uint8Array;
  export default bytes;
}
declare module '*.html' {
  const text: string;
  export default text;
}
declare module '*.svg' {
  const text: string;
  export default text;
}
declare module '*.asm.js' {
  const text: string;
  export default text;
}
