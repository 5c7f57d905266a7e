// Functions of the package `flash.utils`: timers, time, and escaping of text for URLs.
import { as, clock, defineFunctions, type int, scheduler, toNumber, type uint } from '../../kernel/asc';
import { orURIError } from '../native/utils/StringUtils';

export function setTimeout<A extends unknown[]>(closure: (...args: A) => unknown, delay: number, ...args: A): uint {
  return scheduler.setTimeout(closure, toNumber(delay), ...args);
}
export function setInterval<A extends unknown[]>(closure: (...args: A) => unknown, delay: number, ...args: A): uint {
  return scheduler.setInterval(closure, toNumber(delay), ...args);
}
/** Cancels a timeout or an interval, as does `clearInterval`. */
export function clearTimeout(id: uint): void {
  scheduler.clearTimeout(toNumber(id) >>> 0);
}
export function clearInterval(id: uint): void {
  scheduler.clearInterval(toNumber(id) >>> 0);
}
/** Returns the number of milliseconds since the runtime started. */
export function getTimer(): int {
  return (clock.date() - clock.startTime) | 0;
}

export function escapeMultiByte(text: string): string {
  return orURIError(encodeURIComponent, as(text, String));
}
export function unescapeMultiByte(text: string): string {
  return orURIError(decodeURIComponent, as(text, String));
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
