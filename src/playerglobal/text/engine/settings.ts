import type { ParameterList } from '../../native/utils/ClassTable';
import { type Fields, propertiesOf, type Value } from '../../native/utils/values';

/** An object that can't be changed after `locked` was set to true. */
interface Lockable {
  readonly __settings: Fields;
  __checkLocked(): void;
}
export function addSettings<T extends Lockable>(on: T, settings: readonly { readonly [K in keyof T]?: Value }[]): void {
  for (const { name, convert } of (settings as ParameterList).flatMap(propertiesOf))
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
export function writeSettings(on: object, settings: ParameterList, given: readonly unknown[]): void {
  settings.flatMap(Object.entries<Value>).forEach(([name, { initial }], i) => {
    (on as Fields)[name] = given[i] === undefined ? initial() : given[i];
  });
}
export const readSettings = (on: object, settings: ParameterList): unknown[] =>
  settings.flatMap(Object.keys).map((name) => (on as Fields)[name]);
