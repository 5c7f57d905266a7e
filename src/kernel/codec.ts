// The state of the codec module, as the page sees it.

export const codec = {
  /** True once the module has started. */
  cppInitialized: false,
  /** True if it runs as WebAssembly, false for the asm.js fallback. */
  wasmAvailable: false,
  /** Called for each line that the module logs. */
  cpp: { log: (_line: string): void => {} },
};
