// The state of the codec module, as the page sees it.

export const codec = {
  /** True once the module has started. */
  cppInitialized: false,
  /** True if the module runs as WebAssembly. False for the asm.js fallback, and before the start. */
  wasmAvailable: false,
  /** Called for each line that the module logs. */
  cpp: { log: (_line: string): void => {} },
};
