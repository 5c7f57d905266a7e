// What the page can ask about the start of the codec module.

export const codec = {
  /** Whether the module runs. */
  cppInitialized: false,
  /** Whether it is the WebAssembly build that runs. */
  wasmAvailable: false,
  /** Where the module's log lines go. */
  cpp: { log: (_line: string): void => {} },
};
