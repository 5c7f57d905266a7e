/**
 * The argument of `__enterInternal` and `__exitInternal`. A frame consists of `__enterInternal(FRAME)`, "enterFrame",
 * "frameConstructed", `__exitInternal(FRAME)` (which runs the frame's scripts), "exitFrame", and "render" if it was
 * requested.
 */
export const FramePhase = {
  /**
   * The work between two frames, such as running the frame scripts of newly created clips. Only passed to
   * `__exitInternal`.
   */
  HOUSEKEEPING: 0,
  FRAME: 1,
} as const;
