/** Goes up with every change to any document: whoever keeps what it read compares the count. */
export const edits = { count: 0 };
