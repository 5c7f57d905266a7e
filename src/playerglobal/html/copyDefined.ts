/** Copies the settings that were made, and leaves the others alone. */
export function takeOver(to: object, from: object, names: readonly string[]): void {
  for (const name of names) {
    const value = Reflect.get(from, name);
    if (value !== undefined) Reflect.set(to, name, value);
  }
}
