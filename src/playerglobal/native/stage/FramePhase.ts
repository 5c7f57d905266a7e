/**
 * The argument of `__enterInternal` and `__exitInternal`. A frame consists of `__enterInternal(FRAME)`, "enterFrame",
 * "frameConstructed", `__exitInternal(FRAME)` (which runs the frame's scripts), "exitFrame", and "render" if it was
 * requested.
 */
export const FramePhase = {
  HOUSEKEEPING: 0, // only for `__exitInternal`: once per animation frame of the page, before the application's frames
  FRAME: 1,
} as const;
