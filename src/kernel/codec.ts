// The state of the native codec module. `startCodec` updates it, and scripts on the page read it from `asc`.

export const codec = {
  /** True once the codec module has started. */
  cppInitialized: false,
  /** True if the module runs as WebAssembly. False for the asm.js fallback, and before the start. */
  wasmAvailable: false,
  /** Called for each line that the module logs. */
  cpp: { log: (_line: string): void => {} },
};
