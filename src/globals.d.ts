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
  const bytes: Uint8Array;
  export default bytes;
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
declare module '*.svg' {
  const text: string;
  export default text;
}
declare module '*.asm.js' {
  const text: string;
  export default text;
}
