// Logs to the console. Release builds log only if the page's address contains "debug=true".
import { e2e } from './coercions';
import { settings } from './settings';

const isLogging = (): boolean => (!settings.release || settings.debug) && typeof console !== 'undefined';
/**
 * Converts objects to text. Functions with a `toString` of their own are also converted, because lists of XML nodes are
 * functions.
 */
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
/** Logs a caught error that isn't thrown again. Programs may also throw error events, which have no stack. */
export const logFailure = (thrown: unknown): void => {
  const error = e2e(thrown);
  logError(error.getStackTrace?.() ?? String(error));
};

const printed = new Set<string>();
export const logger = {
  /** Logs the values, but only on the first call with this key. */
  log(key: string, values: unknown[]): void {
    if (!isLogging() || printed.has(key)) return;
    printed.add(key);
    console.log(...values);
  },
};
