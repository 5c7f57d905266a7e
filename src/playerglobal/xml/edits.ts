/** Go up with every change to any document, and with every change of a name: whoever keeps what it read compares them. */
export const edits = { count: 0, names: 0 };
