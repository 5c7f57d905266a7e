/** The frames entered by the stage: entries of all atlases age by it. */
export const atlasClock = { frame: 0, framesPerSecond: 24 };
