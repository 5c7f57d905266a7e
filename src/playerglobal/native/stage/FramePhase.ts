/**
 * The argument of `__exit`. A frame consists of `__enter`, "enterFrame", "frameConstructed", `__exit(FRAME)` (which runs
 * the frame's scripts), "exitFrame", and "render" if it was requested.
 */
export const FramePhase = {
  /** The work between two frames, such as running the frame scripts of newly created clips. */
  HOUSEKEEPING: 0,
  FRAME: 1,
} as const;
