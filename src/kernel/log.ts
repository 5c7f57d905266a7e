// The console log. A release build keeps silent, unless the page's address asks for it.
import { e2e } from './coercions';
import { settings } from './settings';

const isLogging = (): boolean => (!settings.release || settings.debug) && typeof console !== 'undefined';
/** Objects by their own text; lists of XML nodes are callable, and have one too. */
const asText = (v: unknown): unknown => {
  const hasText = typeof v === 'object' || (typeof v === 'function' && v.toString !== Function.prototype.toString);
  return hasText ? String(v) : v;
};

export function trace(...values: unknown[]): void {
  if (isLogging()) console.log(...values.map(asText));
}
export function logError(message: string | null, color = 'red', background = 'pink', extra?: unknown): void {
  if (!isLogging()) return;
  const style = `color: ${color}; background: ${background}`;
  if (extra === undefined) console.log(`%c${message}`, style);
  else console.log(`%c${message}`, style, extra);
}
/** What a catch site does with an error that must not go further. Error events, which can be thrown as well, have no stack. */
export const logFailure = (thrown: unknown): void => {
  const error = e2e(thrown);
  logError(error.getStackTrace?.() ?? String(error));
};

const printed = new Set<string>();
export const logger = {
  /** Prints once a page for each key. */
  log(key: string, values: unknown[]): void {
    if (!isLogging() || printed.has(key)) return;
    printed.add(key);
    console.log(...values);
  },
};
