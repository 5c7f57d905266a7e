import type { Fields, Values } from '../../native/utils/values';

/** An object that can't be changed after `locked` was set to true. */
interface Lockable {
  readonly __settings: Fields;
  __checkLocked(): void;
}
export function addSettings(on: Lockable, settings: Values): void {
  for (const { name, convert } of settings)
    Object.defineProperty(on, name, {
      configurable: true,
      get(this: Lockable) {
        return this.__settings[name];
      },
      set(this: Lockable, value: unknown) {
        this.__checkLocked();
        this.__settings[name] = convert(value);
      },
    });
}
/** Sets each property in `settings` to the value at the same index in `given`, or to its initial value if undefined. */
export function writeSettings(on: object, settings: Values, given: readonly unknown[]): void {
  settings.forEach(({ name, initial }, i) => {
    (on as Fields)[name] = given[i] === undefined ? initial() : given[i];
  });
}
export const readSettings = (on: object, settings: Values): unknown[] =>
  settings.map(({ name }) => (on as Fields)[name]);
