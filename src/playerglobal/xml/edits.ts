/** Counters that invalidate cached reads: `count` grows with every change to any document, `names` with every changed name. */
export const edits = { count: 0, names: 0 };
