/**
 * Sets fields that are read-only outside of the file that owns them, such as those of `Battle` and `progress`. Unlike
 * with `Object.assign`, a name that doesn't exist is a type error.
 */
export function setFields<T extends object>(view: T, values: Partial<T>): void {
  Object.assign(view, values);
}
