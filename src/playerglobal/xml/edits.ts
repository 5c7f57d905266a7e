/**
 * Numbers that change when cached lists may be out of date. `count` increases with each change of any document, `names`
 * with each change of a name.
 */
export const edits = { count: 0, names: 0 };
