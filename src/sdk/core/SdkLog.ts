import { isGlobalCopy } from './page';

/**
 * `info` and `verbose`: what is logged besides errors. `delegate`: if the page contains several copies of this script,
 * this one logs even if it isn't the first.
 */
const flags = { info: false, verbose: false, delegate: false };
export function setDevelop(info: unknown, verbose: unknown, delegate: unknown): void {
  Object.assign(flags, { info: info === true, verbose: verbose === true, delegate: delegate === true });
}

const write = (text: unknown, style: string): void => {
  if (isGlobalCopy || flags.delegate) console.log(typeof text === 'string' ? `%c${text}` : text, style);
};
function asText(value: unknown): unknown {
  if (value === undefined || value === null) return String(value);
  if (typeof value !== 'object') return value;
  try {
    return JSON.stringify(value);
  } catch {
    return value;
  }
}
const detailsOf = (value: unknown): unknown =>
  value instanceof Object ? (Reflect.get(value, 'stack') ?? Reflect.get(value, 'message') ?? value) : value;

/** The phone app's consent plugin, which also writes to the phone's log. */
interface Consent {
  log?(line: string, done: () => void, failed: () => void): void;
}

export function banner(version: string): void {
  write(`Velmora SDK ${version}`, 'color:#fff;background:#888;font-size:20px');
}
export function info(...values: unknown[]): void {
  if (!flags.info) return;
  const line = values.map(asText).join(' ');
  write(line, 'color:#888;font-style:italic');
  const consent = (globalThis as { cordova?: { plugins?: { consent?: Consent } } }).cordova?.plugins?.consent;
  consent?.log?.(
    line,
    () => {},
    () => {},
  );
}
export function error(value: unknown): void {
  write(detailsOf(value), 'color:#c00;background:#fdd');
}
export function verbose(value: unknown): void {
  if (flags.verbose) write(detailsOf(value), 'color:#00c;background:#def');
}
