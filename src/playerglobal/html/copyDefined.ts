/** Copies the properties in `names` from one object to another, except for undefined ones. */
export function copyDefined(to: object, from: object, names: readonly string[]): void {
  for (const name of names) {
    const value = Reflect.get(from, name);
    if (value !== undefined) Reflect.set(to, name, value);
  }
}
