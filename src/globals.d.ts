declare const __RELEASE__: boolean;
/** Imports every class of the app; gives the records of all, as text by qualified name. */
declare module 'all-classes' {
  const records: Readonly<Record<string, string>>;
  export default records;
}
/** The records alone. */
declare module 'class-records' {
  const records: Readonly<Record<string, string>>;
  export default records;
}
/** The films that the build makes from assets/. */
declare module 'made-films' {
  /** What a class must know of its symbol that a film itself can't say. */
  export interface MadeSymbol {
    /** Dotted name of the class that it extends, where that is no plain clip. */
    base?: string;
    /** Names of what its frames show. */
    children?: readonly string[];
    /** Frames that stop it. */
    stops?: readonly number[];
  }
  export interface MadeFilm {
    /** "{project}/assets/name.swf" */
    path: string;
    /** "__" and 32 hexadecimal digits. It stays the same when the film changes. */
    key: string;
    /** What `hash` of the SWF registry makes of its bytes alone. */
    contentKey: string;
    /** Empty in the app, */
    bytes: Uint8Array;
    /** which has the film beside its script. */
    file?: string;
    /** TrueType files by their key in the font table. */
    fonts: Readonly<Record<string, Uint8Array>>;
    /** The classes of its symbols, by dotted name. */
    symbols: Readonly<Record<string, MadeSymbol>>;
  }
  const films: readonly MadeFilm[];
  export default films;
  /** For texts that bring no font of their own. TrueType files by their key in the font table. */
  export const deviceFonts: Readonly<Record<string, Uint8Array>>;
}
/** The documents of the campaign's levels, in their order. */
declare module 'made-levels' {
  const documents: string[];
  export default documents;
}
/** The campaign's levels without their documents. */
declare module 'missions' {
  export const count: number;
  /** The head lines `picture` of their maps. */
  export const pictures: readonly string[];
}
/** The game's film as it was drawn, and those of controls and buttons. */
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
  /** The place beside the script in the app. */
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
