/** A frame: `__enterInternal(1)`, "enterFrame", "frameConstructed", `__exitInternal(1)` (scripts), "exitFrame", "render" when invalidated. */
export const FramePhase = {
  HOUSEKEEPING: 0, // exit only: once per page frame, before its frames
  FRAME: 1,
} as const;
