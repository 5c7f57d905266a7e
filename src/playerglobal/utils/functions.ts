// Functions of the package: timers, time, and text as web addresses carry it.
import { as, clock, defineFunctions, e2e, type int, scheduler, toNumber, type uint } from '../../kernel/asc';

export function setTimeout<A extends unknown[]>(closure: (...args: A) => unknown, delay: number, ...args: A): uint {
  return scheduler.setTimeout(closure, toNumber(delay), ...args);
}
export function setInterval<A extends unknown[]>(closure: (...args: A) => unknown, delay: number, ...args: A): uint {
  return scheduler.setInterval(closure, toNumber(delay), ...args);
}
/** This and `clearInterval` end either kind. */
export function clearTimeout(id: uint): void {
  scheduler.clearTimeout(toNumber(id) >>> 0);
}
export function clearInterval(id: uint): void {
  scheduler.clearInterval(toNumber(id) >>> 0);
}
/** Whole milliseconds since the runtime started. */
export function getTimer(): int {
  return (clock.date() - clock.startTime) | 0;
}

/** Bad text throws the language's own `URIError`. */
function orURIError(convert: (text: string) => string, text: string): string {
  try {
    return convert(as(text, String) as string);
  } catch (e) {
    throw e2e(e);
  }
}
export function escapeMultiByte(text: string): string {
  return orURIError(encodeURIComponent, text);
}
export function unescapeMultiByte(text: string): string {
  return orURIError(decodeURIComponent, text);
}
export function getAliasName(_value: unknown): null {
  return null;
}

defineFunctions('flash.utils', {
  clearInterval,
  clearTimeout,
  escapeMultiByte,
  getAliasName,
  getTimer,
  setInterval,
  setTimeout,
  unescapeMultiByte,
});
